/*
 * Tests a surface swept by a straight segment whose two ends follow sampled tracks, and which
 * holds another surface to do its work: a cone, a plane or a general ruled surface. A helper hands
 * a band of samples to the factory; the tests then ask which kind is held and whether points,
 * borders, locks, queries and records fit it. Supports, contacts and the spine come with separate
 * creation data and can be left out. Many numbers rest on two circles of radius 10 and 25, 20
 * apart in height, whose cone is easy to work out.
 */
#include "library/SurfaceKvo.m/Sweep/QelSweepSegmentSurfaceKvo.h"

#include <gtest/gtest.h>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelTestBand.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelSweepSegmentSurfaceCreationData.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTestSupport.h"

namespace {

using Band = QelTestBand;

// The creation data takes pointers to the arrays of the band. Several callers pass a temporary
// band, so these pointers are good for the length of the call and no longer. The data is a copy,
// so what the caller passed stays unchanged.
QelSweepSegmentSurface* Create(QelGeoFactory& factory, const Band& band,
                               QelSweepSegmentSurfaceCreationData data = {}) {
  data.Parameters = &band.params;
  data.Points = &band.points;
  data.Tangents = &band.tangents;
  data.SecondDerivatives = &band.seconds;
  // Offsets that already differ are kept, so a test can bring its own pair.
  if (data.OffsetT1 == data.OffsetT2) data.OffsetT2 = 3;
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateSweepSegmentSurface(&data);
}

const QelSweepSegmentSurfaceKvo& Impl(const QelSweepSegmentSurface* surface) {
  return QelImplOf<const QelSweepSegmentSurfaceKvo>(*surface);
}

TEST(QelSweepSegmentSurfaceKvoTest, IsASurface) {
  Band::CheckSurfaces([](QelGeoFactory& factory, const Band& band) { return Create(factory, band); });
}

class QelSweepSegmentSurfaceTest : public QelClassTest {};

TEST_F(QelSweepSegmentSurfaceTest, HoldsTheSimplestSurface) {
  const QelMathPlane ground, across({5, 0, 0}, QelMathVector(0, 1, 0), QelMathVector(0, 0, 1));
  // With a turn of 2 pi / 3 the sine runs from 0 to pi. Both end segments are then those of a
  // cone, and just the samples between them, up to 0.2 ahead, give the difference away.
  const auto lead = [](double t) { return 0.2 * std::sin(1.5 * t); };  // 0 at both ends
  const Band::Track inner = Band::Arc(ground, 10, 0), outer = Band::Arc(ground, 25, 20);
  // From this line to one that starts at (1, 5, 7) it is (0, 3, 4), at right angles to (4, 0, 0),
  // which makes a rectangle. From a start at (2, 5, 7) it is (1, 3, 4), which does not.
  const Band::Track line = Band::Line({1, 2, 3}, {4, 0, 0});
  const double turn = Qel2PI / 3;
  // A cone is held when both arcs share the axis and the angle and differ in radius and height; an
  // apex may take the place of one. Equal radii, even to 1e-7, a flat ring, a lead or an axis 0.01
  // aside fall back to the ruled surface. The borders count as swapped when the first one is the
  // farther from the apex.
  const struct {
    const char* name;
    Band band;
    int kind;
    bool isSwapped;
  } rows[] = {
      {"cone", {inner, outer, turn}, QelHoldsCone, false},
      {"cone from the other side", {outer, inner, turn}, QelHoldsCone, true},
      {"whole cone from its apex", {Band::Point({0, 0, 3}), outer, Qel2PI}, QelHoldsCone, false},
      {"clockwise from rest",
       {Band::FromRest(inner), Band::FromRest(Band::Arc(ground, 25, -20)), 1.3},
       QelHoldsCone,
       false},
      {"turned on the way", {inner, Band::Arc(ground, 25, 20, lead), turn}, QelHoldsGenericRuled, false},
      {"half a turn apart",
       {inner, Band::Arc(ground, 25, 20, [](double) { return QelPI; }), turn},
       QelHoldsGenericRuled,
       false},
      {"ring", {Band::Arc(across, 10, 0), Band::Arc(across, 25, 0), turn}, QelHoldsGenericRuled, false},
      {"cylinder", {inner, Band::Arc(ground, 10, 20), turn}, QelHoldsGenericRuled, false},
      {"nearly a cylinder", {inner, Band::Arc(ground, 10 + 1e-7, 20), turn}, QelHoldsGenericRuled, false},
      {"beside the axis",
       {inner, Band::Arc(QelMathPlane({0.01, 0, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)), 25, 100),
        turn},
       QelHoldsGenericRuled,
       false},
      {"rectangle", {line, Band::Line({1, 5, 7}, {4, 0, 0}), 2}, QelHoldsPlane, false},
      {"parallelogram", {line, Band::Line({2, 5, 7}, {4, 0, 0}), 2}, QelHoldsGenericRuled, false},
      {"triangle", {line, Band::Point({1, 5, 7}), 2}, QelHoldsGenericRuled, false},
      {"twisted", {line, Band::Line({1, 5, 7}, {4, 1, 0}), 2}, QelHoldsGenericRuled, false},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(row.name);
    const QelSweepSegmentSurface* const surface = Create(*factory, row.band);
    EXPECT_EQ(Impl(surface).GetHeldKind(), row.kind);
    EXPECT_EQ(Impl(surface).AreBordersSwapped(), row.isSwapped);
    // Each sampled segment lies on it.
    for (int i = 0; i < row.band.points.GetNumberOfPoints(); ++i) {
      // A sample has six numbers, three for each end of the segment, so end is the offset 0 or 3.
      const double* const x = row.band.points.GetPoint(i);
      for (const int end : {0, 3}) {
        const QelMathPoint point(x[end], x[end + 1], x[end + 2]);
        // Index 1 of the extremities is the low v and index 3 the high v, which belong to the
        // first and the second end.
        QelSurParam param = surface->CreateParam(row.band.params.GetPoint(i)[0],
                                                 surface->GetLimits().GetExtremities()[end == 0 ? 1 : 3]);
        // A ruled surface keeps the parameters of the samples. A cone or a plane has its own, so
        // they are looked up from the point; the distance below judges the result.
        if (row.kind != QelHoldsGenericRuled) (void)surface->GetParam(point, param, surface->GetLimits());
        EXPECT_LE(surface->EvalPoint(param).DistanceTo(point), 1e-9) << "sample " << i;
      }
    }
  }
}

TEST_F(QelSweepSegmentSurfaceTest, KnowsTheMeasuresOfItsCone) {
  const QelMathPlane ground;
  const QelSweepSegmentSurface* const surface =
      Create(*factory, {Band::Arc(ground, 10, 0), Band::Arc(ground, 25, 20), Qel2PI / 3});
  // The radius grows by 15 over a height of 20, so a rule is 25 long and the angle is measured
  // from the ground. From the apex the rules reach 10 * 25 / 15 = 50/3 and 25 * 25 / 15 = 125/3,
  // and the apex lies 10 * 20 / 15 = 40/3 below the ground.
  const auto* const cone = static_cast<const QelCone*>(surface->GetGeometricRep());
  EXPECT_NEAR(cone->GetConeAngle(), std::atan2(20, 15), 1e-12);
  EXPECT_NEAR(cone->GetStartRuleLength(), 50.0 / 3, 1e-12);
  EXPECT_NEAR(cone->GetEndRuleLength(), 125.0 / 3, 1e-12);
  EXPECT_LE(cone->GetApex().DistanceTo({0, 0, -40.0 / 3}), 1e-12);
}

// A stretched cone is none, but straight lines stay straight.
TEST_F(QelSweepSegmentSurfaceTest, CanBeStretchedInPlaceWhenItHoldsARuledSurface) {
  const Band::Track inner = Band::Arc(QelMathPlane(), 10, 0);
  const QelMathTransformation stretch(QelMath3x3Matrix({2, 0, 0}, {0, 1, 0}, {0, 0.5, 1}), {1, 2, 3});
  // Radius 10 gives a cylinder, held as a ruled surface, which takes the stretch. Radius 25 gives
  // a cone, which refuses it and must then be left where it was.
  for (const double radius : {10, 25}) {
    QelSweepSegmentSurface* const surface =
        Create(*factory, {inner, Band::Arc(QelMathPlane(), radius, 20), 2});
    const auto [u0, v0, u1, v1] = surface->GetLimits().GetExtremities();
    const QelMathPoint before = surface->EvalPoint(surface->CreateParam(u0, v1));
    const bool isRuled = Impl(surface).GetHeldKind() == QelHoldsGenericRuled;
    EXPECT_EQ(ErrorCodeOf([&] { surface->ApplyTransformation(stretch); }), isRuled ? 0 : 0x20008u);
    ExpectPoint(surface, u0, v1, isRuled ? stretch * before : before);
  }
}

// Borders are told by their ends.
class QelSweepSegmentBordersTest : public QelSweepSegmentSurfaceTest {
 protected:
  // A bound left null does not cut the border or section that it stands for.
  struct Bounds {
    const QelCrvParam *borderStart = nullptr, *borderEnd = nullptr, *startAt = nullptr, *endAt = nullptr;
  };
  // The order is the first border, the second border, the start section and the end section, each
  // with its two ends in the direction of the curve.
  static void ExpectBorders(const QelSweepSegmentSurface& surface, const Bounds& bounds,
                            const std::vector<std::array<QelMathPoint, 2>>& expected) {
    QelGeometry* made[4];
    surface.CreateBorders(surface.GetContainer(), 15, &made[0], &made[1], &made[2], &made[3],
                          bounds.borderStart, bounds.borderEnd, bounds.startAt, bounds.endAt, 0);
    for (std::size_t k = 0; k < 4; ++k) {
      SCOPED_TRACE(testing::Message() << "border " << k);
      // A border that shrinks to the apex is made as a point, not as a curve, so this is asked
      // first. Its two expected ends are equal.
      if (const auto* const point = QelCast<const QelPointOnSurface>(made[k])) {
        for (const QelMathPoint& end : expected[k]) EXPECT_LE(point->GetMathPoint().DistanceTo(end), 1e-9);
        continue;
      }
      const auto* const line = QelCast<const QelPLine>(made[k]);
      ASSERT_NE(line, nullptr);
      EXPECT_LE(line->EvalPoint(line->GetStartLimit()).DistanceTo(expected[k][0]), 1e-9);
      EXPECT_LE(line->EvalPoint(line->GetEndLimit()).DistanceTo(expected[k][1]), 1e-9);
    }
  }
};

TEST_F(QelSweepSegmentBordersTest, OfACone) {
  const QelMathPlane ground;
  const Band::Track inner = Band::Arc(ground, 10, 0), outer = Band::Arc(ground, 25, 20);
  const QelMathPoint a0(10, 0, 0), a1(0, 10, 0), b0(25, 0, 20), b1(0, 25, 20), apex(0, 0, 20);
  // This surface has no contact on which a bound could be found, and the full borders are expected
  // in spite of it.
  const QelCrvParam bound(0.1, nullptr);
  ExpectBorders(*Create(*factory, {inner, outer, QelPIBY2}), {.startAt = &bound},
                {{a0, a1}, {b0, b1}, {a0, b0}, {a1, b1}});
  // The cone is held the other way round here, but borders keep the order in which the tracks were
  // given.
  ExpectBorders(*Create(*factory, {outer, inner, QelPIBY2}), {}, {{b0, b1}, {a0, a1}, {b0, a0}, {b1, a1}});
  ExpectBorders(*Create(*factory, {inner, Band::Point(apex), QelPIBY2}), {},
                {{a0, a1}, {apex, apex}, {a0, apex}, {a1, apex}});
}

// Bounds are parameters on a contact. Those on the seam belong to the end that they are given for.
TEST_F(QelSweepSegmentBordersTest, AreFoundOnTheContact) {
  const QelMathPlane ground;
  QelSweepSegmentSurfaceCreationData data;
  data.Support = data.Guide = factory->CreatePlane(ground);
  QelCircle* const circle = factory->CreateCircle(10, ground);
  data.ContactOnSupport = data.ContactOnGuide = circle;
  const QelSweepSegmentSurface* const surface =
      Create(*factory, {Band::Arc(ground, 10, 0), Band::Arc(ground, 25, 20), Qel2PI}, data);
  const QelMathPoint a0(10, 0, 0), a1(0, 10, 0), b0(25, 0, 20), b1(0, 25, 20);
  // The circle is closed, so its first and its last parameter are the same point, a0. The bounds
  // are given crosswise, the last for the start and the first for the end, and still have to yield
  // the whole turn, not an empty one.
  const auto [start, end] = circle->GetLimits().GetExtremities();
  const QelCrvParam seam = circle->CreateParam(start), last = circle->CreateParam(end);
  const QelCrvParam quarter = circle->CreateParam(start + (end - start) / 4);
  ExpectBorders(*surface, {.startAt = &last, .endAt = &seam}, {{a0, a0}, {b0, b0}, {a0, b0}, {a0, b0}});
  QelGeometry* sections[2];
  surface->CreateBorders(factory.get(), QelBorderStartSection | QelBorderEndSection, nullptr, nullptr,
                         &sections[0], &sections[1], nullptr, nullptr, &last, &seam, 0);
  // Both sections run from a0 to b0 in space, so points can't tell them apart. Their u on the
  // surface can: it must be the low end for the start and the high end for the end.
  const auto getU = [](QelGeometry* section) {
    const auto* const line = static_cast<const QelPLine*>(section);
    return line->EvalPointUV(line->GetStartLimit()).GetParamU();
  };
  EXPECT_EQ(getU(sections[0]), surface->GetMaxLimits().GetRangeU().GetLow());
  EXPECT_EQ(getU(sections[1]), surface->GetMaxLimits().GetRangeU().GetHigh());
  // A quarter of the circle ends at (0, 10, 0), so both borders and the end section stop there.
  ExpectBorders(*surface, {.borderEnd = &quarter}, {{a0, a1}, {b0, b1}, {a0, b0}, {a1, b1}});
}

TEST_F(QelSweepSegmentSurfaceTest, GivesBackItsLocks) {
  const QelMathPlane ground;
  QelSweepSegmentSurface* const surface =
      Create(*factory, {Band::Arc(ground, 10, 0), Band::Arc(ground, 25, 20), 1});
  auto* const cone = const_cast<QelSurface*>(surface->GetGeometricRep());
  // A curve on the cone keeps it in use, as the cone is asked for its lock after the surface is
  // gone.
  factory->CreatePLine(cone->CreateParam(0, 20), cone->CreateParam(0.5, 30), cone);
  // Two locks, so that removal has to give back as many as were taken and not just one.
  surface->Lock();
  surface->Lock();
  EXPECT_TRUE(cone->GetImplKvo()->IsLocked());
  factory->Remove(surface, 0);
  EXPECT_FALSE(cone->GetImplKvo()->IsLocked());
}

// What is in use of it is in use of the held surface, and a contact in full.
TEST_F(QelSweepSegmentSurfaceTest, PassesQueriesOn) {
  const Band band(Band::Line({0, 0, 0}, {4, 0, 0}), Band::Line({0, 5, 0}, {4, 0, 0}), 1);
  QelSweepSegmentSurfaceCreationData data;
  const QelTestReports reports;
  for (const bool hasSupports : {false, true}) {
    if (hasSupports) {
      data.Support = data.Guide = factory->CreatePlane(QelMathPlane());
      data.ContactOnSupport = factory->CreateCircle(10, QelMathPlane());
    }
    QelSweepSegmentSurface* const surface = Create(*factory, band, data);
    QelKvoQueryManager manager;
    // The limits are low u, low v, high u, high v, and must arrive at the held plane unchanged.
    surface->PropagateQuery(nullptr, {1, 2, 3, 4, nullptr}, manager);
    QelSurLimits inUse;
    ASSERT_TRUE(manager.GetRecordedSurfaceLimits(surface->GetGeometricRep(), inUse));
    EXPECT_EQ(inUse.GetExtremities(), (std::array<double, 4>{1, 2, 3, 4}));
    QelCrvLimits onContact;
    EXPECT_EQ(manager.GetRecordedCurveLimits(static_cast<QelCurve*>(data.ContactOnSupport), onContact),
              hasSupports);
  }
  EXPECT_EQ(reports.GetCount(), 0);
}

// With and without what it was made from. The spine is left out of older files.
TEST_F(QelSweepSegmentSurfaceTest, Record) {
  const Band band(Band::Line({0, 0, 0}, {4, 0, 0}), Band::Line({0, 5, 0}, {4, 0, 0}), 1);
  QelSweepSegmentSurfaceCreationData data;
  QelTestRecord alone(*Create(*factory, band));
  EXPECT_EQ(alone.links.Size(), 1);
  // The first byte tells the kind of surface held, which is what the end of this test relies on.
  EXPECT_EQ(alone.bytes, (std::vector<unsigned char>{2, 0, 0, 0}));
  data.Support = data.Guide = factory->CreatePlane(QelMathPlane());
  data.Spine = factory->CreateLine({0, 0, 0}, QelMathPoint(1, 0, 0));
  QelSweepSegmentSurface* const surface = Create(*factory, band, data);
  const auto countLinks = [&](int version) { return QelTestRecord(*surface, version).links.Size(); };
  // Version 1704 has one link more than 1703, the spine.
  EXPECT_EQ(countLinks(1704), 6);
  EXPECT_EQ(countLinks(1703), 5);
  unsigned char exact;
  EXPECT_EQ(surface->GetImplKvo()->_IsStreamable(1011, exact), 0);
  EXPECT_EQ(surface->GetImplKvo()->_IsStreamable(1012, exact), 1);
  QelTestRecord record(*surface);
  // The record still links to a plane, so naming a cone is a contradiction that reading has to
  // refuse.
  record.bytes[0] = QelHoldsCone;
  EXPECT_NE(ErrorCodeOf([&] { record.Read(*Create(*factory, band)); }), 0u);
}

TEST_F(QelSweepSegmentSurfaceTest, NumbersItsSides) {
  const Band band(Band::Line({0, 0, 0}, {4, 0, 0}), Band::Line({0, 5, 0}, {4, 0, 0}), 1);
  QelSweepSegmentSurfaceCreationData data;
  data.Support = factory->CreatePlane(QelMathPlane());
  data.Guide = factory->CreateLine({0, 5, 0}, QelMathPoint(1, 5, 0));
  const QelSweepSegmentSurface* const surface = Create(*factory, band, data);
  QelGeometry* found = nullptr;
  // 7 is a marker, to show that the call sets the orientation.
  int orientation = 7;
  surface->GetSurface(1, found, orientation);
  EXPECT_EQ(found, data.Guide);
  EXPECT_EQ(orientation, 0);
  EXPECT_EQ(ErrorCodeOf([&] { surface->GetContact(2, found); }), 0x20008u);
}

}  // namespace
