/*
 * Multiplies two functions by asking both for all orders up to the wanted one and joining them by
 * the product rule, alike for numbers and for intervals. Without both components neither is asked:
 * FillLost answers for a place, the whole line for an interval.
 */
#include "platform/functions/QelMathProdX.h"

#include "platform/functions/QelMathDerivationRules.h"

QelMathProdX::QelMathProdX(const QelMathFunctionX* f, const QelMathFunctionX* g)
    : QelMathFunctionClass({f, g}) {}

void QelMathProdX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  // Room for orders 0 to 3, so `order` must not exceed 3.
  double f[4], g[4];
  Component(0)->EvalOrders(x, order, f);
  Component(1)->EvalOrders(x, order, g);
  QelMathProductOrders(order, f, g, out);
}

QelMathInterval QelMathProdX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  QelMathInterval f[4], g[4], out[4];
  Component(0)->EvalIntervalOrders(x, order, f);
  Component(1)->EvalIntervalOrders(x, order, g);
  QelMathProductOrders(order, f, g, out);
  return out[order];
}

QelMathFunctionX* QelMathProdX::Duplicate() const { return new QelMathProdX(*this); }

QelMathFunctionX* QelMathProdX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance,
                  [&](const QelMathFunctionX* const* f) { return new QelMathProdXDel(f[0], f[1]); });
}
