#include "platform/functions/QelMathFractionX.h"

#include <typeinfo>

#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathSingleMemoryX.h"

namespace {

// A memory of a class that evaluates as QelMathSingleMemoryX does, with a function in it.
bool IsPlainMemory(const QelMathFunctionX* f) {
  return f && (typeid(*f) == typeid(QelMathSingleMemoryX) || typeid(*f) == typeid(QelMathSingleMemoryXDel)) &&
         static_cast<const QelMathSingleMemoryX*>(f)->GetFunctionX();
}

}  // namespace

QelMathFractionX::QelMathFractionX(const QelMathFunctionX* numerator, const QelMathFunctionX* denominator,
                                   const QelTolerance& tolerance)
    : QelMathFunctionClass({numerator, denominator}), _tolerance(&tolerance) {
  if (IsPlainMemory(denominator)) _numerator = QelMathPolynomX::AsPlain(numerator);
}

template <int Order>
[[gnu::always_inline]] inline void QelMathFractionX::EvalUpTo(double x, double* out) const {
  double n[Order + 1], d[Order + 1];
  if (_numerator) [[likely]] {
    _numerator->EvalHere<Order>(x, n);
    const double* const remembered = static_cast<const QelMathSingleMemoryX*>(Component(1))->Recall(x, Order);
    return QelMathQuotientOrders(Order, n, remembered, out);
  }
  if (!IsComplete()) return FillLost(Order, out);
  Component(0)->EvalOrders(x, Order, n);
  Component(1)->EvalOrders(x, Order, d);
  QelMathQuotientOrders(Order, n, d, out);
}

void QelMathFractionX::Eval(double x, int options, double* f, double* d1, double* d2) const {
  double out[3];
  options & 4 ? EvalUpTo<2>(x, out) : EvalUpTo<1>(x, out);
  if (options & 1) *f = out[0];
  if (options & 2) *d1 = out[1];
  if (options & 4) *d2 = out[2];
}

void QelMathFractionX::EvalOrders(double x, int order, double* out) const {
  switch (order) {
    case 0:
      return EvalUpTo<0>(x, out);
    case 1:
      return EvalUpTo<1>(x, out);
    case 2:
      return EvalUpTo<2>(x, out);
    default:
      return EvalUpTo<3>(x, out);
  }
}

QelMathInterval QelMathFractionX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  QelMathInterval n[4], d[4], out[4];
  Component(1)->EvalIntervalOrders(x, order, d);
  if (d[0].IsContaining(0.0)) return QelMathWholeLine();
  Component(0)->EvalIntervalOrders(x, order, n);
  QelMathQuotientOrders(order, n, d, out);
  return out[order];
}

QelMathFunctionX* QelMathFractionX::Duplicate() const { return new QelMathFractionX(*this); }

QelMathFunctionX* QelMathFractionX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  const auto copies = CopyComponents(tolerance);
  return new QelMathFractionXDel(copies[0], copies[1], tolerance ? *tolerance : *_tolerance);
}
