/*
 * Tests surfaces that a profile curve sweeps along a straight direction, with u running on the
 * profile and v along the direction. Create in the fixture makes the usual oblique example; other
 * tests build a profile that brings out one difficulty, such as a fold, a point without speed or a
 * piece along the direction. They follow the surface through changes of its profile, scaling,
 * copies between models, offsets, boxes and records. Expected values are mostly worked out by hand
 * from the profile's point plus v times the unit direction.
 */
#include "platform/interfaces/QelTabulatedCylinder.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestProfiles.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Abilities that are not named here keep their defaults, so motions are not switched off as they
// are for the sweep surface.
constexpr QelSurfaceAbilities kAbilities = {.findsParams = false};

TEST(QelTabulatedCylinderKvoTest, IsASurface) {
  // The sweep reaches to both sides of the profile, so v = 0 lies inside the surface and not on
  // its border.
  const auto sweep = [](QelGeoFactory& factory, QelCurve* profile, const QelMathVector& along, double size) {
    return factory.CreateTabulatedCylinder(profile, QelMathDirection(along), -0.3 * size, 0.5 * size);
  };
  const auto normalOf = [](const QelMathPlane& plane) { return plane.GetNormal(); };
  // The ellipse starts at 0.3, so the second end closes it after one full turn, with the seam away
  // from the axes of the ellipse.
  for (const double endAngle : {4.0, 0.3 + Qel2PI}) {
    SCOPED_TRACE(endAngle == 4 ? "part of an ellipse" : "closed");
    QelCheckSurfaces(
        [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          return sweep(factory, factory.CreateEllipse(0.5 * size, 0.3 * size, plane, 0.3, endAngle),
                       normalOf(plane), size);
        },
        kAbilities);
  }
  {
    SCOPED_TRACE("arcs, oblique");
    QelCheckSurfaces(
        [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          // The difference of the two points is the plane's first direction. A fifth of it added
          // to the normal tilts the sweep, so that u and v are not perpendicular.
          return sweep(factory, QelCreateTestNurbs(factory, plane, 0.1 * size),
                       normalOf(plane) + 0.2 * (plane.EvalPoint(1, 0) - plane.EvalPoint(0, 0)), size);
        },
        kAbilities);
  }
  {
    SCOPED_TRACE("flat");
    QelCheckSurfaces(
        [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          // The arc lies in the plane and is swept within it. Its tangent would be parallel to the
          // second direction at the angles 0 and pi; from 0.8 to 2.2 it stays clear of both, so
          // the surface has width everywhere.
          QelCurve* const arc = factory.CreatePCircle(0.4 * size, QelSurParam(0, 0, nullptr), 0.8, 2.2,
                                                      factory.CreatePlane(plane));
          return sweep(factory, arc, plane.EvalPoint(0, 1) - plane.EvalPoint(0, 0), size);
        },
        kAbilities);
  }
}

class QelTabulatedCylinderTest : public QelClassTest {
 protected:
  // From 2.5 to 7 on the cubic, and from -5 to 12 along the direction.
  QelTabulatedCylinder* Create() {
    QelCurve* const profile = QelCreateTestNurbs(*factory);
    return Create(profile, QelCrvLimits(2.5, 7, profile->GetParamReference()));
  }
  // The direction has length 3 before it is normalized, so a step of 3 in v moves a point by (2,
  // -1, 2).
  QelTabulatedCylinder* Create(QelCurve* profile, const QelCrvLimits& limits) {
    return factory->CreateTabulatedCylinder(profile, limits, QelMathDirection(2, -1, 2), -5, 12);
  }
};

TEST_F(QelTabulatedCylinderTest, SweepsPartOfAProfile) {
  QelTabulatedCylinder* const surface = Create();
  // A v of 6 adds (4, -2, 4) to the profile's point at 3.5, which is (4.357142857, 1.561428571,
  // 1.625).
  ExpectPoint(surface, 3.5, 6, {8.357142857, -0.438571429, 5.625}, 1e-8);
  ExpectLimits(surface, 2.5, -5, 7, 12);
  const QelMathBox box = surface->GetBoundingBox();
  EXPECT_LE(box.GetLow().DistanceTo({-0.134920635, -3.527667984, -2.236111111}), 1e-4);
  EXPECT_LE(box.GetHigh().DistanceTo({15.482142857, 3.845238095, 10}), 1e-4);
  // GetCurve returns the whole profile and writes the part in use to its argument.
  QelCrvLimits part;
  EXPECT_EQ(surface->GetCurve(part), surface->GetProfileCurve());
  ExpectEnds(part, 2.5, 7);
  surface->GetCurveLimits(part);
  // The limits carry arc numbers of the profile as well as plain parameters, and these have to be
  // right for the part and not for the whole curve.
  EXPECT_EQ(part.GetLow().GetArcNumber(), 2);
  EXPECT_EQ(part.GetHigh().GetArcNumber(), 3);
}

