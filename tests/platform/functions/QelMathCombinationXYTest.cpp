/*
 * Checks linear combinations of functions of two variables, both evaluated term by term and
 * simplified by CreateCombination. The combinations get pointers to functions that live on the
 * stack of the test, so these must be declared first. Functions from CreateCombination belong to
 * the caller, hence the unique pointers.
 */
#include "platform/functions/QelMathCombinationXY.h"

#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelMathSumXYs.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/functions/QelTestFunctionXY.h"

namespace {

// Sixteen coefficients, enough for degree 3 in both variables.
const double kCubic[16] = {0, 1, -0.5, 0.2, 2, 0.3, 0.1, 0, -1, 0.4, 0, 0.1, 0.5, -0.2, 0.1, 0.05};

TEST(QelMathCombinationXY, CommonRules) {
  const QelMathPolynomXY p(3, 3, kCubic, 0, 0);
  const QelMathTrigonometricX wave(1, 0.5, 0, 2);
  const QelMathLinearX line(1, 3);
  const QelMathSumXYs sum(&wave, &line);
  CheckFunctionXY(sum, {0, 2}, {-1, 1});
  const QelMathFunctionXY* functions[] = {&p, &sum};
  const double coefficients[] = {2, -1};
  CheckFunctionXY(QelMathCombinationXY(2, functions, coefficients, 0.5), {0, 1}, {0, 1});
}

// Combinations of combinations come down to their terms, which may cancel or have a closed form.
TEST(QelMathCombinationXY, ExpandsItsTerms) {
  const QelMathPolynomXY p(3, 3, kCubic, 0, 0), q(1, 1, kCubic, 0, 0);
  const QelMathTrigonometricX wave(1, 0.5, 0, 2);
  const QelMathSumXYs sum(&wave, &wave);
  const QelMathFunctionXY* mixed[] = {&p, &sum};
  const double factors[] = {2, -1}, rest[] = {3, 1, 0};
  // c is 2p - sum + 0.5, and the tests below take it apart again.
  const QelMathCombinationXY c(2, mixed, factors, 0.5);
  const QelMathFunctionXY* functions[] = {&q, &c, &sum};

  // This is 3q + 2p - sum + 1.5: the factor 0 drops the outer sum, but the one inside c stays.
  const std::unique_ptr<QelMathFunctionXY> still(QelMathFunctionXY::CreateCombination(3, functions, rest, 1));
  EXPECT_NEAR(still->Eval(0.3, 0.6), 3 * q.Eval(0.3, 0.6) + c.Eval(0.3, 0.6) + 1, 1e-14);
  // Now the outer sum cancels the one inside c, which leaves 3q + 2p + 0.5. With polynomials alone
  // remaining, the result must be a polynomial itself and not a combination.
  const double cancelling[] = {3, 1, 1};
  const std::unique_ptr<QelMathFunctionXY> closed(
      QelMathFunctionXY::CreateCombination(3, functions, cancelling));
  EXPECT_TRUE(closed->IsATypeOf(QelMathPolynomXY::kInfo.kind));
  EXPECT_NEAR(closed->Eval(0.3, 0.6), 3 * q.Eval(0.3, 0.6) + 2 * p.Eval(0.3, 0.6) + 0.5, 1e-14);
  // With no term left, just the constant 4 remains, wherever it is evaluated.
  const double none[] = {0, 0, 0};
  const std::unique_ptr<QelMathFunctionXY> constant(
      QelMathFunctionXY::CreateCombination(3, functions, none, 4));
  EXPECT_EQ(constant->Eval(7, 8), 4);
}

// What is made from a function without its parts must look wrong, not like a point at the origin.
TEST(QelMathCombinationXY, MissingFunction) {
  const QelMathPolynomXY p(3, 3, kCubic, 0, 0);
  const QelMathFunctionXY* functions[] = {&p, nullptr};
  const double coefficients[] = {2, -1};
  const QelMathCombinationXY f(2, functions, coefficients, 0);
  // p alone has a finite value here, so the infinite result shows that the missing term isn't
  // skipped.
  EXPECT_EQ(f.Eval(0, 0), QelMathInfinite);
  EXPECT_EQ(f.Eval({0, 1}, {0, 1}, QelGetDefaultTolerance()).GetLow(), -QelMathInfinite);
  // Creating or copying a combination answers null instead, so callers have to check the result.
  EXPECT_EQ(QelMathFunctionXY::CreateCombination(2, functions, coefficients), nullptr);
  EXPECT_EQ(f.DeepDuplicate(), nullptr);
}

}  // namespace
