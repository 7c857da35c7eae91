/*
 * Builds edges from any number of curves that run along each other, each with a range and an
 * orientation, and checks the limits, the reference curve and the map from one parameter to
 * another. Straight curves with linear parameters make the expected numbers easy to derive. The
 * later tests turn to circles and cylinders of radius 10, where a parameter is a length and 20 *
 * pi is a full turn, so one point can have several parameters. There the edge must pick the turn
 * that fits its own range.
 */
#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"

namespace {

TEST(QelSimCurveKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    QelCurve* const circle = factory.CreateCircle(size / 2, plane, 0.3, 4);
    QelCurve* const onPlane =
        factory.CreatePCircle(size / 2, QelSurParam(0, 0, nullptr), 0.3, 4, factory.CreatePlane(plane));
    // The limits are passed by address, so they are kept in a named array that outlives the call.
    QelCrvLimits limits[] = {circle->GetLimits(), onPlane->GetLimits()};
    return factory.CreateSimCurve({circle, onPlane}, {&limits[0], &limits[1]}, {1, 1}, 0);
  });
}

class QelSimCurveTest : public QelEdgeCurveTest {
 protected:
  // Gives each curve's current limits as its range. Curves and orientations are matched by
  // position, so both lists need the same length.
  QelSimCurve* Create(std::initializer_list<QelCurve*> curves, std::initializer_list<int> orientations,
                      double gap = 0) {
    QelListPtrQelCurve list;
    std::vector<QelCrvLimits> ranges;
    for (QelCurve* const curve : curves) {
      list.Append(curve);
      ranges.push_back(curve->GetLimits());
    }
    QelListPtrQelCrvLimits limits;
    // Addresses are taken once ranges is complete, because a push_back could move its elements and
    // leave earlier pointers dangling.
    for (QelCrvLimits& range : ranges) limits.Append(&range);
    QelRawCollint signs;
    for (const int orientation : orientations) signs.Append(orientation);
    return factory->CreateSimCurve(list, limits, signs, gap);
  }
};

TEST_F(QelSimCurveTest, CoversWhatBothCurvesReach) {
  // c = 34 - 0.2 * r
  QelCurve* const r = CreateStraight(30, 90, 0, 100, 0, 1, 0);
  // The slope is -5, so r = 170 - 5 * c: the limits 16 and 28 meet r = 90 and r = 30, and the
  // orientation is -1.
  QelCurve* const c = CreateStraight(16, 28, 10, 29, 170, -5, 0);
  const QelSimCurve* const edge = Create({r, c}, {1, -1});
  EXPECT_EQ(edge->GetRefCurve(), r);
  EXPECT_EQ(edge->GetRelativeOrientation(c), -1);
  ExpectEquivalent(edge, r, 50, c, 24);
  // On c the end 29 is r = 25, which cuts the low side. Its other end 10 would be r = 120, so r's
  // own end 100 holds there and gives c = 14.
  ExpectEnds(edge->GetMaxLimits(), 25, 100);
  ExpectRange(edge, c, 14, 29);
  ExpectLimits(edge, 30, 90);
  EXPECT_LT(edge->GetMaxGap(), 1e-9);
}

TEST_F(QelSimCurveTest, TakesALineAsReference) {
  QelCurve *const a = CreateStraight(0, 10, 10, -1), *const b = CreateStraight(0, 10);
  QelLine* const line = factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(10, 0, 0));
  // The line comes last yet becomes the reference, and the other curves follow it in the order
  // given. The orientation of a is still -1 relative to it.
  const QelSimCurve* const edge = Create({a, b, line}, {-1, 1, 1});
  EXPECT_EQ(edge->GetRefCurve(), line);
  EXPECT_EQ(edge->Next(line), a);
  EXPECT_EQ(edge->GetRelativeOrientation(a), -1);
  // With a running backwards from x = 10, both parameters lie at x = 7.
  ExpectEquivalent(edge, a, 3, b, 7);
  EXPECT_EQ(ErrorCodeOf([&] { Create({}, {}); }), 0x20005u);
  const QelSimCurve* const single = Create({line}, {1});
  EXPECT_EQ(single->Next(line), nullptr);
  ExpectLimits(single, -5, 5);  // not those of the whole line
}

