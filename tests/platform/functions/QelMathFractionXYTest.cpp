/*
 * Checks quotients of functions of x and y, and the memory that keeps the last evaluation of a
 * denominator so that several fractions can share it. Rational patches go through the common
 * check, and a simple quotient is compared with derivatives found by hand. Further tests look at
 * intervals far from the origin and at combinations over a shared denominator. The last ones make
 * sure that a memory saves evaluations without giving outdated results.
 */
#include "platform/functions/QelMathFractionXY.h"

#include "platform/functions/QelMathLinearXY.h"
#include "platform/functions/QelMathSingleMemoryXY.h"
#include "platform/functions/QelTestFunctionXY.h"

namespace {

const QelTolerance& kTolerance = QelGetDefaultTolerance();

// A biquadratic patch with weights between 0.5 and 2.
struct RationalPatch {
  // The coefficient arrays stand before the polynomials because members are initialised in the
  // order of their declaration, and the polynomials are built from these arrays.
  const double numerators[2][9] = {{1, 0.5, -1, 2, 0.1, 0.2, -0.5, 1, 0.3},
                                   {0, 1, 0.5, -1, 0.4, 1, 2, 0.7, -0.2}};
  const double weights[9] = {1, 0.2, -0.3, 0.4, 0.1, 0, -0.2, 0.1, 0.05};
  QelMathPolynomXY x{2, 2, numerators[0], 0, 0}, y{2, 2, numerators[1], 0, 0}, w{2, 2, weights, 0, 0};
};

TEST(QelMathFractionXY, CommonRules) {
  RationalPatch patch;
  CheckFunctionXY(QelMathFractionXY(&patch.x, &patch.w, kTolerance), {0, 1}, {0, 1});
  QelMathSingleMemoryXY shared(&patch.w, 0, 0, kTolerance, false);
  CheckFunctionXY(QelMathFractionXY(&patch.x, &shared, kTolerance), {0, 1}, {0, 1});
  CheckFunctionXY(shared, {0, 1}, {0, 1});
}

TEST(QelMathFractionXY, QuotientRule) {
  // The quotient is x / (1 + y). At (3, 1) it gives 3 / 2, the y slope -3 / 4 and the third y
  // derivative -18 / 16 = -1.125.
  const QelMathLinearXY n(0, 1, 0), d(1, 0, 1);
  const QelMathFractionXY f(&n, &d, kTolerance);
  double v[10];
  f.EvalOrders(3, 1, 3, v);
  const double expected[] = {1.5, 0.5, -0.75, 0, -0.25, 0.75, 0, 0, 0.25, -1.125};
  for (int i = 0; i < 10; ++i) EXPECT_DOUBLE_EQ(v[i], expected[i]) << i;
  // At y = -1 the denominator is zero, and the sign of the infinite answer follows the numerator,
  // here 3 and then -3.
  EXPECT_EQ(f.Eval(3, -1), QelMathInfinite);
  EXPECT_EQ(f.Eval(-3, -1), -QelMathInfinite);
  // For y in [-2, 0] the denominator covers [-1, 1], so the box contains a pole.
  EXPECT_EQ(f.Eval({0, 1}, {-2, 0}, kTolerance).GetHigh(), QelMathInfinite);
}

// What the coordinates of a patch are counted from doesn't change its slopes.
TEST(QelMathFractionXY, DerivativesOverBoxesDontGrowFarAway) {
  const RationalPatch patch;
  double moved[9];
  // Adding 1e6 times the weight to the numerator adds exactly 1e6 to the quotient, apart from
  // rounding.
  for (int i = 0; i < 9; ++i) moved[i] = patch.numerators[0][i] + 1e6 * patch.weights[i];
  const QelMathPolynomXY far(2, 2, moved, 0, 0);
  const QelMathFractionXY here(&patch.x, &patch.w, kTolerance), there(&far, &patch.w, kTolerance);
  const QelMathInterval x(0.4, 0.5), y(0.2, 0.3);
  // The pair (0, 0) has no place here, since the value itself does move by 1e6.
  for (const auto& [i, j] : {std::pair(1, 0), {0, 1}, {2, 0}, {1, 1}, {1, 2}}) {
    const QelMathInterval expected = here.EvalInterval(x, y, i, j), slope = there.EvalInterval(x, y, i, j);
    EXPECT_NEAR(slope.GetLow(), expected.GetLow(), 1e-6) << i << j;
    EXPECT_NEAR(slope.GetHigh(), expected.GetHigh(), 1e-6) << i << j;
  }
}

// Boxes of rational patches stay tight when they are turned.
TEST(QelMathFractionXY, CombinationOverOneDenominator) {
  RationalPatch patch;
  QelMathSingleMemoryXY shared(&patch.w, 0, 0, kTolerance, false);
  const QelMathFractionXY x(&patch.x, &shared, kTolerance), y(&patch.y, &shared, kTolerance);
  const QelMathFunctionXY* functions[] = {&x, &y};
  const double coefficients[] = {0.6, 0.8};
  const std::unique_ptr<QelMathFunctionXY> f(
      QelMathFunctionXY::CreateCombination(2, functions, coefficients, 5));
  // Both fractions point to the same denominator object, so the sum can stay one fraction: (0.6 X
  // + 0.8 Y + 5 W) / W.
  EXPECT_TRUE(f->IsATypeOf(QelMathFractionXY::kInfo.kind));
  EXPECT_NEAR(f->Eval(0.3, 0.4), 0.6 * x.Eval(0.3, 0.4) + 0.8 * y.Eval(0.3, 0.4) + 5, 1e-14);
  CheckFunctionXY(*f, {0, 1}, {0, 1});
}

// The denominator is filled after its memory was made, and edited later: the memory must notice both.
TEST(QelMathSingleMemoryXY, NoticesChanges) {
  const QelMathLinearXY n(6, 1, 0);
  QelMathPolynomXY d(1, 1);
  // The memory starts with the very point that is asked for below, so a result kept from before
  // the coefficients were set would be found out.
  QelMathSingleMemoryXY memory(&d, -1.0, 0.0, kTolerance, false);
  const QelMathFractionXY f(&n, &memory, kTolerance);
  // The second coefficient belongs to y: the denominator is 2 + y, which is 2 at (-1, 0), and the
  // quotient is 5 / 2. Doubled, it is 4 + 2y, with the y slope -5 * 2 / 16 = -0.625.
  const double c[] = {2, 1, 0, 0}, twice[] = {4, 2, 0, 0};
  d.SetCoefficients(c);
  EXPECT_EQ(f.Eval(-1, 0), 2.5);
  d.SetCoefficients(twice);
  EXPECT_EQ(f.Eval(-1, 0), 1.25);
  EXPECT_EQ(f.EvalFirstDerivY(-1, 0), -0.625);
}

TEST(QelMathSingleMemoryXY, EvaluatesOnce) {
  struct Counting : QelMathLinearXY {
    Counting() : QelMathLinearXY(2, 1, 1) {}
    void EvalOrders(double x, double y, int order, double* out) const override {
      ++calls;
      QelMathLinearXY::EvalOrders(x, y, order, out);
    }
    // Mutable because the evaluator that counts is const.
    mutable int calls = 0;
  } d;
  QelMathSingleMemoryXY memory(&d, 0, 0, kTolerance, false);
  double v[10];
  // The first call stores the value and first derivatives, which also answer the repeated order 1
  // and the lower order 0. Order 2 at the same point needs a new evaluation.
  for (const int order : {1, 1, 0}) memory.EvalOrders(3, 4, order, v);
  EXPECT_EQ(d.calls, 1);
  memory.EvalOrders(3, 4, 2, v);
  EXPECT_EQ(d.calls, 2);
  // NaN equals nothing, not even itself, so the comparison with the stored point must not end in
  // the remembered value 2 + 3 + 4 = 9.
  EXPECT_TRUE(std::isnan(memory.Eval(NAN, 4)));
}

}  // namespace
