/*
 * Serves as f' by asking f for everything one order higher and moving the answers down a place; at
 * points, f's fourth derivative is estimated from two calls of EvalThirdDeriv.
 */
#include "platform/functions/QelMathDerivX.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathBasisFunctionX.h"

QelMathDerivX::QelMathDerivX(const QelMathFunctionX* f) : QelMathFunctionClass({f}) {}

// Each form is f's of the next order; a third derivative can always be had at points.
bool QelMathDerivX::IsOption(int option) const {
  if ((option & ~QelMathAllOptions) != 0 || (option & QelMathThirdDerivRange)) return false;
  return QelMathCompositeX::IsOption((option & ~QelMathThirdDeriv) << 1);
}

void QelMathDerivX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  const QelMathFunctionX& f = *Component(0);
  double orders[4];
  f.EvalOrders(x, std::min(order + 1, 3), orders);
  // For order 1, f fills orders[0] to orders[2], and the last two move to out[0] and out[1]. Order
  // 3 copies three values and leaves out[3] to the difference below.
  std::copy(orders + 1, orders + std::min(order + 2, 4), out);
  if (order < 3) return;
  // The step grows with |x| beyond 1; dividing by after - before uses the distance really left
  // after rounding.
  const double step = QelMathBasisFunctionX::kThirdStep * std::max(std::abs(x), 1.0);
  const double before = x - step, after = x + step;
  out[3] = (f.EvalThirdDeriv(after) - f.EvalThirdDeriv(before)) / (after - before);
}

QelMathInterval QelMathDerivX::EvalInterval(const QelMathInterval& x, int order) const {
  return order < 3 && IsComplete() ? Component(0)->EvalIntervalOrder(x, order + 1) : QelMathWholeLine();
}

QelMathFunctionX* QelMathDerivX::Duplicate() const { return new QelMathDerivX(*this); }

QelMathFunctionX* QelMathDerivX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) { return new QelMathDerivXDel(f[0]); });
}
