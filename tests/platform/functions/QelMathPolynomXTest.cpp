/*
 * Checks polynomials of one variable and the closed forms that sums and compositions of functions
 * can take. A polynomial is held as coefficients in rising powers of x minus an origin, and much
 * of what is tested follows from that origin: accuracy far from zero, adding polynomials with
 * different origins, and whether a combination can stay a polynomial. Expected values are worked
 * out by hand or taken from the functions that went in.
 */
#include "platform/functions/QelMathPolynomX.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathCubicX.h"
#include "platform/functions/QelMathHermite.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelTolerance.h"

TEST(QelMathPolynomXTest, HermiteBuildersMeetTheirData) {
  double c[6], centred[6];
  // The arguments are value, first and second derivative at the start, the same at the end, and
  // the length 2. The plain form has powers of the distance from the start, the shifted one of the
  // distance from the middle.
  QelMathHermiteQuintic(1, 2, 0, 5, -1, 2, 2, c);
  QelMathHermiteShiftedQuintic(1, 2, 0, 5, -1, 2, 2, centred);
  // At t = 2 these give 1 + 4 + 28 - 50 + 22 = 5, the value asked for at the end.
  const double expected[] = {1, 2, 0, 3.5, -3.125, 0.6875};
  // The first entry is the value in the middle, at t = 1: 1 + 2 + 3.5 - 3.125 + 0.6875.
  const double expectedCentred[] = {4.0625, 3.4375, -1.375, -2.125, 0.3125, 0.6875};
  for (int i = 0; i < 6; ++i) {
    EXPECT_NEAR(expected[i], c[i], 1e-15);
    EXPECT_NEAR(expectedCentred[i], centred[i], 1e-15);
  }
  QelMathPointsToCubic(1, 2, 5, -1, 0.5, c);
  const QelMathCubicX cubic(c);
  EXPECT_NEAR(5, cubic.Eval(0.5), 1e-13);
  EXPECT_NEAR(-1, cubic.EvalFirstDeriv(0.5), 1e-13);
  // A collapsed arc divides by nothing.
  QelMathHermiteShiftedQuintic(1, 2, 6, 5, -1, 2, 0, c);
  // What remains is the Taylor polynomial of the start, with 6 / 2 = 3 for the second derivative.
  // The buffer is reused, so its last entries have to be reset to 0.
  const double taylor[] = {1, 2, 3, 0, 0, 0};
  for (int i = 0; i < 6; ++i) EXPECT_EQ(taylor[i], c[i]);
}

TEST(QelMathPolynomXTest, KeepsItsDigitsFarFromZero) {
  const double start[] = {0, 0, 0}, end[] = {1, 0, 0};
  const QelMathPolynomX onDomain(5, {1000, 1001}, start, end, 0);
  // The same step from 0 to 1 as onDomain, written on [0, 1] and then moved. Expanded in powers of
  // x itself, terms near 6e15 would cancel and leave no digit of 0.5.
  const double step[] = {0, 0, 0, 10, -15, 6};
  const std::unique_ptr<QelMathPolynomX> moved(QelMathPolynomX(5, step).FormalLinearChangeVariable(1, -1000));
  // The cast gives both entries one type, without which the list has no type to deduce.
  for (const QelMathPolynomX* const p : {&onDomain, static_cast<const QelMathPolynomX*>(moved.get())}) {
    EXPECT_NEAR(0.5, p->Eval(1000.5), 1e-14);
    EXPECT_NEAR(1.875, p->EvalFirstDeriv(1000.5), 1e-14);
  }
}

