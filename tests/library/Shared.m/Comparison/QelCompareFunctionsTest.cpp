/*
 * Compares mathematical functions and deformations by what defines them, not by their values at
 * sample points. Outcomes appear as numbers: 1 same, 2 different, 5 not comparable and 6 an error.
 * Simple functions come first, then ones built of others, where a small change deep inside must
 * still be noticed.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelTestReports.h"
#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCubicX.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathProdX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathStream.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// Compares in both directions and expects one answer, which is right because functions are never
// smaller or larger here.
int CompareFunctions(const QelMathFunctionX& first, const QelMathFunctionX& second, double tolerance = 1e-9) {
  const int outcome = Compare(&first, &second, tolerance);
  EXPECT_EQ(Compare(&second, &first, tolerance), outcome);
  return outcome;
}

// A function whose definition nobody can read.
class Root final : public QelMathBasisFunctionX {
 public:
  Root() : QelMathBasisFunctionX(QelGetDefaultTolerance()) {}
  using QelMathBasisFunctionX::Eval;
  double Eval(double x) const override { return std::sqrt(x); }
  QelMathFunctionX* Duplicate() const override { return new Root(*this); }
};

TEST(CompareFunctions, KindsAndClasses) {
  // The last coefficients are 0.1 apart, so the two cubics differ at the usual tolerance and agree
  // at 0.2.
  const double c[] = {1, 2, 3, 4}, other[] = {1, 2, 3, 4.1};
  const QelMathLinearX line(1, 2);
  const QelMathCubicX cubic(c), otherCubic(other), shifted(c, 0.5);
  const QelMathFractionX fraction(&line, &cubic, QelGetDefaultTolerance());
  const QelMathProdX product(&line, &cubic), sameProduct(&line, &cubic);
  const Root root, otherRoot;
  EXPECT_EQ(CompareFunctions(line, cubic), 5);
  EXPECT_EQ(CompareFunctions(cubic, otherCubic), 2);
  EXPECT_EQ(CompareFunctions(cubic, otherCubic, 0.2), 1);
  EXPECT_EQ(CompareFunctions(cubic, shifted), 2);
  EXPECT_EQ(CompareFunctions(fraction, line), 2);
  // Equal factors aren't enough for two products, whereas a product compared with itself is the
  // same. Root behaves like this too.
  EXPECT_EQ(CompareFunctions(product, sameProduct), 5);
  EXPECT_EQ(CompareFunctions(product, product), 1);
  EXPECT_EQ(CompareFunctions(root, otherRoot), 5);
  EXPECT_EQ(CompareFunctions(root, line), 2);

  const QelTestReports reports;
  // Has a type, which a bare nullptr lacks. Compare is called directly, because the helper above
  // takes references and would compare twice, giving two reports.
  const QelMathFunctionX* const none = nullptr;
  EXPECT_EQ(Compare(none, none, 0.0), 6);
  EXPECT_EQ(reports.GetCount(), 1);
}

TEST(CompareFunctions, WavesWithoutTheirPhase) {
  // Both are -cos x, with the phases pi and -pi.
  EXPECT_EQ(CompareFunctions(QelMathTrigonometricX(-1, 0.0, 0, 1), QelMathTrigonometricX(-1, -0.0, 0, 1)), 1);
  const QelTolerance& large = QelTolerance::Get(QelScaleLarge);
  const QelMathTrigonometricX plain(1, 0, 0, 1), scaled(1, 0, 0, 1, &large);
  // The same wave made with the tolerances of another scale counts as different. Giving the
  // default ones explicitly doesn't change that.
  EXPECT_EQ(CompareFunctions(plain, scaled), 2);
  EXPECT_EQ(CompareFunctions(scaled, QelMathTrigonometricX(1, 0, 0, 1, &QelGetDefaultTolerance())), 2);
}

TEST(CompareFunctions, Composites) {
  // One coefficient is off by 1e-6. It sits in the middle piece of a piecewise function inside a
  // periodic one, and must be found there with a tolerance of 1e-7 and forgiven with 1e-5.
  const double c[] = {1, 2, 3, 4}, moved[] = {1, 2, 3 + 1e-6, 4}, borders[] = {0, 1, 2, 3};
  const QelMathCubicX cubic(c), movedCubic(moved);
  const QelMathFunctionX* const functions[] = {&cubic, &cubic, &cubic};
  const QelMathFunctionX* const otherFunctions[] = {&cubic, &movedCubic, &cubic};
  const QelMathPiecewiseX pieces(3, borders, functions), otherPieces(3, borders, otherFunctions);
  const QelMathPeriodicX wave(&pieces, 3, 0), otherWave(&otherPieces, 3, 0);
  EXPECT_EQ(CompareFunctions(wave, otherWave, 1e-7), 2);
  EXPECT_EQ(CompareFunctions(wave, otherWave, 1e-5), 1);
  // The first two pieces are equal, but their number isn't.
  EXPECT_EQ(CompareFunctions(pieces, QelMathPiecewiseX(2, borders, functions), 1e-5), 2);

  // Evaluating changes nothing, nor does a record.
  wave.Eval(7.5);
  QelMathStream written;
  QelMathFunctionGeneral::Stream(written, &wave, "wave");
  // Kept in a variable that outlives the stream below, which is given a pointer to these bytes.
  const std::vector<unsigned char> bytes = written.GetImpl()->GetBytes();
  QelMathStream stored(bytes.data(), bytes.size());
  const std::unique_ptr<QelMathFunctionX> loaded(
      QelMathFunctionGeneral::UnStreamX(stored, QelGetDefaultTolerance(), "wave"));
  // With a tolerance of 0 the record has to bring back every compared number exactly.
  EXPECT_EQ(CompareFunctions(*loaded, wave, 0), 1);
  EXPECT_EQ(CompareFunctions(*loaded, otherWave, 1e-7), 2);

  const double factors[] = {1, 2, 0.5}, otherFactors[] = {1, 2, 0.6};  // the last is the constant
  const QelMathCombinationX sum(2, functions, factors, 0.5);
  // A sum of two functions uses two factors, so the third, 0.5 against 0.6, makes no difference.
  // The constant is the argument after them, and there the same change counts.
  EXPECT_EQ(CompareFunctions(sum, QelMathCombinationX(2, functions, otherFactors, 0.5)), 1);
  EXPECT_EQ(CompareFunctions(sum, QelMathCombinationX(2, functions, factors, 0.6)), 2);
  EXPECT_EQ(CompareFunctions(sum, QelMathCombinationX(2, otherFunctions, factors, 0.5)), 2);
  // Here the third factor and function do count, as one more term.
  EXPECT_EQ(CompareFunctions(sum, QelMathCombinationX(3, functions, factors, 0.5)), 2);
}

TEST(CompareDeformations, ByKindAndCoefficients) {
  const QelMathConicDeformationFolded cone(0.5), sameCone(0.5), otherCone(0.6);
  const QelMathConicDeformationUnfolded unfolded(0.5);
  EXPECT_EQ(Compare(&cone, &sameCone, 1e-9), 1);
  EXPECT_EQ(Compare(&cone, &otherCone, 1e-9), 2);
  // The cast gives both arguments the common base type, so the kind has to be found out from the
  // objects themselves. Folded and unfolded differ in spite of equal coefficients.
  EXPECT_EQ(OutcomeOf([&](auto& result) {
              return SameData(static_cast<const QelMathConicDeformation*>(&cone), &unfolded, 1e-9, result);
            }),
            2);
  const QelMathCylindricDeformation2D rolled(2, true), unrolled(2, false), turned(2, true, 1.0);
  // The direction of rolling and the additional argument each count, though the first argument is
  // the same.
  EXPECT_EQ(Compare(&rolled, &unrolled, 1e-9), 2);
  EXPECT_EQ(Compare(&rolled, &turned, 1e-9), 2);
}

}  // namespace