TEST_F(QelSimCurveTest, GrowsCurveByCurve) {
  QelCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10, 0, 1, 0.5);
  QelSimCurve* const edge = Create({a, b}, {1, 1});
  // b runs beside a at a distance of 0.5, and the edge measures this although a gap of 0 was
  // passed.
  EXPECT_NEAR(edge->GetMaxGap(), 0.5, 1e-12);
  edge->SetLimits(Limits(edge, 2, 4));
  QelCurve* const c = CreateStraight(0, 20, 10, -0.5);
  // On c x is 10 - 0.5 * t, so x = 3 is t = 14. The small gap given here must not lower the 0.5
  // already found, nor may the new curve widen the limits 2 to 4.
  edge->Append(c, 0.001, -1);
  ExpectEquivalent(edge, a, 3, c, 14);
  EXPECT_GE(edge->GetMaxGap(), 0.5);
  ExpectLimits(edge, 2, 4);
}

TEST_F(QelSimCurveTest, GrowsInTheSameWayAfterLoading) {
  QelCurve* const a = CreateStraight(0, 10);
  // Tags are noted because the pointers belong to this container, while the edge is grown in a
  // duplicate, where the same objects are found by tag.
  const unsigned added = CreateStraight(0, 20, 10, -0.5)->GetTag(),
                 tag = Create({a, CreateStraight(0, 10)}, {1, 1})->GetTag();
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  auto* const edge = QelCast<QelSimCurve>(loaded->FindObjectFromTag(tag));
  auto* const c = QelCast<QelCurve>(loaded->FindObjectFromTag(added));
  edge->SetLimits(Limits(edge, 2, 4));
  edge->Append(c, 0, -1);
  ExpectEquivalent(edge, edge->GetRefCurve(), 3, c, 14);
}

// An arc beside a whole circle, whose seam it passes.
TEST_F(QelSimCurveTest, RunsOverTheSeamOfACircle) {
  QelCircle* const circle = factory->CreateCircle(10, QelMathPlane());
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  // Angles from pi to 3 * pi give parameters from 10 * pi to 30 * pi, so the arc crosses the
  // circle's seam at 20 * pi without a jump.
  QelPCurve* const whole = factory->CreatePCircle(10, {0, 0, nullptr}, QelPI, 3 * QelPI, plane);
  QelCurve* const arc = factory->CreateTrimmedPCurve(plane, whole, Limits(whole, 15 * QelPI, 25 * QelPI));
  QelCrvLimits onCircle = Limits(circle, 15 * QelPI, 25 * QelPI), onArc = arc->GetLimits();
  QelSimCurve* const edge = factory->CreateSimCurve({circle, arc}, {&onCircle, &onArc}, {1, 1}, 0);
  ASSERT_EQ(edge->GetRefCurve(), circle);
  ExpectEnds(edge->GetMaxLimits(), 15 * QelPI, 25 * QelPI);
  // The circle's pi is one turn below 21 * pi, and the map has to add that turn because the edge
  // runs from 15 * pi to 25 * pi.
  ExpectEquivalent(edge, circle, QelPI, arc, 21 * QelPI);
  const QelCurve* const curves[] = {circle, arc};
  const QelCrvParam params[] = {circle->CreateParam(QelPI), arc->CreateParam(21 * QelPI)};
  QelCrvParam found;
  // Both parameters name one point, and it is reported within the edge's range as 21 * pi, not as
  // pi.
  EXPECT_EQ(edge->Compare(2, curves, params, found), 0);
  EXPECT_NEAR(found.GetParam(), 21 * QelPI, 1e-12);

  // The end, rounded up, stays there.
  const QelCrvParam behindEnd = arc->CreateParam(std::nextafter(25 * QelPI, 100));
  // Taken as a position on the circle this is also 5 * pi, a turn lower, which a plain reduction
  // by turns could yield.
  edge->Compare(1, &curves[1], &behindEnd, found);
  EXPECT_NEAR(found.GetParam(), 25 * QelPI, 1e-12);

  // From within, to a curve beside the edge.
  QelCurve* const beside = factory->CreateTrimmedPCurve(plane, whole, Limits(whole, 15 * QelPI, 25 * QelPI));
  const QelMergedCurve* const merged =
      factory->CreateMergedCurve(edge, edge->GetLimits(), beside, beside->GetLimits());
  ExpectEquivalent(merged, circle, QelPI, beside, 21 * QelPI);
  // The map leads from a curve inside the nested edge to one outside it, so it has to pass through
  // the edge's own map. The caller owns the returned map.
  const std::unique_ptr<QelMapX> map(merged->GetMapX(circle, beside));
  map->GetEquivalentParam(circle, params[0], found);
  EXPECT_NEAR(found.GetParam(), 21 * QelPI, 1e-12);

  edge->SetLimits(Limits(edge, 16 * QelPI, 24 * QelPI));
  // The arc now starts at 17 * pi, behind the edge's start at 16 * pi. Updating the map must not
  // pull the edge's limits along.
  arc->SetLimits(Limits(arc, 17 * QelPI, 25 * QelPI));
  edge->UpdateMapX();
  ExpectLimits(edge, 16 * QelPI, 24 * QelPI);
}

