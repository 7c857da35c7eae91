/*
 * Checks functions of one variable built from others: fractions, pieces, periods, products,
 * combinations and compositions, along with remembered values, numeric derivatives and integrals.
 * The expected numbers come from closed formulas. Two themes recur: an interval form must enclose
 * the true values without growing needlessly, and a composite refers to its components by pointer.
 * Plain composites leave their components to the caller, while the variants ending in Del delete
 * them, so the tests of ownership depend on the order of deletion.
 */
#include "platform/functions/QelMathCompositeX.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <memory>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelTestReports.h"
#include "platform/functions/QelMathAngleFromUVX.h"
#include "platform/functions/QelMathArctanCosX.h"
#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCompositionX.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

const QelTolerance& kTolerance = QelGetDefaultTolerance();

// Deletes the components first, as the owners of curves do; only the composite's destructor runs then.
template <class Composite>
void DeleteComponentsFirst(Composite* composite, std::initializer_list<const QelMathFunctionX*> components) {
  // Only for composites that don't own their components; an owning one would delete them a second
  // time.
  for (const QelMathFunctionX* const component : components) delete component;
  delete composite;
}

}  // namespace

TEST(QelMathTrigonometricXTest, KeepsAmplitudeAndPhase) {
  // The arguments are the factors of cosine and sine, the constant and the frequency: f(x) = 1 + 3
  // cos(-2x) + 4 sin(-2x). At 0 this gives 4 and the slope 4 * -2 = -8. The amplitude is the root
  // of 9 + 16, and the frequency is reported without its sign.
  const QelMathTrigonometricX f(3, 4, 1, -2);
  EXPECT_EQ(5, f.GetAmplitude());
  EXPECT_NEAR(-0.9272952, f.GetPhase(), 1e-7);
  EXPECT_EQ(2, f.GetFrequency());
  EXPECT_EQ(4, f.Eval(0.0));
  EXPECT_EQ(-8, f.EvalFirstDeriv(0.0));
}

TEST(QelMathArctanCosXTest, FollowsAGreatCircle) {
  const QelMathArctanCosX f(2, -1, -0.5, QelPIBY2, 0);
  // The point must lie in the plane y + z = 0 through the centre, so tan v = -sin u. With u = 0.5
  // that makes v about -0.447, and the length 2v about -0.894.
  const double v = f.Eval(1.0) / 2.0, u = 0.5;  // on a sphere of radius 2, both parameters are lengths
  EXPECT_NEAR(-0.8941059612, f.Eval(1.0), 1e-10);
  EXPECT_NEAR(0.0, std::cos(v) * std::sin(u) + std::sin(v), 1e-15);
}

TEST(QelMathFractionXTest, FollowsTheQuotientRule) {
  // x / (x - 1) equals 1 + 1 / (x - 1), whose derivatives at 0.5 are -4, -16 and -96. These
  // numbers have exact doubles, so the comparison can be exact.
  const QelMathLinearX numerator(0, 1), denominator(-1, 1);
  double out[4];
  QelMathFractionX(&numerator, &denominator, kTolerance).EvalOrders(0.5, 3, out);
  const double expected[] = {-1, -4, -16, -96};
  for (int k = 0; k < 4; ++k) EXPECT_EQ(expected[k], out[k]);
}

TEST(QelMathFractionXTest, DerivativesOverIntervalsDontGrowFarFromTheOrigin) {
  // A quarter of a circle about x = 1000: its slope goes from 0 to -1.
  const double square[] = {1, 0, 1}, sum[] = {1001, 0, 999};
  // The quotient is 1000 + (1 - t²) / (1 + t²). Applying the quotient rule to whole intervals
  // would multiply the offset of 1000 by the width of the interval and give slopes hundreds wide.
  const QelMathPolynomX denominator(2, square), numerator(2, sum);
  const QelMathFractionX x(&numerator, &denominator, kTolerance);
  const QelMathInterval slope = x.EvalFirstDeriv({0.4, 0.5}), bend = x.EvalSecondDeriv({0.4, 0.5});
  // The slope falls throughout this interval, from about -1.19 to -1.28, so its ends are the
  // values to enclose.
  EXPECT_LE(slope.GetLow(), x.EvalFirstDeriv(0.5));
  EXPECT_GE(slope.GetHigh(), x.EvalFirstDeriv(0.4));
  EXPECT_LT(slope.GetLength(), 1);
  EXPECT_LT(bend.GetLength(), 4);
}

