/*
 * Cuts pieces out of closed and open NURBS curves and checks that a piece has the same points at
 * the same parameters as its source. EvalAt finds the arc of a parameter in a knot vector and
 * evaluates the poles there, so part and source are compared along one path. The remaining tests
 * cover what evaluation can't show: poles that must stay bit for bit, and ranges that must be
 * refused.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsPart.h"

#include <gtest/gtest.h>

#include <cmath>

#include "library/CurveKvo.m/Nurbs/QelNurbsPoles.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelMathVector2D.h"

namespace {

// A closed rational cubic that has a corner at one knot.
const double kKnots[] = {0, 1, 2.5, 3, 5};
const int kMultiplicities[] = {2, 1, 3, 1, 2};
// Closed, so the last knot adds no poles: 2 + 1 + 3 + 1 = 7 poles of two coordinates, with 7
// weights. The multiplicity 3 at 2.5 equals the degree, which allows the corner.
const QelKnotVector kClosed(3, true, 5, kKnots, kMultiplicities);
const std::vector<double> kPoles{10, 0, 9, 6, 3, 11, -5, 8, -12, 1, -7, -6, 4, -9};
const std::vector<double> kWeights{1, 2, 0.5, 1.5, 1, 3, 0.8};

QelMathVector2D EvalAt(const QelKnotVector& knots, const std::vector<double>& poles,
                       const std::vector<double>& weights, double t) {
  QelParamData position;
  knots.ComputeLocalPosition(t, position);
  QelMathVector2D point;
  QelNurbsPoles<2>(knots, poles.data(), weights.data())
      .Eval(position.ArcNumber + knots.GetIndexOffset() - 1, position.LocalValue, &point[0], nullptr, nullptr,
            nullptr);
  return point;
}

}  // namespace

TEST(QelNurbsPartTest, IsTheSameCurveWithTheSameParameters) {
  const struct {
    double start, end;  // asked for
    // An end close to a knot moves onto it: 1.001 is within the tolerance 0.002 of 1, so that part
    // starts at 1, while 0.4 and 4.7 become knots of their own.
    std::vector<double> knots;
  } cases[] = {{0.4, 4.7, {0.4, 1, 2.5, 3, 4.7}}, {0, 5, {0, 1, 2.5, 3, 5}}, {1.001, 2.4, {1, 2.4}}};
  for (const auto& [start, end, knots] : cases) {
    const QelNurbsPart part(kClosed, 2, kPoles, kWeights, start, end, 0.002);
    EXPECT_EQ(
        std::vector<double>(part.knots.GetKnots(), part.knots.GetKnots() + part.knots.GetNumberOfKnots()),
        knots);
    EXPECT_FALSE(part.knots.IsPeriodic());
    ASSERT_EQ(part.poles.size(), 2 * part.weights.size());
    for (int i = 0; i <= 50; ++i) {
      const double t = start + i / 50.0 * (end - start);
      const QelMathVector2D gap =
          EvalAt(part.knots, part.poles, part.weights, t) - EvalAt(kClosed, kPoles, kWeights, t);
      EXPECT_LT(gap.Norm(), 1e-12) << t;
    }
  }
}

// The first knot and the length of the turn make 0.09999999999999998.
TEST(QelNurbsPartTest, EndsExactlyWhereTheTurnDoes) {
  const double knots[] = {-0.5, -0.3, -0.2, 0.1};
  for (const int multiplicity : {1, 2}) {
    const std::vector<int> multiplicities(4, multiplicity);
    const QelKnotVector closed(3, true, 4, knots, multiplicities.data());
    const std::vector<double> poles(kPoles.begin(), kPoles.begin() + 2 * 3 * multiplicity);
    const QelNurbsPart part(closed, 2, poles, {}, -0.3, 0.1, 0);
    // A tolerance of 0 can't bridge the rounding gap at the end, yet only the arcs from -0.3 to
    // -0.2 and from there to 0.1 may come out.
    EXPECT_EQ(part.knots.GetNumberOfArcs(), 2);
    for (const double t : {-0.25, 0.0, 0.1})
      EXPECT_LT((EvalAt(part.knots, part.poles, {}, t) - EvalAt(closed, poles, {}, t)).Norm(), 1e-12) << t;
  }
}

TEST(QelNurbsPartTest, KeepsInnerPolesAndThoseWithoutWeight) {
  const double knots[] = {0, 1, 2, 3};
  const int multiplicities[] = {3, 1, 1, 3};
  const std::vector<double> poles{0.1, 0.7, 1.3, 2.9, 3.1}, weights{1, 0.3, 0, 0.7, 1};
  // A start at 0.5 changes just the first two of the five poles. The pole 1.3 has weight 0, so
  // multiplying by the weight and dividing again would lose it.
  const QelNurbsPart part(QelKnotVector(2, false, 4, knots, multiplicities), 1, poles, weights, 0.5, 3, 1e-9);
  EXPECT_EQ(std::vector(part.poles.begin() + 2, part.poles.end()),
            std::vector(poles.begin() + 2, poles.end()));
  EXPECT_EQ(std::vector(part.weights.begin() + 2, part.weights.end()),
            std::vector(weights.begin() + 2, weights.end()));
}

TEST(QelNurbsPartTest, RefusesWhatIsNoPart) {
  // NaN fails every ordered comparison, so a check for start >= end alone would let the last pair
  // through.
  const std::pair<double, double> ranges[] = {{2, 2}, {3, 1}, {-0.1, 2}, {2, 5.1}, {0, std::nan("")}};
  for (const auto& [start, end] : ranges)
    EXPECT_THROW(QelNurbsPart(kClosed, 2, kPoles, kWeights, start, end, 1e-6),
                 QelGeometricObjectsInternalError)
        << start << " to " << end;
}
