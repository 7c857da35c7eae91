// Every class of functions of one variable goes through the common check; its own behaviour is tested in the
// other files.
#include <gtest/gtest.h>

#include <cmath>
#include <memory>

#include "platform/functions/QelMathAngleFromUVX.h"
#include "platform/functions/QelMathArctanCosX.h"
#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCompositionX.h"
#include "platform/functions/QelMathCubicX.h"
#include "platform/functions/QelMathDefinitionMemoryX.h"
#include "platform/functions/QelMathDerivX.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathFunctionXCheck.h"
#include "platform/functions/QelMathHyperbolicX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathQuinticX.h"
#include "platform/functions/QelMathScaleFunctionX.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// Ten numbers, enough for degree 9; functions that need fewer take them from the front.
const double kCoefficients[] = {0.3, -1.2, 0.7, 0.4, -0.25, 0.1, 0.02, -0.01, 0.004, 0.001};

// A function that gives its value alone.
class Sine : public QelMathBasisFunctionX {
 public:
  // The base class has nothing but this value to find derivatives from, which is why the check of
  // this class uses wider bounds and expects no intervals.
  Sine() : QelMathBasisFunctionX(QelGetDefaultTolerance()) {}
  using QelMathBasisFunctionX::Eval;
  double Eval(double x) const override { return std::sin(x); }
  QelMathFunctionX* Duplicate() const override { return new Sine(*this); }
};

// These three make a new object per call, because the composites below take over and delete what
// they are given.
QelMathFunctionX* Cubic() { return new QelMathCubicX(kCoefficients, 0.2); }
QelMathFunctionX* Wave() { return new QelMathTrigonometricX(1.0, -0.5, 0.2, 1.7); }
QelMathFunctionX* Positive() { return new QelMathTrigonometricX(0.3, 0.4, 2.0, 1.3); }

void Check(QelMathFunctionX* created, const QelMathInterval& domain,
           const QelMathFunctionXCheck& check = {}) {
  // Takes over the function at once, so that it is also deleted when a check leaves early.
  const std::unique_ptr<QelMathFunctionX> f(created);
  check.Run(*f, domain);
}

}  // namespace

TEST(QelMathFunctionXTest, ClosedFormsHoldTheCommonContract) {
  Check(new QelMathPolynomX(0, kCoefficients), {-1, 1});
  // Near 1000 neighbouring doubles are about 1e-13 apart, so this polynomial shows whether
  // precision is lost far from zero.
  Check(new QelMathPolynomX(2, kCoefficients, 1000), {999, 1001});
  Check(new QelMathPolynomX(9, kCoefficients, 0.5), {-1, 2});
  Check(new QelMathLinearX(3, -0.5), {-2, 5});
  Check(Cubic(), {-1, 2});
  // Value, slope and second derivative at the start, the same three at the end, then the length 2,
  // which is also the end of the domain.
  Check(new QelMathQuinticX(1, 2, 0, 5, -1, 2, 2), {0, 2});
  Check(Wave(), {-2, 4});
  Check(new QelMathArctanCosX(2, -1.5, -0.5, 0.3, 0.1), {-3, 6});
  Check(new QelMathHyperbolicX(1.5, -0.7, 0.3, -0.8), {-2, 2});
  Check(new QelMathHyperbolicX(0.4, -0.9, 0, 1), {-2, 2});  // monotone
}

TEST(QelMathFunctionXTest, CompositesHoldTheCommonContract) {
  const QelTolerance& tolerance = QelGetDefaultTolerance();
  // Cubic and Wave occur twice but as separate objects; one pointer used twice would be deleted
  // twice.
  const QelMathFunctionX* const terms[] = {Cubic(), Wave(), Positive(), Wave(), Cubic()};
  const QelMathFunctionX* const pieces[] = {Cubic(), Wave(), Cubic()};
  // Three pieces need four borders. The sixths of [-1, 3] include 0.333 and 1.667, about 0.08 and
  // 0.07 away from the inner borders, while the slopes reach just 0.0024 around their points.
  // Borders moved onto a sixth would fail the slope check.
  const double borders[] = {-1, 0.25, 1.6, 3};
  Check(new QelMathCombinationXDel(5, terms, kCoefficients, 0.7), {-1, 2});
  Check(new QelMathProdXDel(Cubic(), Wave()), {-1, 2});
  Check(new QelMathCompositionXDel(Wave(), Cubic()), {-1, 2});
  // The third derivative of this function is the fourth of the wave, one more than the check asks
  // of the wave itself, hence the wider bound.
  Check(new QelMathDerivXDel(Wave()), {-1, 2}, {.slopes = 1e-5});
  Check(new QelMathFractionXDel(Cubic(), Positive(), tolerance), {-1, 2});
  // The same fraction with a memory around its denominator, which must not change what the checks
  // see.
  Check(new QelMathFractionXDel(Cubic(), new QelMathSingleMemoryXDel(Positive()), tolerance), {-1, 2});
  Check(new QelMathPiecewiseXDel(3, borders, pieces), {-1, 3});
  Check(new QelMathPeriodicXDel(Cubic(), 1.1, -0.4), {-1, 2});
  Check(new QelMathSingleMemoryXDel(Cubic(), -1), {-1, 2});
  Check(new QelMathDefinitionMemoryXDel(Wave(), 0, 1), {0, 1});
  // Expects a refusal: the check fails if this class starts to report that it can be written.
  Check(new QelMathScaleFunctionXDel(Wave(), 2, -0.7), {-1, 2}, {.isStreamable = false});
  Check(new QelMathAngleFromUVXDel(Wave(), Positive(), QelMathPoint2D(0.5, 1), 0.6, 0.8, 1, tolerance),
        {-1, 2});
}

TEST(QelMathFunctionXTest, AValueAloneHoldsTheCommonContract) {
  // Three expectations are lowered at once; the images must still hold the values, and the optimal
  // one is given ten times the relative excess.
  Check(new Sine, {-3, 3}, {.slopes = 1e-4, .hasIntervals = false, .isStreamable = false});
}
