/*
 * Joins two curves into one edge and checks the map between their parameters, which comes either
 * from a pair of ranges or from a list of parameter couples. The tests look at the choice of the
 * reference curve, the limits and gap that follow from the map, the error codes for bad couples,
 * and the shrinking of an edge whose second curve is itself a merged curve. Expected values follow
 * from straight curves with simple parameters.
 */
#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTestSupport.h"

namespace {

TEST(QelMergedCurveKvoTest, IsACurve) {
  QelCheckCurves(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        // Bows of three arcs, on two planes that lie together.
        const double knots[] = {0, 1, 3, 4},
                     uv[] = {0,           0,          0.2 * size, 0.3 * size, 0.5 * size,
                             -0.1 * size, 0.8 * size, 0.2 * size, size,       0};
        // With degree 2, the multiplicities 3 + 1 + 1 + 3 give 8 knots and so need 5 poles, the 5
        // pairs in uv.
        const int multiplicities[] = {3, 1, 1, 3};
        const auto createBow = [&] {
          QelKnotVector vector(2, false, 4, knots, multiplicities);
          return factory.CreatePNurbs(vector, 0, uv, nullptr, factory.CreatePlane(plane), QelKeepKnots);
        };
        return factory.CreateMergedCurve(createBow(), {}, createBow(), {});
      },
      {.findsParams = false});
}

class QelMergedCurveTest : public QelEdgeCurveTest {};

TEST_F(QelMergedCurveTest, PrefersALineAsReference) {
  QelCurve* const a = CreateStraight(0, 10);
  QelLine* const line = factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(10, 0, 0));
  // The ranges pair a = 2 with -3 on the line and a = 10 with 5, so the line's parameter is a - 5
  // and a = 4 meets -1.
  const QelMergedCurve* const edge =
      factory->CreateMergedCurve(a, Limits(a, 2, 10), line, Limits(line, -3, 5));
  EXPECT_EQ(edge->GetRefCurve(), line);
  ExpectEquivalent(edge, a, 4, line, -1);
  ExpectLimits(edge, -3, 5);
  // Without a second curve the given range 1 to 2 does not bound the edge, which takes the line's
  // own -5 to 5.
  const QelMergedCurve* const single = factory->CreateMergedCurve(line, Limits(line, 1, 2), nullptr, {});
  ExpectLimits(single, -5, 5);
  EXPECT_EQ(single->Next(line), nullptr);
}

TEST_F(QelMergedCurveTest, JoinsCurvesByCouplesOfParameters) {
  // One straight line of length 1000, by u and by w with u = (w + w * w) / 2.
  const double byU[] = {0, 1000}, byW[] = {0, 500, 500}, zero = 0;
  const QelMathPolynomX u(1, byU), w(2, byW), v(0, &zero);
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelCurve* const first = factory->CreatePCurveEquation(&u, &v, 0, 1, 0, 1, plane);
  QelCurve* const second = factory->CreatePCurveEquation(&w, &v, 0, 1, 0, 1, plane);
  QelMathSetOfPointsND couples(2), single(2), triples(3);
  for (int i = 0; i <= 20; ++i) {
    const double at = i / 20.0, couple[] = {(at + at * at) / 2, at, 0};
    couples.AddPoint(couple);
    triples.AddPoint(couple);
    if (i == 0) single.AddPoint(couple);
  }
  // The couples define the map here: they run from 0 to 1, and so do the edge's limits, despite
  // the ranges 0.2 to 0.3.
  const QelMergedCurve* const edge = factory->CreateMergedCurve(first, Limits(first, 0.2, 0.3), second,
                                                                Limits(second, 0.2, 0.3), couples, 0);
  // Between couples the map is linear, but the second curve has the term 500 * w * w. With steps
  // of 0.05 in w the error peaks halfway at 500 * 0.05 * 0.05 / 4 = 0.3125.
  EXPECT_NEAR(edge->GetMaxGap(), 0.3125, 1e-9);
  // Halfway between the couples (0.32625, 0.45) and (0.375, 0.5).
  ExpectEquivalent(edge, first, 0.350625, second, 0.475);
  ExpectLimits(edge, 0, 1);
  // A curve paired with itself gets its own code, though the single couple would be refused as
  // well. The next two calls fail on too few couples and on couples of three values.
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateMergedCurve(first, {}, first, {}, single, 0); }), 0x2001Au);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateMergedCurve(first, {}, second, {}, single, 0); }), 0x20013u);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateMergedCurve(first, {}, second, {}, triples, 0); }), 0x20008u);
}

TEST_F(QelMergedCurveTest, ShrinksToANestedMergedCurve) {
  QelCurve* const small = CreateStraight(0, 1);
  QelMergedCurve* const nested = factory->CreateMergedCurve(small, {}, CreateStraight(0, 1), {});
  QelCurve* const reference = CreateStraight(0, 81, -0.2 / 90, 1.0 / 90);
  // The ranges give nested = 0.2 + t / 90. The nested curve ends at 1, so t has to stop at 72
  // instead of 81.
  QelMergedCurve* const edge =
      factory->CreateMergedCurve(reference, Limits(reference, 0, 81), nested, Limits(nested, 0.2, 1.1));
  unsigned char ok = 0;
  edge->AdjustToNestedMergedCurve(ok);
  EXPECT_EQ(ok, 1);
  ExpectEnds(edge->GetMaxLimits(), 0, 72);
  ExpectRange(edge, nested, 0.2, 1);
  ExpectLimits(edge, 0, 72);

  QelMergedCurve* const beside =
      factory->CreateMergedCurve(reference, Limits(reference, 0, 81), nested, Limits(nested, 2, 3));
  // The range 2 to 3 misses the nested curve's 0 to 1 altogether, so the edge stays as it is.
  // Since ok still holds 1 from above, the call must write the 0.
  beside->AdjustToNestedMergedCurve(ok);
  EXPECT_EQ(ok, 0);
  ExpectRange(beside, nested, 2, 3);
}

}  // namespace