TEST_F(QelTabulatedCylinderTest, KeepsLengthsWhenItIsScaled) {
  QelTabulatedCylinder* const surface = Create();
  // Scaling doubles the lengths that GetStart and GetEnd tell, but leaves the parameters alone: v
  // = 6 still names the same place, now 12 from the profile. From here on a length is twice its
  // parameter.
  surface->ApplyTransformation(QelMathTransformation(QelMathO, 2));
  EXPECT_NEAR(surface->GetStart(), -10, 1e-12);
  EXPECT_NEAR(surface->GetEnd(), 24, 1e-12);
  ExpectPoint(surface, 3.5, 6, {16.714285714, -0.877142857, 11.25}, 1e-8);
  // Along the tangent at 3.5 the surface would fold.
  const QelMathPoint before = surface->EvalPoint(surface->GetStartLimit());
  EXPECT_EQ(ErrorCodeOf([&] {
              surface->SetDirection(QelMathDirection(1.114285714285714, -0.737142857142857, 0.45));
            }),
            0x20014u);
  // A refused direction must leave the surface exactly as it was, hence the comparison with 0.
  EXPECT_EQ(surface->EvalPoint(surface->GetStartLimit()).DistanceTo(before), 0);
  surface->SetDirection(QelMathDirection(0, 0, 1));
  EXPECT_NEAR(surface->GetStart(), -10, 1e-12);
  // Given as a length: 10 / 2 = 5 is the new upper limit in v.
  surface->SetEnd(10);
  ExpectLimits(surface, 2.5, -5, 7, 5);
  // Beyond the end, until that follows.
  surface->SetStart(20);
  ExpectLimits(surface, 2.5, 5, 7, 10);
  surface->SetEnd(30);
  ExpectLimits(surface, 2.5, 10, 7, 15);
}

TEST_F(QelTabulatedCylinderTest, StaysUnboundedWhenItsParametersGrow) {
  QelTabulatedCylinder* const surface = Create();
  // The surface still has its first scale here, so the greatest parameter can be given as a length
  // as it is.
  const double infinite = surface->GetMaxLimits().GetRangeV().GetHigh();
  surface->SetEnd(infinite);
  for (const double ratio : {0.5, 3.0}) {
    QelTransfoManager manager(QelMathTransformation(QelMathO, ratio), factory.get(), QelMovedCopies);
    // With this setting the copy's parameters are scaled too, unlike in ApplyTransformation above.
    // The start goes from -5 to -2.5 or -15, but an end at the greatest parameter has to stay
    // there instead of following the ratio.
    manager.SetIsoSimilitudeFixed(true);
    const auto limits = static_cast<const QelSurface*>(manager.ReadImage(surface))->GetLimits();
    EXPECT_NEAR(limits.GetRangeV().GetLow(), -5 * ratio, 1e-12);
    EXPECT_NEAR(limits.GetRangeV().GetHigh(), infinite, 1e-6);
  }
}

// On the way the profile is small already, and the surface still as long as before.
TEST_F(QelTabulatedCylinderTest, StaysClosedWhenItShrinksInAModelOfAnotherScale) {
  // Without repeated knots and with the second argument true the curve is periodic: three control
  // points serve the three arcs from 1 to 5.
  const double knots[] = {1, 2, 4, 5};
  const int multiplicities[] = {1, 1, 1, 1};
  QelMathSetOfPoints corners(3);
  corners.SetPoint({8, 0, 0}, 0);
  corners.SetPoint({0, 9, 0}, 1);
  corners.SetPoint({-7, 0, 0}, 2);
  const QelSurface* const tube = factory->CreateTabulatedCylinder(
      factory->CreateNurbsCurve(QelKnotVector(2, true, 4, knots, multiplicities), 0, corners, nullptr,
                                QelKeepKnots, 0),
      QelMathDirection(0, 0, 1), 0, 6);
  const QelFactoryOwner large(QelCreateKvoContainer(QelScaleLarge, 1.0));
  QelTransfoManager manager(QelMathTransformation(QelMathO, 0.5), large.get(), QelMovedCopies);
  manager.SetIsoSimilitudeFixed(true);
  // Both ranges are halved: 1 to 5 becomes 0.5 to 2.5, which is still one whole period, and 0 to 6
  // becomes 0 to 3.
  ExpectLimits(static_cast<const QelSurface*>(manager.ReadImage(tube)), 0.5, 0, 2.5, 3);
}

