/*
 * Checks polynomials and linear functions of two variables: values and derivatives, the bounds of
 * their images, and the closed forms they keep when combined or composed. Coefficients are stored
 * with the power of y running fastest, and both variables are measured from an origin.
 */
#include "platform/functions/QelMathPolynomXY.h"

#include "platform/functions/QelMathLinearXY.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/functions/QelTestFunctionXY.h"

namespace {

// Coefficients of no particular shape.
std::vector<double> Coefficients(int count) {
  std::vector<double> c;
  // A fixed formula gives the same irregular numbers in each run, so a failure can be repeated.
  for (int i = 0; i < count; ++i) c.push_back(std::sin(1.7 * i + 0.3) / (1 + i % 5));
  return c;
}

TEST(QelMathPolynomXY, CommonRules) {
  // Unequal degrees reveal a mix-up of the two directions, which {3, 3} alone would hide.
  const int degrees[][2] = {{3, 3}, {0, 0}, {1, 3}, {5, 2}, {2, 6}};
  for (const auto& [degreeX, degreeY] : degrees) {
    const auto c = Coefficients((degreeX + 1) * (degreeY + 1));
    CheckFunctionXY(QelMathPolynomXY(degreeX, degreeY, c.data(), 0.5, -1.0), {0, 1.5}, {-1, 0.5});
  }
  CheckFunctionXY(QelMathLinearXY(3, -2, 0.5), {-10, 10}, {5, 6});
}

TEST(QelMathPolynomXY, OnePass) {
  const double c[] = {1, 2, 3, 4, 5, 6};
  const QelMathPolynomXY f(2, 1, c, 1, -1);
  double v[6];
  f.Eval(2, 1, 7, v, v + 1, v + 2, v + 3, v + 4, v + 5);
  // With s = 2 - 1 and t = 1 + 1 the rows are 1 + 2t = 5, 3 + 4t = 11 and 5 + 6t = 17. The value
  // is their sum 33, and the first derivative in x is 11 + 2 * 17 = 45.
  const double expected[] = {33, 45, 12, 34, 16, 0};
  for (int i = 0; i < 6; ++i) EXPECT_EQ(v[i], expected[i]) << i;
}

TEST(QelMathPolynomXY, OptimalImage) {
  struct Case {
    int degreeX, degreeY;
    std::vector<double> c;
    QelMathInterval x, y, image;
    double excess;
  };
  const Case cases[] = {
      {2, 0, {0, -1, 1}, {0, 1}, {0, 1}, {-0.25, 0}, 1e-5},                         // x^2 - x
      {2, 1, {0, 0, 0, 0, 0, 1}, {-1, 2}, {-1, 3}, {-4, 12}, 1e-5},                 // x^2 y
      {2, 2, {0, -1, 1, -1, 2, 0, 1, 0, 0}, {0, 0.5}, {0, 0.5}, {-0.25, 0}, 1e-4},  // s^2 - s, s = x + y
  };
  for (const Case& test : cases) {
    const QelMathPolynomXY f(test.degreeX, test.degreeY, test.c.data(), 0, 0);
    const QelMathInterval image = f.ComputeOptimalImage(test.x, test.y, QelGetDefaultTolerance(), nullptr);
    // The computed image may exceed the true one by the excess, but must never cut anything off.
    EXPECT_TRUE(test.image.IsIncludedIn(image));
    EXPECT_NEAR(image.GetLow(), test.image.GetLow(), test.excess);
    EXPECT_NEAR(image.GetHigh(), test.image.GetHigh(), test.excess);
  }
}

// A coordinate along the normal of a plane doesn't vary.
TEST(QelMathPolynomXY, CombinationInClosedForm) {
  const QelMathLinearXY u(0, 1, 0), v(0, 0, 1), sum(0, 1, 1);
  const QelMathFunctionXY* functions[] = {&u, &v, &sum};
  const double n = 1 / std::sqrt(3.0), coefficients[] = {n, n, -n};
  const std::unique_ptr<QelMathFunctionXY> f(
      QelMathFunctionXY::CreateCombination(3, functions, coefficients));
  EXPECT_TRUE(f->IsATypeOf(QelMathPolynomXY::kInfo.kind));
  // Separate images would add up to [-2n, 2n], a length of about 2.3; only merged coefficients
  // cancel.
  EXPECT_LT(ComputeOptimalImageFunctionXY(f.get(), {0, 1}, {0, 1}, QelGetDefaultTolerance()).GetLength(),
            1e-15);
}

// A curve on a plane keeps the closed form of its parameters.
TEST(QelMathLinearXY, CompositionInClosedForm) {
  const double c[] = {1, 0, 2};
  const QelMathPolynomX u(2, c), v(2, c);
  const std::unique_ptr<QelMathFunctionX> f(QelMathLinearXY(1, 2, 3).CreateCompositionX(&u, &v));
  EXPECT_TRUE(f->IsATypeOf(QelMathPolynomX::kInfo.kind));
  // Both parameters are 1 + 2 * 4 = 9 here, and the factors 2 and 3 add up to 5.
  EXPECT_EQ(f->Eval(2), 1 + 5 * 9);
}

}  // namespace