TEST(QelMathFractionXTest, PolynomialsHaveExactImages) {
  // A quarter of a circle, as two fractions over denominators of their own: 3x + 4y + 1 is largest inside.
  const double square[] = {1, 0, 1}, difference[] = {1, 0, -1};
  // The denominators are equal but separate objects, so finding the common one takes a comparison
  // of coefficients, not of addresses.
  const QelMathPolynomX denominators[] = {{2, square}, {2, square}}, cosine(2, difference);
  const QelMathLinearX sine(0, 2);
  const QelMathFractionX x(&cosine, &denominators[0], kTolerance), y(&sine, &denominators[1], kTolerance);
  const QelMathFunctionX* const both[] = {&x, &y};
  const double factors[] = {3, 4};
  const std::unique_ptr<QelMathFunctionX> sum(QelMathFunctionX::CreateCombination(2, both, factors, 1));
  const QelMathInterval image = sum->ComputeOptimalImage({0, 1}, kTolerance);
  // The sum starts at 3 + 0 + 1 = 4 and ends at 5. In between, at t = 0.5, x is 0.6 and y is 0.8,
  // which gives the maximum 1.8 + 3.2 + 1 = 6.
  EXPECT_NEAR(4, image.GetLow(), 1e-15);
  EXPECT_NEAR(6, image.GetHigh(), 1e-15);
}

TEST(QelMathFractionXTest, DenominatorsThatOnlySeemToVanishLeaveABoundedImage) {
  // 1 / (1 + x * x): over all of [-2, 3] the product of intervals reaches down to -6.
  const QelMathLinearX x(0, 1), one(1, 0);
  const QelMathProdX square(&x, &x);
  const QelMathFunctionX* const terms[] = {&square};
  const double factor = 1;
  // Taken as independent factors, x * x spans -6 to 9 and the denominator -5 to 10, which contains
  // 0. Its true range is 1 to 10, so the fraction stays between 0.1 and 1.
  const QelMathCombinationX denominator(1, terms, &factor, 1);
  const QelMathInterval image =
      QelMathFractionX(&one, &denominator, kTolerance).ComputeOptimalImage({-2, 3}, kTolerance);
  EXPECT_NEAR(0.1, image.GetLow(), 1e-3);
  EXPECT_NEAR(1, image.GetHigh(), 1e-3);
}

TEST(QelMathSingleMemoryXTest, NoticesChangesInPlace) {
  // One coordinate of a rational quadratic arc with the poles 1, 1, 0, whose middle weight is then edited.
  const auto setMiddleWeight = [](QelMathPolynomX& n, QelMathPolynomX& d, double w) {
    // Expanded from the Bernstein form with weights 1, w, 1. For w = 1 the denominator is 1 and
    // the numerator 1 - t², which is 0.75 at 0.5.
    const double numerator[] = {1, 2 * w - 2, 1 - 2 * w}, denominator[] = {1, 2 * w - 2, 2 - 2 * w};
    n.SetCoefficients(numerator);
    d.SetCoefficients(denominator);
  };
  QelMathPolynomX numerator(2), denominator(2);
  const QelMathSingleMemoryX memory(&denominator, -1.0);
  const QelMathFractionX x(&numerator, &memory, kTolerance);
  const QelMathFunctionX* const arc = &x;
  const double ends[] = {0, 1};
  const QelMathPiecewiseX arcs(1, ends, &arc);
  // The memories are nested: this one lies over the pieces, the other beneath the fraction, so an
  // edit must be noticed through several layers.
  const QelMathSingleMemoryX overall(&arcs, 0.5);
  setMiddleWeight(numerator, denominator, std::sqrt(0.5));
  EXPECT_NEAR(0.7071067812, overall.Eval(0.5), 1e-10);
  setMiddleWeight(numerator, denominator, 1);
  EXPECT_NEAR(0.75, x.Eval(0.5), 1e-15);
  // The abscissa is the same as before the edit. A memory that compared nothing else would still
  // answer 0.7071.
  EXPECT_NEAR(0.75, overall.Eval(0.5), 1e-15);
  EXPECT_EQ(0.0, memory.GetX());
}

