/*
 * Answers repeated evaluations at one abscissa from stored results. EvalOrders goes through
 * Recall, which calls Remember when the abscissa, the order or the revision of f doesn't match
 * what is stored. Intervals and images go straight to f and leave the memory alone.
 */
#include "platform/functions/QelMathSingleMemoryX.h"

#include <algorithm>

QelMathSingleMemoryX::QelMathSingleMemoryX(const QelMathFunctionX* f, double)
    : QelMathFunctionClass({f}), _isLeaf(f && f->GetDirectComponents(0, nullptr) == 0) {}

// Shares the component but not the remembered values, so the copy evaluates afresh at its first
// call.
QelMathSingleMemoryX::QelMathSingleMemoryX(const QelMathSingleMemoryX& other)
    : QelMathSingleMemoryX(other.Component(0)) {}

// Replaces the whole entry: a request of order 1 at a new abscissa also drops derivatives of order
// 3 held for the old one.
void QelMathSingleMemoryX::Remember(double x, int order, unsigned revision) const {
  Component(0)->EvalOrders(x, order, _values);
  _x = x;
  _order = order;
  _revision = revision;
}

void QelMathSingleMemoryX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  std::copy_n(Recall(x, order), order + 1, out);
}

QelMathInterval QelMathSingleMemoryX::EvalInterval(const QelMathInterval& x, int order) const {
  return IsComplete() ? Component(0)->EvalIntervalOrder(x, order) : QelMathWholeLine();
}

QelMathInterval QelMathSingleMemoryX::ComputeOptimalImage(const QelMathInterval& x,
                                                          const QelTolerance& tolerance,
                                                          const QelMathAttrScaleOption* scale) const {
  return IsComplete() ? Component(0)->ComputeOptimalImage(x, tolerance, scale) : QelMathWholeLine();
}

QelMathFunctionX* QelMathSingleMemoryX::Duplicate() const { return new QelMathSingleMemoryX(*this); }

QelMathFunctionX* QelMathSingleMemoryX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance,
                  [&](const QelMathFunctionX* const* f) { return new QelMathSingleMemoryXDel(f[0]); });
}