TEST_F(QelSimCurveTest, CoversItsLimitsThatLieATurnBesideACurve) {
  QelCircle* const circle = factory->CreateCircle(10, QelMathPlane());
  const double identity[] = {0, 1}, zero = 0;
  const QelMathPolynomX u(1, identity), v(0, &zero);
  QelCurve* const half = factory->CreatePCurveEquation(
      &u, &v, 0, 10 * QelPI, 0, 10 * QelPI, factory->CreateCylinder(QelMathAxis(), 10, 0, 5, 0, 2 * QelPI));
  // The curve on the cylinder is defined from 0 to 10 * pi, but its range is given one turn
  // higher.
  QelCrvLimits onCircle = Limits(circle, 0, 5 * QelPI), onHalf = Limits(half, 20 * QelPI, 25 * QelPI);
  const QelSimCurve* const edge = factory->CreateSimCurve({circle, half}, {&onCircle, &onHalf}, {1, 1}, 0);
  // Moved back by a turn, that range matches the circle's 0 to 5 * pi, and the edge can extend to
  // where the half turn ends.
  ExpectEnds(edge->GetMaxLimits(), 0, 10 * QelPI);
}

// Where steps along it lead beyond its end by rounding, its curves end too.
TEST_F(QelSimCurveTest, EndsAroundAWholeHoleWhereItsCurvesEnd) {
  QelSurface* const wall = factory->CreateCylinder(QelMathAxis(), 10, 0, 5, 0, 2 * QelPI);
  QelCurve* const border =
      factory->CreatePCircle(10, {0, 0, nullptr}, 0, 2 * QelPI, factory->CreatePlane(QelMathPlane()));
  QelCurve* const rim = factory->CreatePLine({0, 0, nullptr}, {20 * QelPI, 0, nullptr}, wall);
  const QelSimCurve* const edge = Create({border, rim}, {1, 1});
  // The smallest step past the end. Start and end are the same point of the border, so the step
  // could be taken for the start, but both curves must answer 20 * pi and not 0.
  const double behindEnd = std::nextafter(edge->GetLimits().GetHigh().GetParam(), 100);
  for (const QelCurve* const curve : {border, rim})
    ExpectEquivalent(edge, edge, behindEnd, curve, 20 * QelPI);
}

}  // namespace