// The count is mutable because evaluation is const. Each call that gets through to the function
// raises it, which shows when the memory answered by itself.
TEST(QelMathSingleMemoryXTest, EvaluatesOncePerAbscissa) {
  class Counter : public QelMathLinearX {
   public:
    Counter() : QelMathLinearX(1, 2) {}
    void EvalOrders(double x, int order, double* out) const override {
      ++count;
      QelMathLinearX::EvalOrders(x, order, out);
    }
    mutable int count = 0;
  } counter;
  const QelMathSingleMemoryX memory(&counter);
  memory.Eval(0.0);
  memory.Eval(0.0);
  EXPECT_EQ(1, counter.count);
  // The memory holds just the value so far, so the derivative needs a second evaluation. The value
  // asked for next must come from the memory.
  memory.EvalFirstDeriv(0.0);  // more than is remembered
  memory.Eval(0.0);
  EXPECT_EQ(2, counter.count);
  // NaN equals no number, not even itself. Asking for it must not spoil the answer at 0, which is
  // 1 + 2 * 0 = 1.
  memory.Eval(std::numeric_limits<double>::quiet_NaN());
  EXPECT_EQ(1.0, memory.Eval(0.0));
}

TEST(QelMathPiecewiseXTest, PiecesAnswerInTheirOwnVariable) {
  // Each piece gets the distance from its own left border. At 1 the second piece sees 0 and
  // answers 1, and at 5 it sees 4 and answers 5. Outside the borders the first and last pieces
  // simply go on.
  const QelMathLinearX x(0, 1), onePlusX(1, 1);
  const QelMathFunctionX* const pieces[] = {&x, &onePlusX, &x};
  const double borders[] = {0, 1, 3};
  QelMathPiecewiseX f(2, borders, pieces);
  EXPECT_EQ(1, f.Eval(1.0));
  EXPECT_EQ(-1, f.Eval(-1.0));
  EXPECT_EQ(5, f.Eval(5.0));
  EXPECT_TRUE(std::isnan(f.Eval(std::numeric_limits<double>::quiet_NaN())));

  // The list of new borders repeats the shared one, whose entry 99 is ignored. At 3 the added
  // piece takes over with 0, while just before it the old piece reaches 1 + 2 = 3.
  const double more[] = {99, 4};  // the shared border keeps its value
  f.Extrapol(1, 1, more, pieces);
  EXPECT_EQ(3, f.GetNumberOfPieces());
  EXPECT_EQ(0, f.Eval(3.0));
  EXPECT_NEAR(3, f.Eval(std::nextafter(3.0, 0.0)), 1e-15);
  const double before[] = {-2, 99};
  f.Extrapol(-1, 1, before, pieces);
  EXPECT_EQ(0.5, f.Eval(-1.5));
  // One piece leaves at the front and two at the end, so just the one from 0 to 1 is left; it goes
  // on to answer 4 at 4.
  f.Unextrapol(1, 2);
  EXPECT_EQ(1, f.GetNumberOfPieces());
  EXPECT_EQ(4, f.Eval(4.0));
  // The new first border is -1, where the new function sees 0 and answers 1.
  f.ChangeFirstFunction(-1, &onePlusX);
  f.ChangeLastBorder(7);
  EXPECT_EQ(1, f.Eval(-1.0));
  EXPECT_EQ(7, f.GetBorders()[1]);

  const double collapsed[] = {0, 0, 1};  // the first piece still answers before its border
  // Before 0 the first piece gives values from -1 upwards. From 0 on the second answers, up to 1 +
  // 0.5 = 1.5.
  const QelMathInterval image =
      QelMathPiecewiseX(2, collapsed, pieces).ComputeOptimalImage({-1, 0.5}, kTolerance);
  EXPECT_EQ(-1, image.GetLow());
  EXPECT_EQ(1.5, image.GetHigh());

  // Removing the last remaining piece is refused, as at least one must stay.
  EXPECT_THROW(f.Unextrapol(0, 1), QelGeometricObjectsInternalError);
  const double decreasing[] = {0, 2, 1}, invalid[] = {0, std::numeric_limits<double>::quiet_NaN()};
  const QelMathFunctionX* const missing[] = {nullptr};
  // Borders may repeat but not decrease. NaN among them, a null piece and a count of 0 are refused
  // as well.
  EXPECT_THROW(QelMathPiecewiseX(2, decreasing, pieces), QelGeometricObjectsInternalError);
  EXPECT_THROW(QelMathPiecewiseX(1, invalid, pieces), QelGeometricObjectsInternalError);
  EXPECT_THROW(QelMathPiecewiseX(1, borders, missing), QelGeometricObjectsInternalError);
  EXPECT_THROW(QelMathPiecewiseX(0, borders, pieces), QelGeometricObjectsInternalError);
}

