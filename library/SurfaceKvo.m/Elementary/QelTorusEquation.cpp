/*
 * Evaluates a coordinate of a torus, or a sum of such coordinates, as a wave in u times the radius
 * of the tube section plus a multiple of its height. Values, derivatives and ranges all rest on
 * this split, and sums stay in the same form as long as the shapes agree.
 */
#include "library/SurfaceKvo.m/Elementary/QelTorusEquation.h"

#include <cmath>

#include "library/SurfaceKvo.m/Elementary/QelAngleSinCos.h"
#include "library/SurfaceKvo.m/Elementary/QelTorusSection.h"
#include "library/SurfaceKvo.m/Elementary/QelWaveRange.h"

QelTorusEquation::QelTorusEquation(const Shape& shape, double a, double b, double c, double constant,
                                   const QelTolerance* tolerance)
    : QelExactEquation(tolerance), _shape(shape), _a(a), _b(b), _c(c), _constant(constant) {}

void QelTorusEquation::EvalOrders(double u, double v, int order, double* out) const {
  // Writes f, then f_u, f_v, then f_uu, f_uv, f_vv and so on, (order + 1) * (order + 2) / 2
  // numbers in all. The local arrays have four entries, so order is at most 3.
  const double speed = 1 / _shape.scaleU;
  const QelAngleSinCos angle(speed * u);
  double around[4] = {_a * angle.cosine + _b * angle.sine, speed * (_b * angle.cosine - _a * angle.sine)};
  for (int i = 2; i <= order; ++i) around[i] = -speed * speed * around[i - 2];
  double radius[4], height[4];
  QelEvalTorusSection(_shape.major, _shape.minor, 1 / _shape.scaleV, v, order, radius, height);
  for (int sum = 0; sum <= order; ++sum) {
    // The height depends on v alone, so c counts only where no derivative is taken in u.
    for (int j = 0; j <= sum; ++j) *out++ = around[sum - j] * radius[j] + (j == sum ? _c * height[j] : 0);
    if (sum == 0) out[-1] += _constant;
  }
}

// For each v, linear in a * cos p + b * sin p, so the ends are reached at ends of this wave.
QelMathInterval QelTorusEquation::EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                                               int orderV) const {
  const double speedU = 1 / _shape.scaleU, speedV = 1 / _shape.scaleV;
  const QelMathInterval around = QelWaveRange(u * speedU, _a, _b, orderU) * std::pow(speedU, orderU);
  const double axial = orderU == 0 ? _c : 0, constant = orderU + orderV == 0 ? _constant : 0;
  QelMathInterval range;
  // Over whole turns with major 5, minor 2, a = 1 and b = c = 0, the ends -1 and 1 give [-7, -3]
  // and [3, 7], together [-7, 7].
  for (const double end : {around.GetLow(), around.GetHigh()}) {
    range.AddInside(QelWaveRange(v * speedV, end, axial, orderV) * (_shape.minor * std::pow(speedV, orderV)) +
                    (orderV == 0 ? _shape.major * end : 0));
  }
  return range + constant;
}

QelMathFunctionXY* QelTorusEquation::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                       const double* coefficients, double constant) const {
  QelTorusEquation sum(_shape, 0, 0, 0, constant, _tolerance);
  for (int i = 0; i < n; ++i) {
    const auto* const equation = dynamic_cast<const QelTorusEquation*>(functions[i]);
    // Shapes are compared exactly, and a single function that does not fit gives null instead of a
    // partial sum.
    if (!equation || !(equation->_shape == _shape)) return nullptr;
    sum._a += coefficients[i] * equation->_a;
    sum._b += coefficients[i] * equation->_b;
    sum._c += coefficients[i] * equation->_c;
    sum._constant += coefficients[i] * equation->_constant;
  }
  return new QelTorusEquation(sum);
}
