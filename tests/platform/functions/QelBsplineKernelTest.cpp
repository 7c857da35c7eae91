/*
 * Checks the arc polynomials of B-splines and the cutting of a curve to a range. EvalCurve
 * computes points from ArcBasis, so the fixed numbers for ArcBasis come first, and the comparison
 * of restricted curves with their originals rests on them. Poles lie in one flat array, with the
 * coordinates of each pole side by side.
 */
#include "platform/functions/QelBsplineKernel.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

// The curve by the polynomials of its arcs, one coordinate.
double EvalCurve(int degree, const std::vector<double>& knots, const std::vector<double>& poles,
                 int dimension, int coordinate, double u) {
  const int poleCount = static_cast<int>(poles.size()) / dimension;
  // The search stops at the last arc, so the end of the range is evaluated there and not in an
  // empty arc between repeated knots.
  int span = degree;
  while (span < poleCount - 1 && knots[span + 1] <= u) ++span;
  std::vector<double> basis((degree + 1) * (degree + 1));
  ArcBasis(degree, knots.data(), span, basis.data());
  double value = 0.0;
  for (int r = 0; r <= degree; ++r) {
    double n = 0.0;
    // Horner's scheme in the distance from the start of the arc, not in u itself; row r belongs to
    // pole span - degree + r.
    for (int m = degree; m >= 0; --m) n = n * (u - knots[span]) + basis[r * (degree + 1) + m];
    value += n * poles[(span - degree + r) * dimension + coordinate];
  }
  return value;
}

TEST(QelBsplineKernel, BasisOfOneArc) {
  const double knots[] = {0, 0, 0, 1, 2, 2, 2};
  // One row per pole in powers of t = u - 1. The first is (1 - t)² / 2 = 0.5 - t + 0.5t², and the
  // columns add up to 1, 0 and 0, as the basis functions sum to 1.
  const double expected[] = {0.5, -1, 0.5, 0.5, 1, -1.5, 0, 0, 1};
  double basis[9];
  ArcBasis(2, knots, 3, basis);
  for (int i = 0; i < 9; ++i) EXPECT_DOUBLE_EQ(basis[i], expected[i]) << i;

  const double degreeZero[] = {4, 5};
  ArcBasis(0, degreeZero, 0, basis);
  EXPECT_EQ(basis[0], 1.0);
}

TEST(QelBsplineKernel, RestrictedQuadratic) {
  std::vector<double> knots, poles;
  // The second new pole, for example, lies a quarter of the way from 1 to 3, as 0.5 does between
  // the knots 0 and 2: 1 + 0.25 * 2 = 1.5.
  Restrict(2, 1, {0, 0, 0, 1, 2, 2, 2}, {0, 1, 3, 2}, 0.5, 1.5, knots, poles);
  EXPECT_EQ(knots, (std::vector<double>{0.5, 0.5, 0.5, 1, 1.5, 1.5, 1.5}));
  ASSERT_EQ(poles.size(), 4u);
  for (int i = 0; i < 4; ++i) EXPECT_DOUBLE_EQ(poles[i], (std::vector<double>{1, 1.5, 2.5, 2.5}[i]));
}

// Ends at simple and multiple knots, inside one arc, over the whole range, and on a curve that isn't clamped.
TEST(QelBsplineKernel, RestrictionKeepsTheCurve) {
  const int degree = 3, dimension = 2;
  const std::vector<double> clamped{0, 0, 0, 0, 0.3, 1, 1, 2.5, 4, 4, 4, 4},
      open{-3, -2, -0.5, 0, 0.3, 1, 1, 2.5, 4, 5, 5.5, 7};
  std::vector<double> poles;
  for (int i = 0; i < 8; ++i) poles.insert(poles.end(), {std::sin(3.0 * i), i - 0.1 * i * i});
  const double ranges[][2] = {{0, 4}, {0.3, 2.5}, {1, 4}, {0.1, 0.2}, {0.2, 1}, {0.7, 3.9}};
  for (const auto& knots : {clamped, open}) {
    for (const auto& [a, b] : ranges) {
      SCOPED_TRACE(testing::Message() << knots[0] << ": " << a << " to " << b);
      std::vector<double> newKnots, newPoles;
      Restrict(degree, dimension, knots, poles, a, b, newKnots, newPoles);
      // A curve has degree + 1 more knots than poles; both sides are multiplied by the dimension.
      ASSERT_EQ(newKnots.size() * dimension, newPoles.size() + (degree + 1) * dimension);
      // The ends must be the very numbers asked for, without rounding.
      EXPECT_EQ(newKnots[degree], a);
      EXPECT_EQ(newKnots[newKnots.size() - degree - 1], b);
      for (int i = 0; i <= 20; ++i) {
        const double u = a + i * (b - a) / 20;
        for (int c = 0; c < dimension; ++c) {
          EXPECT_NEAR(EvalCurve(degree, newKnots, newPoles, dimension, c, u),
                      EvalCurve(degree, knots, poles, dimension, c, u), 1e-14);
        }
      }
      // Cutting a clamped curve to its whole range must change no bit. The open curve is left out,
      // since its outer knots differ from its ends.
      if (knots == clamped && a == 0 && b == 4) {
        EXPECT_EQ(newKnots, knots);
        EXPECT_EQ(newPoles, poles);
      }
    }
  }
}

}  // namespace