TEST(QelMathPiecewiseXTest, FindsThePieceAmongUnevenBorders) {
  const std::vector<double> cases[] = {
      {0, 0, 1e-6, 1, 1, 1, 50, 51, 1000},
      {-1.5e308, 0, 1, 1.5e308},  // longer than any number
      {0, 5e-324, 1e-323},
  };
  const QelMathLinearX zero(0, 0);
  for (const std::vector<double>& borders : cases) {
    const int count = static_cast<int>(borders.size()) - 1;
    const std::vector<const QelMathFunctionX*> pieces(count, &zero);
    const QelMathPiecewiseX f(count, borders.data(), pieces.data());
    for (const double border : borders)
      for (const double x : {std::nextafter(border, -INFINITY), border, border + 1e-7, border + 0.4}) {
        // The binary search is the reference. Of repeated borders the last one counts: for x = 1
        // in the first case that is index 5, the piece from 1 to 50.
        const auto after = std::upper_bound(borders.begin(), borders.end(), x);
        // Points before the first border belong to piece 0; those at or beyond the last border
        // belong to the last piece.
        const int expected = std::clamp(static_cast<int>(after - borders.begin()) - 1, 0, count - 1);
        EXPECT_EQ(expected, f.FindPiece(x)) << x;
      }
  }
}

TEST(QelMathPiecewiseXTest, TheOwningTwinDeletesWhatLeaves) {
  const auto line = [] { return new QelMathLinearX(0, 1); };
  const QelMathFunctionX* const twice = line();
  const QelMathFunctionX* const pieces[] = {twice, line(), twice, line()};
  const double borders[] = {0, 1, 2, 3, 4};
  // From here on f owns the functions. One that is given for several pieces may be deleted only
  // when its last place goes.
  QelMathPiecewiseXDel f(4, borders, pieces);
  f.Unextrapol(1, 0);  // the first function still stands elsewhere
  EXPECT_EQ(0.5, f.Eval(2.5));
  f.ChangeFirstFunction(1, line());
  // One piece leaves at each end. What stays is the piece from 2 to 3 with the function that was
  // given twice, so the evaluation below would touch freed memory had it been deleted earlier.
  f.Unextrapol(1, 1);
  EXPECT_EQ(0.5, f.Eval(2.5));

  const QelMathFunctionX* const both = line();
  const QelMathFunctionX* const doubled[] = {both, both, line()};
  QelMathPiecewiseXDel g(3, borders, doubled);
  // Both places go in the same call, so the function must be deleted once, not once per place.
  g.Unextrapol(2, 0);  // one function leaves two places
  EXPECT_EQ(0.5, g.Eval(2.5));
}

TEST(QelMathPeriodicXTest, FoldsInOneStep) {
  const QelMathLinearX x(0, 1);
  const QelMathPeriodicX f(&x, 1, 0);
  // The period is 1 and starts at 0. Whole numbers above it fold to its end, so 1 and 2 give 1,
  // while 0 and -1 give its start, 0.
  const double cases[][2] = {{1.25, 0.25}, {1, 1}, {2, 1}, {0, 0}, {-0.25, 0.75}, {-1, 0}};
  for (const auto& [at, expected] : cases) EXPECT_EQ(expected, f.Eval(at)) << at;
  // The interval contains the jump at 1: values climb to 1, then restart near 0, so the image is
  // the whole period.
  const QelMathInterval image = f.ComputeOptimalImage({0.9, 1.1}, kTolerance);
  EXPECT_EQ(0, image.GetLow());
  EXPECT_EQ(1, image.GetHigh());
  EXPECT_TRUE(std::isinf(f.Eval(std::numeric_limits<double>::infinity())));
  // Folding by subtracting one period at a time would not finish for a number this large, nor even
  // change it.
  EXPECT_LE(f.Eval(1e300), 1.0);
  EXPECT_THROW(QelMathPeriodicX(&x, 0, 0), QelGeometricObjectsInternalError);
}

