/*
 * Evaluates a function of two variables at an affinely mapped point and carries its derivatives
 * and interval bounds over by the chain rule. Create folds a pure scaling and shift into a new
 * polynomial where it can, and otherwise wraps f together with the six coefficients of the map.
 * EvalOrders and EvalInterval both map their arguments to u and v, ask the component for
 * derivatives of the same total order and sum them with the weights from GetWeights.
 */
#include "platform/functions/QelMathReparamXY.h"

#include <algorithm>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/mathematics/QelMathTransformation2D.h"

QelMathReparamXY::QelMathReparamXY(const QelMathFunctionXY* f, const QelMathTransformation2D& T)
    : QelMathFunctionClass({f}, nullptr) {
  T.GetCoef(_c);
}

QelMathFunctionXY* QelMathReparamXY::Create(const QelMathFunctionXY* f, const QelMathTransformation2D& T) {
  if (!f) return QelNoObject();
  double c[6];
  T.GetCoef(c);
  const auto* polynomial = dynamic_cast<const QelMathPolynomXY*>(f);
  // Mixed terms would not leave a product of powers of x and y, and c0 and c3 are divisors below,
  // so they can't be zero.
  if (!polynomial || c[1] != 0.0 || c[2] != 0.0 || c[0] == 0.0 || c[3] == 0.0)
    return new QelMathReparamXY(f, T);
  // c0 * x + c4 - shift = c0 * (x - (shift - c4) / c0)
  const int degreeX = polynomial->GetDegreeX(), degreeY = polynomial->GetDegreeY();
  std::vector<double> coefficients(polynomial->GetCoefficients(),
                                   polynomial->GetCoefficients() + (degreeX + 1) * (degreeY + 1));
  double* coefficient = coefficients.data();
  double powerX = 1.0;
  // The coefficient of degrees k and l grows by c0^k * c3^l, with l running fastest in the array:
  // for c0 = 2 and c3 = 3, degrees 1 and 2 give 2 * 9 = 18.
  for (int k = 0; k <= degreeX; ++k, powerX *= c[0]) {
    double power = powerX;
    for (int l = 0; l <= degreeY; ++l, power *= c[3]) *coefficient++ *= power;
  }
  // With c0 = 2, c4 = 3 and a shift of 5 the new shift is (5 - 3) / 2 = 1: at x = 4 both 2 * 4 + 3
  // - 5 and 2 * (4 - 1) are 6.
  return new QelMathPolynomXY(degreeX, degreeY, coefficients.data(), (polynomial->GetShiftX() - c[4]) / c[0],
                              (polynomial->GetShiftY() - c[5]) / c[3]);
}

namespace {

// The derivative of order (i, j) in x and y is the product of (c0 du + c1 dv) i times and (c2 du + c3 dv) j
// times: weights[b] belongs to the derivative of order (i + j - b, b) in u and v.
void GetWeights(const double* c, int i, int j, double* weights) {
  std::fill_n(weights, i + j + 1, 0.0);
  weights[0] = 1.0;
  for (int k = 0; k < i + j; ++k) {
    const double alongU = k < i ? c[0] : c[2], alongV = k < i ? c[1] : c[3];
    // Runs downwards because weights[b - 1] must still be the value of the previous step. For i =
    // j = 1 the weights go from 1 to c0, c1 and then to c0 c2, c0 c3 + c1 c2, c1 c3.
    for (int b = k + 1; b >= 0; --b)
      weights[b] = alongU * weights[b] + (b > 0 ? alongV * weights[b - 1] : 0.0);
  }
}

}  // namespace

void QelMathReparamXY::EvalOrders(double x, double y, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  // Room for 1 + 2 + 3 + 4 values, so order may be 3 at most.
  double f[10];
  Component(0)->EvalOrders(_c[0] * x + _c[2] * y + _c[4], _c[1] * x + _c[3] * y + _c[5], order, f);
  out[0] = f[0];
  for (int n = 1; n <= order; ++n) {
    // Derivatives lie grouped by total order; those of order 2 start at index 3.
    const int start = NumberOfOrders(n - 1);
    for (int j = 0; j <= n; ++j) {
      double weights[4], sum = 0.0;
      GetWeights(_c, n - j, j, weights);
      for (int b = 0; b <= n; ++b) sum += weights[b] * f[start + b];
      out[start + j] = sum;
    }
  }
}

QelMathInterval QelMathReparamXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                                               int orderY) const {
  if (!IsComplete()) return QelMathWholeLine();
  const QelMathInterval u = _c[0] * x + _c[2] * y + _c[4], v = _c[1] * x + _c[3] * y + _c[5];
  double weights[4];
  GetWeights(_c, orderX, orderY, weights);
  QelMathInterval sum(0.0, 0.0);
  for (int b = 0; b <= orderX + orderY; ++b) {
    // When the map only scales and shifts, a single weight is left and f is evaluated once.
    if (weights[b] != 0.0) sum = sum + weights[b] * EvalComponent(0, u, v, orderX + orderY - b, b);
  }
  return sum;
}

QelMathInterval QelMathReparamXY::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                               const QelTolerance& tolerance,
                                               const QelMathAttrScaleOption* scale) const {
  // Such a map takes a rectangle exactly to a rectangle, so the image of f there is the image
  // wanted. Otherwise the box around the mapped rectangle also holds points that no (x, y)
  // reaches.
  const bool isStraight = (_c[1] == 0.0 && _c[2] == 0.0) || (_c[0] == 0.0 && _c[3] == 0.0);
  if (!isStraight || !IsComplete()) return QelMathCompositeXY::ComputeImage(x, y, tolerance, scale);
  return Component(0)->ComputeOptimalImage(_c[0] * x + _c[2] * y + _c[4], _c[1] * x + _c[3] * y + _c[5],
                                           tolerance, scale);
}

QelMathFunctionXY* QelMathReparamXY::Duplicate() const { return new QelMathReparamXY(*this); }
