#include "platform/functions/QelMathFractionX.h"

#include "platform/functions/QelMathDerivationRules.h"

QelMathFractionX::QelMathFractionX(const QelMathFunctionX* numerator, const QelMathFunctionX* denominator,
                                   const QelTolerance& tolerance)
    : QelMathFunctionClass({numerator, denominator}), _tolerance(&tolerance) {}

void QelMathFractionX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  double n[4], d[4];
  Component(0)->EvalOrders(x, order, n);
  Component(1)->EvalOrders(x, order, d);
  QelMathQuotientOrders(order, n, d, out);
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