TEST(QelMathCompositeXTest, JumpsAreNoSlopes) {
  // The slope is 1 everywhere but at the jump from 1 to 0: no interval form may call this monotone.
  const QelMathLinearX x(0, 1);
  const QelMathFunctionX* const pieces[] = {&x, &x};
  const double borders[] = {0, 1, 2};
  const QelMathPiecewiseX saw(2, borders, pieces);
  const QelMathTrigonometricX none(0, 0, 0, 1);
  const QelMathProdX product(&saw, &saw);
  const double weights[] = {1, 1};
  const QelMathFunctionX* const terms[] = {&saw, &product};
  const QelMathCombinationX sum(2, terms, weights, 0);
  // The sum is saw + saw², which is 0.5 + 0.25 = 0.75 at both ends of the interval. It nears 2
  // before the jump and falls to 0 there, so trusting the positive slope would reduce the image to
  // 0.75.
  const QelMathInterval image = sum.ComputeOptimalImage({0.5, 1.5}, kTolerance);
  EXPECT_NEAR(0, image.GetLow(), 2.1e-3);
  EXPECT_NEAR(2, image.GetHigh(), 2.1e-3);
}

TEST(QelMathCompositeXTest, ComposesSinesWithSquares) {
  const double square[] = {0, 0, 1};
  const QelMathPolynomX inner(2, square);
  const QelMathTrigonometricX sine(0, 1, 0, 1);
  const std::unique_ptr<QelMathFunctionX> f(QelMathFunctionX::CreateCompositionX(&sine, &inner));
  // The third derivative of sin(x²) is -12x sin(x²) - 8x³ cos(x²), here about -10.098 - 4.322.
  EXPECT_NEAR(-14.4200702646, f->EvalThirdDeriv(1.0), 1e-10);
  const QelMathInterval image = f->ComputeOptimalImage({0, 2}, kTolerance);
  // x² runs from 0 to 4, so the minimum is sin 4 at the end, and the maximum 1 lies inside, where
  // x² is pi/2.
  EXPECT_NEAR(-0.7568025, image.GetLow(), 1e-7);
  EXPECT_NEAR(1, image.GetHigh(), 1e-15);
}

TEST(QelMathCompositeXTest, ComponentsAndCompositeGoInAnyOrder) {
  const auto line = [] { return new QelMathLinearX(1, 2); };
  const QelMathFunctionX *const f = line(), *const g = line();
  const double numbers[] = {1, 2, 3};
  // These composites don't own their components, so their destructors must not touch them, not
  // even to ask for their type.
  DeleteComponentsFirst(new QelMathProdX(f, g), {f, g});
  const QelMathFunctionX* const fresh[] = {line(), line()};
  DeleteComponentsFirst(new QelMathPiecewiseX(2, numbers, fresh), {fresh[0], fresh[1]});
  const QelMathFunctionX* const terms[] = {line(), line()};
  DeleteComponentsFirst(new QelMathCombinationX(2, terms, numbers, 0), {terms[0], terms[1]});

  // A deep copy lives on its own, and a function given twice goes once.
  const QelMathFunctionX* const shared = line();
  auto* const squared = new QelMathProdXDel(shared, shared);
  // The copy must have components of its own, since the original deletes the shared line before
  // the copy is evaluated: (1 + 2)² = 9.
  const std::unique_ptr<QelMathFunctionX> copy(squared->DeepDuplicate());
  delete squared;
  EXPECT_EQ(9, copy->Eval(1.0));
  QelMathFunctionX* const other = new QelMathLinearX(1, 2);
  QelMathFunctionX* const twice[] = {other, other};
  // The factors are 1 and 2 for the same function, so the value at 1 is 1 * 3 + 2 * 3 = 9. The sum
  // takes over the function and must delete it once.
  const std::unique_ptr<QelMathFunctionX> sum(QelMathCombinationXDel::Create(2, twice, numbers));
  EXPECT_EQ(9, sum->Eval(1.0));
}

TEST(QelMathCompositeXTest, AMissingComponentIsRecognisable) {
  // The factor that is present is 0 everywhere, so an infinite product shows that the missing one
  // is noticed before anything is multiplied.
  const QelMathLinearX line(0, 0);
  const QelMathProdX product(&line, nullptr);
  EXPECT_EQ(QelMathInfinite, product.Eval(1.0));
  EXPECT_EQ(QelMathInfinite, product.Eval(QelMathInterval(0, 1)).GetHigh());
  EXPECT_EQ(-QelMathInfinite, product.Eval(QelMathInterval(0, 1)).GetLow());
  EXPECT_FALSE(product.IsOption(2));
}

