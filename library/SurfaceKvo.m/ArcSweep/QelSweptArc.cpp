/*
 * Keeps one piece of the sweep as ten polynomials in w, and computes points and derivatives from
 * them. The constructor takes the coefficients from two neighbouring Hermite nodes. EvalRow
 * chooses the code for the order, and EvalRowOf evaluates the polynomials once for the whole row,
 * so that each further v costs just its weights and the combination of centre and arms.
 */
#include "library/SurfaceKvo.m/ArcSweep/QelSweptArc.h"

#include <cmath>

#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelWithOrder.h"

QelSweptArc::QelSweptArc(const QelHermiteNodes& nodes, int node, double h, const QelArcWeights& weights)
    : _weights(weights) {
  for (int i = 0; i < kCount; ++i) {
    double coefficients[kDegree + 1] = {};  // a cubic's last ones stay 0
    nodes.GetPolynomial(node, h, i, coefficients);
    for (int n = 0; n <= kDegree; ++n) _coefficients[n][i] = coefficients[n];
  }
  double power = 1;
  // Each term of the opening is judged at the far end, where it is largest: a linear coefficient
  // of 1e-10 counts as 2e-10 when h is 2, which already makes the piece open.
  for (const auto& coefficients : _coefficients) {
    // As an angle.
    if (std::abs(coefficients[kOpening] * power) > 1e-10) _isClosed = false;
    power *= h;
  }
}

std::shared_ptr<const QelMathFunctionX> QelSweptArc::CreateFunction(int which) const {
  double coefficients[kDegree + 1];
  for (int n = 0; n <= kDegree; ++n) coefficients[n] = _coefficients[n][which];
  return std::make_shared<const QelMathPolynomX>(kDegree, coefficients);
}

double QelSweptArc::GetNumber(int which, double w) const {
  double value = 0;
  for (int n = kDegree; n >= 0; --n) value = value * w + _coefficients[n][which];
  return value;
}

// Nested multiplication of all ten polynomials side by side.
template <int Order>
void QelSweptArc::EvalRowOf(double w, std::span<const QelParamData> v, QelMathVector* out) const {
  double f[Order + 1][kCount] = {};  // the derivatives over their factorials
  for (int n = kDegree; n >= 0; --n) {
    // Runs downwards because f[k] needs f[k - 1] from before this step. For the polynomial w^2 at
    // w = 3 the loops end with 9, 6 and 1, and the factorial 2 makes the last one the second
    // derivative, 2.
    for (int k = Order; k > 0; --k) {
      for (int i = 0; i < kCount; ++i) f[k][i] = f[k][i] * w + f[k - 1][i];
    }
    for (int i = 0; i < kCount; ++i) f[0][i] = f[0][i] * w + _coefficients[n][i];
  }
  constexpr double factorials[] = {1, 1, 2, 6};
  QelMathVector C[Order + 1], A[Order + 1], B[Order + 1];
  double opening[Order + 1];
  for (int k = 0; k <= Order; ++k) {
    const auto take = [&](int i) { return factorials[k] * QelMathVector(f[k][i], f[k][i + 1], f[k][i + 2]); };
    C[k] = take(kCentre);
    A[k] = take(kA);
    B[k] = take(kB);
    opening[k] = factorials[k] * f[k][kOpening];
  }
  // Order 2 gives 6 vectors for each v: the point, 2 first and 3 second derivatives. The caller's
  // array must hold that many times the size of v.
  constexpr int kOrders = (Order + 1) * (Order + 2) / 2;
  for (const QelParamData& position : v) {
    double p[kOrders], q[kOrders];
    _weights.Eval(Order, opening, position.LocalValue, p, q);
    QelEvalArcPoint(Order, C, A, B, p, q, out);
    out += kOrders;
  }
}

void QelSweptArc::EvalRow(double w, std::span<const QelParamData> v, int order, QelMathVector* out) const {
  QelWithOrder(order, [&](auto k) { this->EvalRowOf<k>(w, v, out); });
}