TEST(QelMathPolynomXTest, ChangesInPlace) {
  const double a[] = {1, 2, 3}, b[] = {4, 5, 6};
  const QelMathPolynomX p(2, a, 1.0), q(2, b, -2.0);
  // Room for degree 3 is kept although both operands have degree 2; Set replaces the origin but
  // not the degree.
  QelMathPolynomX sum(3);
  const unsigned revision = sum.GetRevision();
  sum.Set(p, 2.0);
  sum.Add(q, -1.0);  // another origin
  EXPECT_NE(revision, sum.GetRevision());
  EXPECT_EQ(3, sum.GetDegree());
  EXPECT_EQ(1.0, sum.GetOrigin());
  for (const double x : {-1.5, 0.0, 3.0}) EXPECT_NEAR(2 * p.Eval(x) - q.Eval(x), sum.Eval(x), 1e-13);

  QelMathPolynomX scaled(p);
  // The factor applies to x and not to the distance from the origin 1, so scaled(3) is p(-1.5).
  scaled.ApplyScalingOnVariable(-0.5);
  EXPECT_NEAR(p.Eval(-0.5 * 3), scaled.Eval(3), 1e-14);
  // With factor 0 no origin can be divided by the factor; the result is the constant p(0) = 1 - 2
  // + 3 = 2.
  scaled.ApplyScalingOnVariable(0);
  EXPECT_EQ(p.Eval(0), scaled.Eval(7));

  // Unlike Set, this lowers the degree of its target, here from 3 to 1.
  p.FirstDeriv(sum);
  EXPECT_EQ(1, sum.GetDegree());
  EXPECT_EQ(p.EvalFirstDeriv(5), sum.Eval(5));
}

TEST(QelMathPolynomXTest, RefusesDegreesThatItCannotHave) {
  const double c[6] = {};
  QelMathCubicX cubic;
  const QelMathPolynomX quintic(5, c);
  EXPECT_THROW(cubic.Set(quintic, 1), QelGeometricObjectsInternalError);
  // The derivative still has degree 4, one more than a cubic can hold.
  EXPECT_THROW(quintic.FirstDeriv(cubic), QelGeometricObjectsInternalError);
  EXPECT_THROW(QelMathPolynomX(-1), QelGeometricObjectsInternalError);
  EXPECT_THROW(QelMathPolynomX(256), QelGeometricObjectsInternalError);
  // Data at two ends come in equal halves, but degree 4 has five coefficients.
  EXPECT_THROW(QelMathPolynomX(4, {0, 1}, c, c, 0), QelGeometricObjectsInternalError);
}

TEST(QelMathPolynomXTest, AnswersForItsKind) {
  const QelMathLinearX linear(3, 4);
  EXPECT_STREQ("QelMathLinearX", linear.IsA());
  EXPECT_TRUE(linear.IsAKindOf("QelMathPolynomX") && linear.IsAKindOf("QelMathFunctionX"));
  EXPECT_FALSE(linear.IsAKindOf("QelMathCubicX") || linear.IsAKindOf(nullptr));
  // One object answers to several numbers. They go by class and not by degree: a general
  // polynomial of degree 1 isn't a 11.
  EXPECT_TRUE(linear.IsATypeOf(0) && linear.IsATypeOf(10) && linear.IsATypeOf(11));
  EXPECT_FALSE(linear.IsATypeOf(1) || QelMathPolynomX(1).IsATypeOf(11));
  EXPECT_TRUE(linear.IsOption(255));
  EXPECT_FALSE(linear.IsOption(256));
  EXPECT_EQ(3, linear.GetShift());
  EXPECT_EQ(4, linear.GetScale());
}

TEST(QelMathPolynomXTest, GivesItsExactImage) {
  // x^4 - x^2 has the minimum -1/4 inside and touches 0 at the middle.
  const double c[] = {0, 0, -1, 0, 1};
  // The minimum lies at x = 0.7071 and its mirror image, inside the interval; the maximum is the
  // end value 5.0625 - 2.25.
  const QelMathInterval image =
      QelMathPolynomX(4, c).ComputeOptimalImage({-1, 1.5}, QelGetDefaultTolerance());
  EXPECT_NEAR(-0.25, image.GetLow(), 1e-15);
  EXPECT_EQ(2.8125, image.GetHigh());
  // The zero coefficients must not widen the image, even where x^2 reaches 1e18.
  const double constant[] = {7, 0, 0};
  EXPECT_EQ(
      0, QelMathPolynomX(2, constant).ComputeOptimalImage({-1e9, 3}, QelGetDefaultTolerance()).GetLength());
}

