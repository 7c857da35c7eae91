/*
 * Evaluates outer(inner(x)) for numbers and intervals with the chain rule. Component 0 is the
 * outer function and component 1 the inner one; the inner goes first, because its value is the
 * argument of the outer.
 */
#include "platform/functions/QelMathCompositionX.h"

#include "platform/functions/QelMathDerivationRules.h"

QelMathCompositionX::QelMathCompositionX(const QelMathFunctionX* outer, const QelMathFunctionX* inner)
    : QelMathFunctionClass({outer, inner}) {}

void QelMathCompositionX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  double f[4], g[4];
  Component(1)->EvalOrders(x, order, g);
  // With y * y outside and 2x inside, x = 3 gives g[0] = 6, so f starts 36, 12 and the first
  // derivative is 12 * 2 = 24.
  Component(0)->EvalOrders(g[0], order, f);
  QelMathCompositionOrders(order, f, g, out);
}

QelMathInterval QelMathCompositionX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  QelMathInterval f[4], g[4], out[4];
  Component(1)->EvalIntervalOrders(x, order, g);
  // g[0] encloses the inner values over x, so f holds enclosures valid for each of them.
  Component(0)->EvalIntervalOrders(g[0], order, f);
  QelMathCompositionOrders(order, f, g, out);
  return out[order];
}

// A continuous inner function takes every value of its image, so the image of the image is tight.
QelMathInterval QelMathCompositionX::ComputeOptimalImage(const QelMathInterval& x,
                                                         const QelTolerance& tolerance,
                                                         const QelMathAttrScaleOption* scale) const {
  if (!IsComplete()) return QelMathWholeLine();
  return Component(0)->ComputeOptimalImage(Component(1)->ComputeOptimalImage(x, tolerance, scale), tolerance,
                                           scale);
}

QelMathFunctionX* QelMathCompositionX::Duplicate() const { return new QelMathCompositionX(*this); }

QelMathFunctionX* QelMathCompositionX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  // The copies belong to the Del twin, which deletes them; a plain composition would leave them
  // behind.
  return CopyDeep(tolerance,
                  [&](const QelMathFunctionX* const* f) { return new QelMathCompositionXDel(f[0], f[1]); });
}
