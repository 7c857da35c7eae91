/*
 * Evaluates f at mu * x and turns the results into those of lambda * f(mu * x) by the chain rule,
 * for points and for intervals alike: the derivative of order k is multiplied by lambda * mu^k.
 */
#include "platform/functions/QelMathScaleFunctionX.h"

QelMathScaleFunctionX::QelMathScaleFunctionX(const QelMathFunctionX* f, double lambda, double mu)
    : QelMathFunctionClass({f}), _lambda(lambda), _mu(mu) {}

void QelMathScaleFunctionX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  Component(0)->EvalOrders(_mu * x, order, out);
  double factor = _lambda;
  // With lambda = 3 and mu = 2 the orders 0, 1 and 2 are multiplied by 3, 6 and 12.
  for (int k = 0; k <= order; ++k, factor *= _mu) out[k] *= factor;
}

QelMathInterval QelMathScaleFunctionX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  double factor = _lambda;
  for (int k = 0; k < order; ++k) factor *= _mu;
  return Component(0)->EvalIntervalOrder(x * _mu, order) * factor;
}

QelMathFunctionX* QelMathScaleFunctionX::Duplicate() const { return new QelMathScaleFunctionX(*this); }

QelMathFunctionX* QelMathScaleFunctionX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  auto* const copy = CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    return new QelMathScaleFunctionXDel(f[0], _lambda, _mu);
  });
  // The constructor doesn't take the mark, so it is set afterwards.
  copy->SetOKScaleReviewed(_isScaleReviewed);
  return copy;
}