TEST(QelMathFormalCombinationTest, FindsClosedForms) {
  const double c[] = {1, 2, 3, 4}, weights[] = {2, -1, 3};
  const QelMathPolynomX cubic(3, c, 5), sameOrigin(2, c, 5), otherOrigin(2, c, 4);
  const QelMathLinearX line(1, 2), constant(7, 0);
  const QelMathTrigonometricX wave(3, 4, 1, 2), sameFrequency(-1, 0.5, 0, 2), otherFrequency(1, 1, 0, 3);
  // Polynomials merge if their origins agree, and a line fits any origin. Waves merge if their
  // last arguments agree, and take in a constant but not a line with a slope. Otherwise the
  // general combination remains.
  const struct {
    const QelMathFunctionX* functions[3];
    const char* expected;
  } cases[] = {
      {{&cubic, &sameOrigin, &line}, "QelMathPolynomX"},
      {{&line, &line, &cubic}, "QelMathPolynomX"},
      {{&cubic, &otherOrigin, &line}, "QelMathCombinationX"},
      {{&constant, &wave, &sameFrequency}, "QelMathTrigonometricX"},
      {{&wave, &otherFrequency, &constant}, "QelMathCombinationX"},
      {{&wave, &sameFrequency, &line}, "QelMathCombinationX"},
  };
  for (const auto& [f, expected] : cases) {
    const std::unique_ptr<QelMathFunctionX> sum(QelMathFunctionX::CreateCombination(3, f, weights, 0.5));
    EXPECT_STREQ(expected, sum->IsA());
    EXPECT_NEAR(2 * f[0]->Eval(1.3) - f[1]->Eval(1.3) + 3 * f[2]->Eval(1.3) + 0.5, sum->Eval(1.3), 1e-12);
  }
  // No functions, or a null among them, give null instead of a partial sum.
  EXPECT_EQ(nullptr, QelMathFunctionX::CreateCombination(0, cases[0].functions, weights));
  const QelMathFunctionX* const missing[] = {&line, nullptr};
  EXPECT_EQ(nullptr, QelMathFunctionX::CreateCombination(2, missing, weights));
}

TEST(QelMathFormalCombinationTest, ComposesWithLines) {
  const double c[] = {1, 2, 3, 4}, slope[] = {5, -2};
  const QelMathPolynomX cubic(3, c, 0.5), line(1, slope, 3);
  const QelMathTrigonometricX wave(3, 4, 1, 2);
  // The list type is spelled out because the two pointers have different types.
  for (const QelMathFunctionX* const outer : std::initializer_list<const QelMathFunctionX*>{&cubic, &wave}) {
    const std::unique_ptr<QelMathFunctionX> closed(QelMathFunctionX::CreateCompositionX(outer, &line));
    EXPECT_STREQ(outer->IsA(), closed->IsA());
    for (const double x : {-1.0, 2.7}) EXPECT_NEAR(outer->Eval(line.Eval(x)), closed->Eval(x), 1e-10);
    // Only a linear inner function keeps the outer one's class.
    const std::unique_ptr<QelMathFunctionX> general(QelMathFunctionX::CreateCompositionX(outer, &wave));
    EXPECT_STREQ("QelMathCompositionX", general->IsA());
  }
  // The Del variant takes over both functions, so they are allocated here and not deleted.
  const std::unique_ptr<QelMathFunctionX> owning(
      QelMathFunctionX::CreateCompositionXDel(new QelMathTrigonometricX(wave), new QelMathPolynomX(line)));
  EXPECT_NEAR(wave.Eval(line.Eval(1)), owning->Eval(1), 1e-13);
  EXPECT_EQ(nullptr, QelMathFunctionX::CreateCompositionXDel(nullptr, new QelMathPolynomX(line)));
}
