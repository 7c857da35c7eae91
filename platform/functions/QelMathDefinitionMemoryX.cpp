/*
 * Passes evaluation, enclosures and images straight on to one component and carries two bounds
 * along with it. The bounds never enter a calculation: with 0 and 1, x = 5 is still evaluated at
 * 5.
 */
#include "platform/functions/QelMathDefinitionMemoryX.h"

QelMathDefinitionMemoryX::QelMathDefinitionMemoryX(const QelMathFunctionX* f, double min, double max)
    : QelMathFunctionClass({f}), _min(min), _max(max) {}

void QelMathDefinitionMemoryX::EvalOrders(double x, int order, double* out) const {
  // A null component can't be called, so the results are filled instead.
  if (!IsComplete()) return FillLost(order, out);
  Component(0)->EvalOrders(x, order, out);
}

QelMathInterval QelMathDefinitionMemoryX::EvalInterval(const QelMathInterval& x, int order) const {
  return IsComplete() ? Component(0)->EvalIntervalOrder(x, order) : QelMathWholeLine();
}

QelMathInterval QelMathDefinitionMemoryX::ComputeOptimalImage(const QelMathInterval& x,
                                                              const QelTolerance& tolerance,
                                                              const QelMathAttrScaleOption* scale) const {
  return IsComplete() ? Component(0)->ComputeOptimalImage(x, tolerance, scale) : QelMathWholeLine();
}

QelMathFunctionX* QelMathDefinitionMemoryX::Duplicate() const { return new QelMathDefinitionMemoryX(*this); }

QelMathFunctionX* QelMathDefinitionMemoryX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    // The bounds go into the copy unchanged; the twin takes over the copied function.
    return new QelMathDefinitionMemoryXDel(f[0], _min, _max);
  });
}