TEST_F(QelTabulatedCylinderTest, RefusesWhatIsNoSurface) {
  QelCurve* const profile = QelCreateTestNurbs(*factory);
  // Taken after the profile is made, so that it shows whether a refused surface leaves anything
  // behind in the model.
  const unsigned count = GetCount();
  const QelMathDirection up(0, 0, 1);
  const auto create = [&](double startU, double endU, double start, double end) {
    return ErrorCodeOf([&] {
      factory->CreateTabulatedCylinder(profile, QelCrvLimits(startU, endU, profile->GetParamReference()), up,
                                       start, end);
    });
  };
  EXPECT_EQ(create(-1, 5, 0, 1), 0x20009u);  // beyond the profile
  EXPECT_EQ(create(5, 10, 0, 1), 0x20009u);
  // Start and end are the same, so the sweep has no length.
  EXPECT_NE(create(0, 9, 1, 1), 0u);
  EXPECT_EQ(GetCount(), count);

  // The offset of a circle by its radius is a line.
  const QelSurface* const tube = factory->CreateTabulatedCylinder(
      factory->CreateCircle(7.3, QelMathPlane(kFar, kU, kV), 0, 4), QelMathDirection(kU ^ kV), 0, 5);
  const unsigned countWithTube = GetCount();
  QelMathTransformation2D* map = nullptr;
  // The negative distance goes inwards, and 7.3 - 7.3 leaves a radius of 0. The failure must not
  // leave a profile or a surface in the model either, which the count below shows.
  EXPECT_NE(ErrorCodeOf([&] { tube->CreateOffset(factory.get(), -7.3, tube->GetLimits(), map); }), 0u);
  EXPECT_EQ(GetCount(), countWithTube);
}

TEST_F(QelTabulatedCylinderTest, FollowsItsProfile) {
  QelTabulatedCylinder* const surface = Create();
  QelCurve* const profile = surface->GetProfileCurve();
  // Asking for the box before the profile changes matters: a box that was kept from this call
  // would show up below.
  const QelMathBox before = surface->GetBoundingBox();
  // Another part of the same curve in use makes no difference.
  profile->SetLimits(QelCrvLimits(3, 4, profile->GetParamReference()));
  ExpectLimits(surface, 2.5, -5, 7, 12);
  // This goes past the surface, which still has to answer with a box that reaches the new place.
  static_cast<QelNurbsCurve*>(profile)->SetControlPoint(5, QelMathPoint(7, 0, 20));
  EXPECT_GT(surface->GetBoundingBox().GetHigh().GetZ(), before.GetHigh().GetZ() + 5);

  QelCurve* const circle = factory->CreateCircle(10, QelMathPlane(), 0, QelPIBY2);
  // The surface takes over the full range of the new curve and keeps its own range along the
  // direction. The circle's parameter is a length, so a quarter turn ends at 10 * pi / 2 = 5 pi.
  surface->SetCurve(circle);
  ExpectLimits(surface, 0, -5, 5 * QelPI, 12);
  ExpectPoint(surface, 5 * QelPI, 0, {0, 10, 0});
}

