#include "platform/functions/QelMathNormal.h"

#include "platform/functions/QelMathBasisFunctionXY.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelTestFunctionXY.h"

namespace {

// a * cos(u) * cos(v), a * sin(u) * cos(v) or a * sin(v), with all derivatives.
class SphereCoordinate : public QelMathBasisFunctionXY {
 public:
  SphereCoordinate(int coordinate, double radius)
      : QelMathBasisFunctionXY(QelGetDefaultTolerance(), 1, 1), _coordinate(coordinate), _radius(radius) {}
  using QelMathBasisFunctionXY::Eval;
  double Eval(double u, double v) const override { return Derivative(u, v, 0, 0); }
  void EvalOrders(double u, double v, int order, double* out) const override {
    for (int n = 0; n <= order; ++n) {
      for (int j = 0; j <= n; ++j) *out++ = Derivative(u, v, n - j, j);
    }
  }

 private:
  // The n-th derivative of a cosine is the cosine a quarter turn further.
  double Derivative(double u, double v, int i, int j) const {
    if (_coordinate == 2) return i ? 0.0 : _radius * std::cos(v - QelPIBY2 + j * QelPIBY2);
    return _radius * std::cos(u - _coordinate * QelPIBY2 + i * QelPIBY2) * std::cos(v + j * QelPIBY2);
  }
  int _coordinate;
  double _radius;
};

void ExpectNear(const QelMathVector& a, const QelMathVector& b, double tolerance) {
  EXPECT_LT((a - b).Norm(), tolerance) << a[0] << ' ' << a[1] << ' ' << a[2];
}

// The normal of a sphere is its point, and so are all derivatives; at the poles they are limits.
TEST(QelMathNormal, Sphere) {
  const double places[][2] = {{0.7, 0.3}, {0.7, QelPIBY2}, {-2, -QelPIBY2}};
  for (const double radius : {1.0, 1e-3, 1e4}) {
    const SphereCoordinate x(0, radius), y(1, radius), z(2, radius);
    const QelMathNormal normal(&x, &y, &z, QelPI, 0, QelGetDefaultTolerance());
    for (const auto& [u, v] : places) {
      SCOPED_TRACE(testing::Message() << "radius " << radius << " at " << u << ", " << v);
      double p[3][10];
      x.EvalOrders(u, v, 3, p[0]);
      y.EvalOrders(u, v, 3, p[1]);
      z.EvalOrders(u, v, 3, p[2]);
      QelMathVector s[10], n[6], alone;
      for (int k = 0; k < 10; ++k) s[k] = QelMathVector(p[0][k], p[1][k], p[2][k]);
      EXPECT_TRUE(normal.EvalNormalDerivAndSecondDeriv(u, v, n[0], n[1], n[2], n[3], n[4], n[5]));
      const double precision = v == 0.3 ? 1e-12 : 1e-4;
      ExpectNear(n[0], s[0] / radius, 1e-12);
      for (int k = 1; k < 6; ++k) ExpectNear(n[k], s[k] / radius, precision);
      EXPECT_TRUE(normal.EvalNormalAndDeriv(u, v, s[1], s[2], s[3], s[4], s[5], n[0], n[1], n[2]));
      ExpectNear(n[2], s[2] / radius, precision);
      EXPECT_TRUE(normal.EvalNormal(u, v, alone));
      ExpectNear(alone, s[0] / radius, 1e-12);
      EXPECT_EQ(CountAllocations([&] { normal.EvalNormalAndDeriv(u, v, n[0], n[1], n[2]); }), 0u);
    }
  }
}

// (u^3, v, u^6): Su vanishes along u = 0 together with its first derivative.
TEST(QelMathNormal, HigherSingularity) {
  const double cube[] = {0, 0, 0, 1}, line[] = {0, 1}, sixth[] = {0, 0, 0, 0, 0, 0, 1};
  const QelMathPolynomXY x(3, 0, cube, 0, 0), y(0, 1, line, 0, 0), z(6, 0, sixth, 0, 0);
  QelMathVector N, Nu, Nv;
  EXPECT_TRUE(
      QelMathNormal(&x, &y, &z, 1, 0.5, QelGetDefaultTolerance()).EvalNormalAndDeriv(0, 0.5, N, Nu, Nv));
  ExpectNear(N, QelMathVector(0, 0, 1), 1e-9);
}

// (u, u^k v, u^k v^2 / 2) shrinks to a point along u = 0. Next to it, far from the origin, most of Sv is
// rounding.
TEST(QelMathNormal, GoesOnToASideThatShrinks) {
  for (int k = 1; k <= 4; ++k) {
    const double x[] = {7e4, 1};
    double y[15] = {-4e4}, z[15] = {6e4};
    y[3 * k + 1] = 1;
    z[3 * k + 2] = 0.5;
    const QelMathPolynomXY X(1, 0, x, 0, 0), Y(k, 2, y, 0, 0), Z(k, 2, z, 0, 0);
    const QelMathNormal normal(&X, &Y, &Z, 4, 0.9, QelGetDefaultTolerance());
    const auto expected = [&](double u, double v) {
      QelMathVector N(0.5 * k * std::pow(u, k - 1) * v * v, -v, 1);
      N.Normalize();
      return N;
    };
    for (const double u : {0.0, 1e-9, 1e-6, 1e-3, 0.1}) {
      for (const double v : {0.0, 0.7, 2.0}) {
        SCOPED_TRACE(testing::Message() << "k = " << k << " at " << u << ", " << v);
        QelMathVector N, Nu, Nv;
        EXPECT_TRUE(normal.EvalNormalAndDeriv(u, v, N, Nu, Nv));
        ExpectNear(N, expected(u, v), 1e-4);
        ExpectNear(Nv, (expected(u, v + 1e-3) - expected(u, v - 1e-3)) / 2e-3, 1e-3);
      }
    }
  }
}

// (u, u v, u v^2 / 2 + r v) shrinks to a point along u = 0 but for r, which is below the resolution.
TEST(QelMathNormal, TakesATipWithRoundingAsAPoint) {
  for (const double r : {1e-9, 1e-7, 1e-5, 1e-4}) {
    const double x[] = {0, 1}, y[] = {0, 0, 0, 1}, z[] = {0, r, 0, 0, 0, 0.5};
    const QelMathPolynomXY X(1, 0, x, 0, 0), Y(1, 1, y, 0, 0), Z(1, 2, z, 0, 0);
    const QelMathNormal normal(&X, &Y, &Z, 4, 0.9, QelGetDefaultTolerance());
    for (const double v : {0.0, 0.7, 1.8}) {
      QelMathVector N, expected(0.5 * v * v, -v, 1);
      expected.Normalize();
      EXPECT_TRUE(normal.EvalNormal(0, v, N));
      ExpectNear(N, expected, 10 * r);
    }
  }
}

// (u^2 / 2, r u, v) turns to another side within r of u = 0. Its side there keeps its length.
TEST(QelMathNormal, KeepsASharpTurnAtASideWithLength) {
  const double x[] = {0, 0, 0.5}, y[] = {0, 1e-5}, z[] = {0, 1};
  const QelMathPolynomXY X(2, 0, x, 0, 0), Y(1, 0, y, 0, 0), Z(0, 1, z, 0, 0);
  const QelMathNormal normal(&X, &Y, &Z, 4, 0.9, QelGetDefaultTolerance());
  for (const double v : {0.0, 0.7, 1.8}) {
    QelMathVector N;
    EXPECT_TRUE(normal.EvalNormal(0, v, N));
    ExpectNear(N, {1, 0, 0}, 1e-12);
  }
}

// (u, p v, 0) with p = u^2 (u - 0.5) shrinks twice, and the other place is one from where the first one is
// seen.
TEST(QelMathNormal, LooksPastAnotherPlaceWithoutOne) {
  const double x[] = {0, 1}, y[] = {0, 0, 0, 0, 0, -0.5, 0, 1}, none[] = {0};
  const QelMathPolynomXY X(1, 0, x, 0, 0), Y(3, 1, y, 0, 0), Z(0, 0, none, 0, 0);
  QelMathVector N;
  EXPECT_TRUE(QelMathNormal(&X, &Y, &Z, 4, 1, QelGetDefaultTolerance()).EvalNormal(0, 0.5, N));
  ExpectNear(N, QelMathVector(0, 0, -1), 1e-9);
}

// (u^2 / 2, v^2 / 2, 0), where rounding has left something of both first derivatives.
TEST(QelMathNormal, AtRestInBothDirections) {
  const double inU[] = {0, 1e-16, 0.5}, inV[] = {0, -3e-16, 0.5}, alsoInU[] = {0, 2e-16};
  const QelMathPolynomXY x(2, 0, inU, 0, 0), y(0, 2, inV, 0, 0), z(1, 0, alsoInU, 0, 0);
  QelMathVector N;
  EXPECT_TRUE(QelMathNormal(&x, &y, &z, 1, 1, QelGetDefaultTolerance()).EvalNormal(0, 0, N));
  ExpectNear(N, QelMathVector(0, 0, 1), 1e-9);
}

TEST(QelMathNormal, WithoutNormal) {
  const QelMathVector a(1, 2, 3), zero;
  QelMathVector N, Nu, Nv;
  const QelMathNormal normal(QelGetDefaultTolerance());
  EXPECT_FALSE(normal.EvalNormalAndDeriv(0, 0, a, 2.0 * a, a, a, a, N, Nu, Nv));
  EXPECT_EQ(N[0], 1);
  EXPECT_EQ(Nu.Norm() + Nv.Norm(), 0);
  EXPECT_FALSE(normal.EvalNormal(0, 0, a, zero, N));
  EXPECT_TRUE(normal.EvalNormal(0, 0, QelMathVector(1e-6, 0, 0), QelMathVector(0, 1e-6, 0), N));
  EXPECT_EQ(N[2], 1);
}

}  // namespace