TEST(QelMathBasisFunctionXTest, DifferencesAreAsGoodAsNumbersAllow) {
  // Defines the value alone, so the derivatives come from the differences of the base class.
  class Sine : public QelMathBasisFunctionX {
   public:
    Sine() : QelMathBasisFunctionX(QelGetDefaultTolerance()) {}
    using QelMathBasisFunctionX::Eval;
    double Eval(double x) const override { return std::sin(x); }
    QelMathFunctionX* Duplicate() const override { return new Sine(*this); }
  } sine;
  double errors[3] = {};
  for (double x = -3; x <= 3; x += 0.01) {
    // Each entry keeps the largest error of one order. The second and third derivatives are -sin
    // and -cos, hence the plus signs.
    errors[0] = std::max(errors[0], std::abs(sine.EvalFirstDeriv(x) - std::cos(x)));
    errors[1] = std::max(errors[1], std::abs(sine.EvalSecondDeriv(x) + std::sin(x)));
    errors[2] = std::max(errors[2], std::abs(sine.EvalThirdDeriv(x) + std::cos(x)));
  }
  // The bounds widen with the order, because rounding errors are divided by a higher power of the
  // step.
  EXPECT_LT(errors[0], 1e-10);
  EXPECT_LT(errors[1], 5e-7);
  EXPECT_LT(errors[2], 4e-4);
  QelMathAttrScaleOption option(5, 6);
  // The answer is 0 until an option has been set, and 1 afterwards.
  EXPECT_EQ(0, sine.GetScaleOption(option));
  sine.SetScaleOption(QelMathAttrScaleOption(1, 1));
  EXPECT_EQ(1, sine.GetScaleOption(option));
}

TEST(QelMathFunctionXIntegralTest, IntegratesUpToThePrecision) {
  // Counts the complaints of the integrator: the integrals up to the check for 0 must pass without
  // one.
  const QelTestReports reports;
  // With both factors 0, turning is the constant -1.
  const QelMathTrigonometricX sine(0, 1, 0, 1), turning(0, 0, -1, 1);
  EXPECT_NEAR(-Qel2PI, turning.IntegrateRelative(0, Qel2PI, 0.01), 1e-12);
  // The positive and negative halves cancel, so the result is held to an absolute bound although
  // the precision asked for is relative.
  EXPECT_LT(std::abs(sine.IntegrateRelative(0, Qel2PI, 0.01)), 1e-12);
  // Swapped limits turn the sign: from 0 to pi the integral is 2.
  EXPECT_NEAR(-2, sine.Integrate(QelPI, 0, 1e-12), 1e-12);
  EXPECT_EQ(0, sine.Integrate(1, 1, 1e-12));
  // A corner: the integral of |x| by pieces.
  const QelMathLinearX down(1, -1), up(0, 1);
  const QelMathFunctionX* const pieces[] = {&down, &up};
  const double borders[] = {-1, 0, 1};
  EXPECT_NEAR(0.5 * (0.49 + 1), QelMathPiecewiseX(2, borders, pieces).Integrate(-0.7, 1, 1e-10), 1e-10);
  // The speed along a polygon: its jumps lie nearly, but not quite, opposite each other.
  const QelMathLinearX slow(10, 0), quicker(20, 0), quickest(30, 0);
  const QelMathFunctionX* const speeds[] = {&slow, &quicker, &quickest};
  // The pieces are 1, 1.1 and 1.1 long, which gives 10, 22 and 33.
  const double knots[] = {0, 1, 2.1, 3.2};
  EXPECT_NEAR(10 + 22 + 33, QelMathPiecewiseX(3, knots, speeds).Integrate(0, 3.2, 1e-9), 1e-8);
  // Far from 0, where values are less precise than what is asked for.
  const double start = 1e6, end = start + 10;
  EXPECT_NEAR(20 + (std::cos(20 * start) - std::cos(20 * end)) / 20,
              QelMathTrigonometricX(0, 1, 2, 20).Integrate(start, end, 1e-10), 1e-7);
  EXPECT_EQ(0, reports.GetCount());
  // Too many waves for the pieces that it makes.
  QelMathTrigonometricX(0, 1, 2, 1e7).Integrate(0, 10, 1e-9);
  // The range holds about 16 million waves, 10 * 1e7 / (2 pi). Falling short of the precision must
  // be reported, but once for the whole integral and not for each piece.
  EXPECT_EQ(1, reports.GetCount());
}