// The parabola (t, t^2, 0), first from 0 to 3, then with two more arcs in front and one behind.
TEST_F(QelTabulatedCylinderTest, GrowsWithItsProfile) {
  const auto setOf = [](std::initializer_list<QelMathPoint> points) {
    QelMathSetOfPoints set(static_cast<int>(points.size()));
    int i = 0;
    for (const QelMathPoint& point : points) set.SetPoint(point, i++);
    return set;
  };
  // The control point between neighbouring knots a and b is ((a + b) / 2, ab, 0), where the knots
  // at the ends count twice: 1 and 3 give (2, 3, 0), 3 and 4 give (3.5, 12, 0). Both sets thus
  // describe the same parabola, and the points (0.5, 0, 0) and (2, 3, 0) occur in both.
  const double knots[] = {0, 1, 3}, longer[] = {-2, -1, 0, 1, 3, 4};
  const int ends[] = {3, 1, 3}, longerEnds[] = {3, 1, 1, 1, 1, 3};
  QelNurbsCurve* const profile = factory->CreateNurbsCurve(
      QelKnotVector(2, false, 3, knots, ends), 0, setOf({{0, 0, 0}, {0.5, 0, 0}, {2, 3, 0}, {3, 9, 0}}),
      nullptr, QelKeepKnots, 0);
  QelTabulatedCylinder* const surface =
      factory->CreateTabulatedCylinder(profile, QelMathDirection(0, 0, 1), -3, 4);
  // The patch that holds u = 2 is the profile's arc from 1 to 3. It is the second arc now and the
  // fourth after the extension, yet it has to keep its number, because parameters carry it.
  const int patch = surface->CreateParam(2, 0).GetPatchU();
  const QelMathBox before = surface->GetBoundingBox();
  profile->SetExtrapolated(
      QelKnotVector(2, false, 6, longer, longerEnds, 2), 0,
      setOf({{-2, 4, 0}, {-1.5, 2, 0}, {-0.5, 0, 0}, {0.5, 0, 0}, {2, 3, 0}, {3.5, 12, 0}, {4, 16, 0}}),
      nullptr);
  // The curve now reaches from -2 to 4, but the surface must not grow by itself: limits and box
  // stay until SetLimits asks for more.
  surface->UpdateOptionalData();
  ExpectLimits(surface, 0, -3, 3, 4);
  EXPECT_EQ(surface->CreateParam(2, 0).GetPatchU(), patch);
  EXPECT_EQ(surface->GetBoundingBox().GetHigh().DistanceTo(before.GetHigh()), 0);
  // Only now the new arcs come into use, and the point at -1.5 lies on one of those in front.
  surface->SetLimits(QelSurLimits(-2, -3, 4, 4, surface->GetParamReference()));
  EXPECT_NEAR(surface->GetBoundingBox().GetLow().GetX(), -2, 1e-6);
  ExpectPoint(surface, -1.5, 1, {-1.5, 2.25, 1});
}

TEST_F(QelTabulatedCylinderTest, IsFoundAgainAfterASlideAlongItsDirection) {
  const QelTabulatedCylinder* const surface = Create();
  // The direction has length 1, so this moves by exactly 5 in v.
  const QelMathTransformation slide(5 * QelMathVector(surface->GetDirection()));
  QelTransfoManager manager(slide, factory.get(), QelMovedCopies);
  manager.Add(surface, nullptr);
  manager.Run();
  const auto* const copy = static_cast<const QelSurface*>(manager.ReadImage(surface));
  const auto expectShift = [&](const QelMathTransformation& motion, double shift) {
    QelMathTransformation2D map;
    // The map leads from the parameters of the surface, after the motion, to those of the copy. A
    // failure here leaves only the lambda, before the map is read.
    ASSERT_TRUE(surface->IsConfused(motion, copy, &map));
    double c[6];
    map.GetCoef(c);
    const double expected[] = {1, 0, 0, 1, 0, shift};
    for (int k = 0; k < 6; ++k) EXPECT_NEAR(c[k], expected[k], 1e-9) << "coefficient " << k;
  };
  expectShift(slide, 0);
  // Without the motion a place of the surface at v is found on the copy at v - 5, since the copy
  // begins 5 further on.
  expectShift(QelMathTransformation(), -5);
  // This motion is not parallel to the direction, so the surface leaves itself and no shift can
  // make up for it.
  EXPECT_FALSE(surface->IsConfused(QelMathTransformation(QelMathVector(0, 1, 0)), copy));
}

TEST_F(QelTabulatedCylinderTest, OffsetsAnOffsetFromTheFirstProfile) {
  QelCurve* const circle = factory->CreateCircle(10, QelMathPlane(), 0, 4);
  QelSurface* surface = factory->CreateTabulatedCylinder(circle, QelMathDirection(0, 0, 1), 0, 5);
  QelMathTransformation2D* map = nullptr;
  // Inwards through the axis: there the normal turns round.
  for (const double distance : {-15.0, 2.0}) {
    surface = surface->CreateOffset(factory.get(), distance, surface->GetLimits(), map);
    // No map means that the offset keeps the parameters of its surface.
    EXPECT_EQ(map, nullptr);
  }
  const auto* const profile =
      static_cast<const QelProcCurve*>(static_cast<const QelTabulatedCylinder*>(surface)->GetProfileCurve());
  // The second offset must not stand on the profile of the first one. The distances are joined
  // instead: at the angle 0 the first leads to 10 - 15 = -5, where the normal points to negative
  // x, so 2 more lead to -7.
  EXPECT_EQ(profile->GetCurve(), circle);
  ExpectPoint(surface, 0, 1, {-7, 0, 1});
}

// In the middle the offset is greater than the ellipse's radius of curvature, and the normal turns round.
TEST_F(QelTabulatedCylinderTest, OffsetsThePartThatIsWantedOfAFoldedOffset) {
  // At the angle 0 the radius of curvature is 4 * 4 / 10 = 1.6, less than the offset of 2; at a
  // quarter turn it is 10 * 10 / 4 = 25. The part between 1.3 and 1.9 is therefore well away from
  // the fold.
  QelCurve* const ellipse = factory->CreateEllipse(10, 4, QelMathPlane(), -2, 2);
  const QelSurface* const surface =
      factory->CreateTabulatedCylinder(ellipse, QelMathDirection(0, 0, 1), 0, 5);
  QelCrvParam low, top, high;
  // The limits are wanted in the curve's own parameters, so the angles have to be converted first.
  ellipse->GetParamFromNaturalParam(1.3, low);
  ellipse->GetParamFromNaturalParam(QelPIBY2, top);
  ellipse->GetParamFromNaturalParam(1.9, high);
  QelMathTransformation2D* map = nullptr;
  const QelSurface* const folded = surface->CreateOffset(factory.get(), -2, surface->GetLimits(), map);
  const QelSurLimits part(low.GetParam(), 0, high.GetParam(), 5, folded->GetParamReference());
  // The distances -2 and 1 add up to -1, which takes the top of the ellipse from (0, 4) to (0, 3).
  // The normal has not turned round there.
  ExpectPoint(folded->CreateOffset(factory.get(), 1, part, map), top.GetParam(), 1, {0, 3, 1});
}

// The profile's last control points are the same: there its speed is 0.
TEST_F(QelTabulatedCylinderTest, HasATightBoxBesideAProfileThatComesToRest) {
  const double knots[] = {0, 10};
  const int ends[] = {4, 4};
  QelMathSetOfPoints poles(4);
  const QelMathPoint places[] = {{0, 0, 0}, {20, 5, 0}, {40, 20, 0}, {40, 20, 0}};
  for (int i = 0; i < 4; ++i) poles.SetPoint(places[i], i);
  QelCurve* const profile =
      factory->CreateNurbsCurve(QelKnotVector(3, false, 2, knots, ends), 0, poles, nullptr, QelKeepKnots);
  QelSurface* const wall = factory->CreateTabulatedCylinder(profile, QelMathDirection(0, 0, 1), 0, 20);
  const QelMathBox box = factory->CreateOffsetSurface(0.5, wall, wall->GetLimits())->GetBoundingBox();
  // A curve stays within its control points, so the profile goes no further than 40 in x and 20 in
  // y. With the offset that makes 40.5 and 20.5, and the box may be 0.1 wider.
  EXPECT_LT(box.GetHigh().GetX(), 40.6);
  EXPECT_LT(box.GetHigh().GetY(), 20.6);
}

// One of its nine pieces runs along the direction. The offset has no places there; asking for its box is no
// error all the same.
TEST_F(QelTabulatedCylinderTest, HasABoxBesideAPieceWithoutWidth) {
  QelKnotVector knots(1);
  knots.SetUniformKnotVector(1, false, 9, 0, 10, 0);
  QelMathSetOfPoints poles(10);
  // The points with the indices 3 and 4 are (30, 0, 0) and (30, 0, 8): the piece between them is
  // vertical, like the direction. The pieces before and after it run along x.
  for (int i = 0; i < 10; ++i) poles.SetPoint({i <= 3 ? 10.0 * i : 10.0 * i - 10, 0, i <= 3 ? 0.0 : 8.0}, i);
  QelCurve* const profile = factory->CreateNurbsCurve(knots, 0, poles, nullptr, QelKeepKnots, 0);
  QelSurface* const wall = factory->CreateTabulatedCylinder(profile, QelMathDirection(0, 0, 1), 0, 20);
  const QelSurface* const offset = factory->CreateOffsetSurface(1, wall, wall->GetLimits());
  EXPECT_EQ(ErrorCodeOf([&] { (void)offset->GetBoundingBox(); }), 0u);
}

TEST_F(QelTabulatedCylinderTest, HasATightOrientedBox) {
  const QelMathPlane plane(kFar, kU, kV);
  const QelSurface* const surface = factory->CreateTabulatedCylinder(
      factory->CreateCircle(10, plane, 0, QelPIBY2), QelMathDirection(kW), 0, 100);
  QelMathOBB box;
  ASSERT_EQ(surface->GetAdvancedBoundingBox(box), 0);
  double half[] = {box.GetBox().GetHalfLength(0), box.GetBox().GetHalfLength(1),
                   box.GetBox().GetHalfLength(2)};
  // The order of the box's axes is not laid down here, so the lengths are compared by size.
  std::sort(half, half + 3);
  // The box is turned to the chord of the quarter circle. Half of the chord is 10 * sqrt(2) / 2 =
  // 7.071, half of the arc's height above it is 10 * (1 - cos(pi / 4)) / 2 = 1.464, and half of
  // the length is 50.
  EXPECT_NEAR(half[0], 1.464466, 1e-3);
  EXPECT_NEAR(half[1], 7.071068, 1e-3);
  EXPECT_NEAR(half[2], 50, 1e-3);
}

TEST_F(QelTabulatedCylinderTest, IsReadFromOlderRecords) {
  QelTabulatedCylinder* const surface = Create();
  QelTestRecord record(*surface);
  EXPECT_EQ(record.bytes.size(), 80u);
  QelTestRecord older(*surface, 1006);
  // Bytes that are appended here have the value 7. The read has to go past them, up to 84, without
  // letting them into the surface.
  older.bytes.resize(84, 7);
  QelTabulatedCylinder* const copy = Create();
  // Makes the copy differ from the record, so that equality below can come only from reading.
  copy->SetDirection(QelMathDirection(0, 0, 1));
  EXPECT_EQ(older.Read(*copy, 1006), 84u);
  EXPECT_EQ(QelTestRecord(*copy).bytes, record.bytes);
}

// Where its profile runs along the direction the wall has no normal, and an offset no points. Limits and
// files ask for none.
TEST_F(QelTabulatedCylinderTest, CanBeSavedWithAnOffsetThatStartsNowhere) {
  const double knots[] = {0, 1, 2};
  const int multiplicities[] = {3, 1, 3};
  QelNurbsCurve* const profile = factory->CreateNurbsCurve(
      QelKnotVector(2, false, 3, knots, multiplicities), 0,
      QelMathSetOfPoints{{0, 0, 0}, {5, 0, 0}, {10, 0, 0}, {15, 8, 0}}, nullptr, QelKeepKnots);
  QelSurface* const wall = factory->CreateTabulatedCylinder(profile, QelMathDirection(0, 0, 1), 0, 10);
  QelSurface* const offset = factory->CreateOffsetSurface(2, wall, wall->GetLimits());
  const QelSurface* const next = factory->CreateOffsetSurface(1, offset, offset->GetLimits());
  // The offsets and these limits have to be there before the profile is bent, as afterwards the
  // start cannot be computed.
  const QelSurLimits limits = next->GetLimits();
  // The two points go to (0, 0, 10) and (0, 0, 15), straight above the first one, so the profile
  // sets out along the direction.
  for (const int i : {2, 3}) profile->SetControlPoint(i, {0, 0, 5.0 * i});
  EXPECT_ANY_THROW(next->EvalPoint(next->GetStartLimit()));
  EXPECT_TRUE(next->GetLimits() == limits);
  // Duplicating the model takes the surfaces through saving and loading, and the tag finds the
  // same one again.
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  EXPECT_TRUE(QelCast<QelSurface>(loaded->FindObjectFromTag(next->GetTag()))->GetLimits() == limits);
}

}  // namespace
