/*
 * Checks surfaces made by turning a profile curve around the third direction of an axis. The
 * parameter u runs along the profile, and v is the angle times a medium radius, so that both are
 * lengths. A surface goes on using its profile, and its offsets do too, so the tests change a
 * profile or an axis after the surface is made and then compare points, limits and equations with
 * values worked out by hand. Other tests go to places where the profile meets the axis and Su x Sv
 * vanishes, or read back records of several versions.
 */
#include "platform/interfaces/QelRevolutionSurface.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestProfiles.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// The surfaces turn around the third direction, here z, and angles count from x.
const QelMathAxis kUpright(QelMathO, {1, 0, 0}, {0, 1, 0}, {0, 0, 1});

// The third direction is the plane's normal, so a surface turned around this axis stands upright
// on the plane.
QelMathAxis AxisOf(const QelMathPlane& plane) {
  QelMathVector u, v;
  plane.GetDirections(u, v);
  return {plane.GetOrigin(), u, v, u ^ v};
}

// In the plane of the axis and its first direction.
QelMathPlane MeridianOf(const QelMathPlane& plane, double radius) {
  QelMathVector u, v;
  plane.GetDirections(u, v);
  // The plane's second direction is parallel to the axis. A point (x, y) in it is therefore radius
  // + x away from the axis, at height y.
  return {plane.GetOrigin() + radius * u, u, u ^ v};
}

// Of the ring's profile, at five places.
const double kMedium = (130 + 2 * (40 + std::sqrt(50))) / 5;

TEST(QelRevolutionSurfaceKvoTest, IsASurface) {
  struct Kind {
    const char* name;
    double endAngle;
    // Plain function pointers suffice because the lambdas capture nothing. Each has to name
    // QelCurve* as its return type, since the conversion needs exactly this signature.
    QelCurve* (*makeProfile)(QelGeoFactory& factory, const QelMathPlane& plane, double size);
    bool makesOffsets = true;
  };
  const Kind kinds[] = {
      {"quarter of a ring", QelPIBY2,
       [](QelGeoFactory& factory, const QelMathPlane& plane, double size) -> QelCurve* {
         // The half that faces away from the axis: its distances from it run from 0.4 to 0.5 of
         // the size.
         return factory.CreateCircle(0.1 * size, MeridianOf(plane, 0.4 * size), -QelPIBY2, QelPIBY2);
       }},
      {"ring", Qel2PI,
       [](QelGeoFactory& factory, const QelMathPlane& plane, double size) -> QelCurve* {
         // With distances from 0.3 to 0.5 of the size, the closed profile stays clear of the axis.
         return factory.CreateCircle(0.1 * size, MeridianOf(plane, 0.4 * size), 0, Qel2PI);
       }},
      {"arcs off the plane", 2,
       [](QelGeoFactory& factory, const QelMathPlane& plane, double given) -> QelCurve* {
         // 1000 km away, points are too coarse for the curvature of a tenth of a millimetre.
         const double size = std::max(given, 10.0);
         // The difference of two points gives the plane's first direction, and the normal serves
         // as the second, so the axis lies in this plane. A given size of 1 is raised to 10, which
         // puts the origin 5 from the axis and scales the curve by 1.
         const QelMathPlane beside(plane.EvalPoint(0.5 * size, 0),
                                   plane.EvalPoint(1, 0) - plane.EvalPoint(0, 0), plane.GetNormal());
         return QelCreateTestNurbs(factory, beside, 0.1 * size);
       }},
      {"cone with its apex", 3,
       [](QelGeoFactory& factory, const QelMathPlane& plane, double size) -> QelCurve* {
         // The line starts on the axis itself, so at the start of u the circle shrinks to a point
         // and Sv is zero.
         return factory.CreateLine(plane.GetOrigin(),
                                   plane.EvalPoint(0.4 * size, 0) + 0.5 * size * plane.GetNormal());
       }},
  };
  for (const Kind& kind : kinds) {
    SCOPED_TRACE(kind.name);
    // The checks get a function instead of a surface, so that they can build it anew in a factory,
    // on a plane and at a size of their own choice.
    QelCheckSurfaces(
        [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          return factory.CreateRevolutionSurface(kind.makeProfile(factory, plane, size), AxisOf(plane), 0,
                                                 kind.endAngle);
        },
        {.findsParams = false,
         .makesOffsets = kind.makesOffsets,
         .findsMotions = false,
         .mapsToProfile = true,
         .invariantMotions = 1});
  }
}

// A half circle of radius 10, turned by a quarter around an axis 40 away from its centre.
class QelRevolutionSurfaceTest : public QelClassTest {
 protected:
  // The arc begins 10 below its centre, passes 50 from the axis at its middle, and ends 10 above
  // the centre. Measured by length, u runs from -5 pi to 5 pi, with the outermost point at 0.
  QelRevolutionSurface* CreateRing(const QelMathPoint& origin = kFar) {
    const QelMathPlane plane(origin + 40 * kU, kU, kW);
    return factory->CreateRevolutionSurface(factory->CreateCircle(10, plane, -QelPIBY2, QelPIBY2),
                                            QelMathAxis(origin, kU, kV, kW), 0, QelPIBY2);
  }
  // A straight profile and a turn of 2 radians around z. The points are used as given, so start or
  // end may lie on the axis or beyond it.
  QelRevolutionSurface* Turn(const QelMathPoint& start, const QelMathPoint& end) {
    return factory->CreateRevolutionSurface(factory->CreateLine(start, end), kUpright, 0, 2);
  }
};

TEST_F(QelRevolutionSurfaceTest, MeasuresLengthsAlongItsMediumCircle) {
  QelRevolutionSurface* const ring = CreateRing();
  // At the five places, -90, -45, 0, 45 and 90 degrees, the profile is 40, 47.07, 50, 47.07 and 40
  // from the axis. Their mean is 44.828, and a quarter turn makes v end at 44.828 * pi / 2 =
  // 70.416.
  ExpectLimits(ring, -5 * QelPI, 0, 5 * QelPI, kMedium * QelPIBY2);
  // This u is 30 degrees along the arc, at 40 + 10 cos 30 = 48.660 from the axis and at height 5;
  // this v is an angle of 60 degrees.
  const QelSurParam param = ring->CreateParam(10 * QelPI / 6, kMedium * QelPI / 3);
  EXPECT_LE(ring->EvalPoint(param).DistanceTo({986.459407, -1967.129280, 533.600423}), 1e-6);
  QelMathVector Su, Sv;
  ring->EvalFirstDeriv(param, Su, Sv);
  EXPECT_NEAR(Su.Norm(), 1, 1e-12);
  // A step in v is a length on the medium circle, so the speed is the ratio of the radii: 48.660 /
  // 44.828 = 1.0855.
  EXPECT_NEAR(Sv.Norm(), 1.085478, 1e-6);

  // Made before GetEquation, and alive until x, y and z are no longer used.
  const QelEquationLock lock(ring);
  const QelMathFunctionXY *x, *y, *z;
  ring->GetEquation(1, 1, x, y, z);
  const QelMathInterval image =
      y->ComputeOptimalImage({-5 * QelPI, 5 * QelPI}, {0, 70.416329}, QelGetDefaultTolerance(), nullptr);
  EXPECT_NEAR(image.GetLow(), -1993.333333, 1e-4);
  EXPECT_NEAR(image.GetHigh(), -1960.185760, 1e-4);
}

// Half a circle about a point of the axis.
TEST_F(QelRevolutionSurfaceTest, IsASphereWithNormalsAtItsPoles) {
  // The centre of the arc is on the axis, so both ends of the profile are poles, where the whole
  // circle is one point.
  const QelRevolutionSurface* const sphere = factory->CreateRevolutionSurface(
      factory->CreateCircle(10, QelMathPlane(kFar, kU, kW), -QelPIBY2, QelPIBY2),
      QelMathAxis(kFar, kU, kV, kW), 0, Qel2PI);
  for (const double s : {0.0, 0.3, 1.0}) {
    for (const double t : {0.0, 0.2, 0.9}) {
      QelSurParam param;
      param.SetParam(s, t, sphere->GetLimits());
      // SetParam takes fractions of the limits: s from 0 to 1 is a latitude from -90 to 90
      // degrees, t a part of the whole turn.
      const double latitude = QelPI * (s - 0.5), longitude = Qel2PI * t;
      const QelMathVector outwards =
          std::cos(latitude) * (std::cos(longitude) * kU + std::sin(longitude) * kV) +
          std::sin(latitude) * kW;
      EXPECT_LE(sphere->EvalPoint(param).DistanceTo(kFar + 10 * outwards), 1e-11);
      // The normal points inwards: on the equator Su goes up and Sv goes east, and up x east is
      // towards the centre. At the poles Sv is zero, yet the normal has to be the same for each t.
      EXPECT_LE((sphere->EvalNormal(param) + outwards).Norm(), 1e-9) << s << ", " << t;
    }
  }
}

// A lens whose profile meets the axis at rest, at slopes of 1 to 3.
TEST_F(QelRevolutionSurfaceTest, HasItsNormalWhereTheProfileRestsOnTheAxis) {
  // A cubic with 4 + 2 + 4 = 10 knots has 10 - 4 = 6 poles.
  const double knots[] = {0, 1, 2};
  const int multiplicities[] = {4, 2, 4};
  QelMathSetOfPoints poles(6);
  int i = 0;
  // The pairs are distance from the axis and height. Each end pole is there twice, which makes the
  // first derivative zero at the ends; the direction then comes from the next pole, (3, 1) at the
  // start.
  for (const auto& [x, z] : {std::pair{0, 0}, {0, 0}, {3, 1}, {3, 4}, {0, 5}, {0, 5}})
    poles.SetPoint(kFar + x * kU + z * kW, i++);
  const QelSurface* const lens = factory->CreateRevolutionSurface(
      factory->CreateNurbsCurve(QelKnotVector(3, false, 3, knots, multiplicities), 0, poles, nullptr,
                                QelKeepKnots, 0),
      QelMathAxis(kFar, kU, kV, kW), 0, Qel2PI);
  for (const double side : {1.0, -1.0}) {
    // At the start the profile heads along 3 kU + kW and the circle along kV, whose cross product
    // is 3 kW - kU, of length sqrt(10). At the end the heading is -3 kU + kW, which gives -3 kW -
    // kU.
    const QelMathVector expected = (side * 3 * kW - kU) / std::sqrt(10);
    const QelMathVector normal = lens->EvalNormal(lens->CreateParam(1 - side, 0));
    EXPECT_LE((normal - expected).Norm(), 1e-9) << side;
  }
}

// Bezier profiles that leave their axis along it, touch it, or cross it. Turned, rounding is all that tells
// Su x Sv there; each place is at the middle or an end.
TEST_F(QelRevolutionSurfaceTest, KeepsItsNormalUpToTheAxis) {
  struct Row {
    const char* name;
    std::vector<std::pair<int, int>> poles;  // distance from the axis, and height
    double place;
    // The directions in u in which to look: one from an end, both from the middle.
    std::vector<double> sides;
  };
  // The distance of "touches" is 10 (1 - 2u)^2, which is zero at 0.5 without changing its sign;
  // that of "crosses" is 20u - 10, which does change it.
  const Row rows[] = {
      {"leaves along it", {{0, 0}, {0, 10}, {10, 20}, {20, 25}}, 0, {1}},
      {"ends along it", {{17, 31}, {8, 20}, {0, 15}, {0, 12}, {0, 0}}, 1, {-1}},
      {"touches", {{10, 0}, {-10, 10}, {10, 20}}, 0.5, {-1, 1}},
      {"crosses", {{-10, 0}, {0, 8}, {10, 16}}, 0.5, {-1, 1}},
  };
  for (const Row& row : rows) {
    const int count = static_cast<int>(row.poles.size()), multiplicities[] = {count, count};
    // Two knots, each as often as there are poles, make one Bezier arc: four poles give a cubic,
    // three a parabola.
    const double knots[] = {0, 1};
    QelMathSetOfPoints poles(count);
    for (int i = 0; i < count; ++i)
      poles.SetPoint(kFar + row.poles[i].first * kU + row.poles[i].second * kW, i);
    const QelSurface* const surface = factory->CreateRevolutionSurface(
        factory->CreateNurbsCurve(QelKnotVector(count - 1, false, 2, knots, multiplicities), 0, poles,
                                  nullptr, QelKeepKnots, 0),
        QelMathAxis(kFar, kU, kV, kW), 0, 5);
    const auto getNormal = [&](double u, double v) {
      QelSurParam param;
      param.SetParam(u, v, surface->GetLimits());
      return surface->EvalNormal(param);
    };
    for (const double side : row.sides) {
      for (const double distance : {1e-9, 1e-7, 1e-5}) {
        // The reference is taken on the same side, because Su x Sv turns round where the profile
        // crosses the axis. At 1e-3 rounding doesn't matter yet. By contrast, "leaves along it" is
        // about 30u^2 from the axis, which is 3e-17 at 1e-9 and lost beside coordinates in the
        // thousands.
        const QelMathVector beside = getNormal(row.place + 1e-3 * side, 0.3);
        // The bound leaves room for the bend of the profile over 1e-3: for "touches" its slope
        // against the axis changes by 0.08 / 20 = 0.004.
        EXPECT_LE((getNormal(row.place + distance * side, 0.3) - beside).Norm(), 5e-3)
            << row.name << ", " << distance * side;
      }
    }
  }
}

TEST_F(QelRevolutionSurfaceTest, FollowsItsProfile) {
  QelRevolutionSurface* const ring = CreateRing();
  const QelEquationLock lock(ring);
  QelCurve* const profile = ring->GetProfileCurve();
  profile->ApplyTransformation(QelMathTransformation(5 * kU + 7 * kW));
  // The outermost point is now 50 + 5 from the axis and 7 higher. The same v still means a quarter
  // turn, although the mean distance has grown by 5: the medium radius isn't computed again when
  // the profile moves.
  ExpectPoint(ring, 0, kMedium * QelPIBY2, kFar + 55 * kV + 7 * kW, 1e-11);
  // Another part of the same curve in use makes no difference.
  profile->SetLimits(QelCrvLimits(0, 5, profile->GetParamReference()));
  ExpectLimits(ring, -5 * QelPI, 0, 5 * QelPI, kMedium * QelPIBY2);

  // Each v keeps its angle.
  ring->SetProfile(factory->CreateLine(kFar + 20 * kU, kFar + 20 * kU + 30 * kW));
  ExpectLimits(ring, -15, 0, 15, kMedium * QelPIBY2);
  ExpectPoint(ring, 10, kMedium * QelPIBY2, kFar + 20 * kV + 25 * kW, 1e-11);
  const QelMathFunctionXY *x, *y, *z;
  // The lock has been held since before the profile was replaced, so this shows that equations
  // don't stay with the old one.
  ring->GetEquation(1, 1, x, y, z);
  EXPECT_NEAR(x->Eval(10, kMedium * QelPIBY2), (kFar + 20 * kV + 25 * kW)[0], 1e-11);
  // Set keeps the medium radius too: half a turn ends at kMedium * pi, although the profile is 10
  // from the axis.
  ring->Set(factory->CreateLine(kFar + 10 * kU, kFar + 10 * kU + 30 * kW), {}, ring->GetAxis(), 0, QelPI);
  ExpectLimits(ring, -15, 0, 15, kMedium * QelPI);
  ExpectPoint(ring, 10, kMedium * QelPIBY2, kFar + 10 * kV + 25 * kW, 1e-11);
}

TEST_F(QelRevolutionSurfaceTest, GrowsToAWholeTurn) {
  QelRevolutionSurface* const ring = CreateRing();
  ring->SetEndAngle(Qel2PI);
  EXPECT_NEAR(ring->GetEndAngle(), Qel2PI, 1e-12);
  // At exactly a whole turn, rounding could put the end beyond what is allowed. Giving the surface
  // its own limits must neither fail nor shorten the turn.
  ring->SetLimits(ring->GetLimits());
  ring->ScaleVParameter(2);
  EXPECT_NEAR(ring->GetEndAngle(), Qel2PI, 1e-12);
  // Scaling stretches v and leaves the angle alone: 2 * 2 pi * 44.828 = 563.33.
  EXPECT_NEAR(ring->GetLimits().GetRangeV().GetHigh(), 4 * QelPI * kMedium, 1e-9);
  // The turn from 0 to 2 pi has its middle at pi, and moving it to 0 is expected to be refused.
  EXPECT_EQ(ErrorCodeOf([&] { ring->SetMeanAngle(0); }), 0x20009u);
}

TEST_F(QelRevolutionSurfaceTest, RefusesAnAxisThatItsProfileCrosses) {
  QelRevolutionSurface* const ring = CreateRing();
  const QelEquationLock lock(ring);
  const QelSurParam param = ring->CreateParam(3, 20);
  const QelMathPoint before = ring->EvalPoint(param);
  // The profile is 40 to 50 from the old axis, so this one, shifted by 45, has parts of it on both
  // sides.
  const QelMathAxis crossing(kFar + 45 * kU, kU, kV, kW);
  EXPECT_EQ(ErrorCodeOf([&] { ring->SetAxis(crossing); }), 0x20014u);
  // Compared with 0, not with a tolerance: a refused axis has to leave the surface exactly as it
  // was.
  EXPECT_EQ(ring->EvalPoint(param).DistanceTo(before), 0);

  // x goes from -1 to 2, so the line passes through the axis at (0, 0, 1), a third of the way
  // along.
  EXPECT_EQ(ErrorCodeOf([&] { Turn({-1, 0, 0}, {2, 0, 3})->SetAxis(kUpright); }), 0x20014u);
  // Starting on the axis is no crossing, and 0 means that no error was raised.
  EXPECT_EQ(ErrorCodeOf([&] { Turn({0, 0, 1}, {2, 0, 3})->SetAxis(kUpright); }), 0u);
  const unsigned count = GetCount();
  QelCurve* const onAxis = factory->CreateLine(QelMathPoint(0, 0, 1), QelMathPoint(0, 0, 5));
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateRevolutionSurface(onAxis, kUpright, 0, 2); }), 0x20014u);
  // The one object more is the line, which was made after counting. The refused surface must leave
  // nothing behind.
  EXPECT_EQ(GetCount(), count + 1);
}

// The crossing lies inside of the second arc, and the limits end on knots.
TEST_F(QelRevolutionSurfaceTest, LooksForCrossingsOnEachArc) {
  QelNurbsCurve* const profile = QelCreateTestNurbs(*factory);
  const QelMathPoint crossing = profile->EvalPoint(profile->CreateParam(3.5));
  const QelMathVector aside(0, 0, 1);
  // The first axis passes 50 above the point, so the surface can be made; the crossing then comes
  // up in SetAxis alone.
  QelRevolutionSurface* const surface = factory->CreateRevolutionSurface(
      profile, QelMathAxis(crossing + QelMathVector(0, 0, 50), {0, 1, 0}, {0, 0, 1}, {1, 0, 0}), 0, 1);
  EXPECT_EQ(ErrorCodeOf([&] {
              surface->SetAxis(QelMathAxis(crossing, {1, 0, 0}, {0, 1, 0}, aside));
            }),
            0x20014u);
}

// 1000 km away rounding moves a turned profile by more than the finest tolerance.
TEST_F(QelRevolutionSurfaceTest, HasCircleArcsForIsoParametricCurves) {
  const QelRevolutionSurface* const ring = CreateRing({1e6, 0, 0});
  for (int k = 0; k < 10; ++k) {
    QelSurParam param;
    // The fractions run from 0.07 to 0.88 in u and from 0.9 down to 0.18 in v, so each round has a
    // different place inside the limits.
    param.SetParam(0.07 + 0.09 * k, 0.9 - 0.08 * k, ring->GetLimits());
    for (const QelIsoParameter iso : {QelIsoParameterU, QelIsoParameterV}) {
      const QelCurve* const curve = ring->MakeIsoParametricCurve(iso, param, factory.get());
      ASSERT_TRUE(curve);
      // Both ways give circles here: with u fixed the path around the axis, with v fixed the
      // turned profile. At 1e6 neighbouring doubles are about 1.2e-10 apart, and the turned arc
      // must still be recognised as one.
      EXPECT_TRUE(curve->IsATypeOf(QelCircle::TypeCode)) << k;
    }
  }
}

// The greatest turn, from 1 - pi to 1 + pi, begins below 0: the circle's angles are a whole turn more.
TEST_F(QelRevolutionSurfaceTest, HasCirclesWithAnglesAboveZero) {
  QelRevolutionSurface* const cone = Turn({4, 0, 0}, {8, 0, 10});
  cone->SetStartAngle(0.4);
  const QelCurve* const circle =
      cone->MakeIsoParametricCurve(QelIsoParameterU, cone->GetStartLimit(), factory.get());
  // In numbers, the angles go from 6.683 to 8.283.
  EXPECT_NEAR(circle->GetNaturalParamFromParam(circle->GetStartLimit()), 0.4 + Qel2PI, 1e-12);
  EXPECT_NEAR(circle->GetNaturalParamFromParam(circle->GetEndLimit()), 2 + Qel2PI, 1e-12);
  // A whole turn more must not move anything: the circle still starts where the cone does.
  EXPECT_LE(circle->EvalPoint(circle->GetStartLimit()).DistanceTo(cone->EvalPoint(cone->GetStartLimit())),
            1e-12);
}

TEST_F(QelRevolutionSurfaceTest, OffsetsAPlaneProfileThatLeavesThePlaneLate) {
  // 4 + 7 + 4 = 15 knots for a cubic make 11 poles.
  const double knots[] = {0, 1, 2, 3, 4, 5, 6, 7, 8};
  const int multiplicities[] = {4, 1, 1, 1, 1, 1, 1, 1, 4};
  // Just the ninth pole has a y other than 0. In a cubic it acts from knot 5 to knot 8, so the
  // first five arcs lie in the plane of the axis, and looking at them alone would miss that the
  // profile leaves it.
  const QelMathPoint poles[] = {{20, 0, 0},  {22, 0, 5},  {25, 0, 10}, {24, 0, 15}, {26, 0, 20}, {28, 0, 25},
                                {30, 0, 30}, {31, 0, 35}, {30, 8, 40}, {28, 0, 45}, {27, 0, 50}};
  QelMathSetOfPoints set(11);
  for (int i = 0; i < 11; ++i) set.SetPoint(poles[i], i);
  QelNurbsCurve* const profile = factory->CreateNurbsCurve(QelKnotVector(3, false, 9, knots, multiplicities),
                                                           0, set, nullptr, QelKeepKnots, 0);
  const QelSurface* const surface = factory->CreateRevolutionSurface(profile, kUpright, 0, 1);
  QelMathTransformation2D* map = nullptr;
  const QelSurface* const offset = surface->CreateOffset(factory.get(), 2, surface->GetLimits(), map);
  // u = 6.75 is within the part that the ninth pole bends out of the plane.
  ExpectPoint(offset, 6.75, 0, {28.166971, 4.317636, 38.526916}, 1e-6);
}

TEST_F(QelRevolutionSurfaceTest, OffsetsAnOffsetFromTheFirstProfile) {
  QelSurface* surface = CreateRing();
  // Fetched before the loop, which replaces surface with its own offset in each round.
  QelCurve* const first = static_cast<QelRevolutionSurface*>(surface)->GetProfileCurve();
  QelMathTransformation2D* map = nullptr;
  for (const double distance : {3.0, -1.0})
    surface = surface->CreateOffset(factory.get(), distance, surface->GetLimits(), map);
  const auto* const profile =
      static_cast<const QelProcCurve*>(static_cast<QelRevolutionSurface*>(surface)->GetProfileCurve());
  // The second offset has to build on the first profile directly, not on the profile of the first
  // offset.
  EXPECT_EQ(profile->GetCurve(), first);
  // The normal points inwards.
  ExpectPoint(surface, 0, 0, kFar + 48 * kU, 1e-9);

  // Through the axis: the circles are turned round, and the profile isn't.
  const QelSurface* const waist = Turn({20, 5, 0}, {20, 15, 10});
  // The line is between 20.6 and 25 from the axis, so an offset of 60 towards it comes out on the
  // other side.
  const QelSurface* const turned = waist->CreateOffset(factory.get(), 60, waist->GetLimits(), map);
  const QelSurParam param = turned->CreateParam(7, 3);
  // The second offset has to go along the normal of the turned surface, whichever way that points.
  ExpectPoint(turned->CreateOffset(factory.get(), 2, turned->GetLimits(), map), 7, 3,
              turned->EvalPoint(param) + 2 * turned->EvalNormal(param), 1e-9);
}

// A dome: rounding places the end of its profile on either side of the axis.
TEST_F(QelRevolutionSurfaceTest, OffsetsFollowAProfileThatEndsOnTheAxis) {
  QelCurve* const arc = factory->CreateCircle(10, QelMathPlane(kFar, kU, kW), 0, QelPIBY2);
  const QelSurface* const dome =
      factory->CreateRevolutionSurface(arc, QelMathAxis(kFar, kU, kV, kW), 0, Qel2PI);
  QelMathTransformation2D* map = nullptr;
  // Made once, before the arc moves, so each round tests that the wall follows the arc through the
  // dome.
  const QelSurface* const wall = dome->CreateOffset(factory.get(), 2, dome->GetLimits(), map);
  for (const double angle : {1.0, QelPI, 0.3, QelPI, 0.7, QelPI, 2.0, QelPI}) {
    // The turns add up, and each pi takes the arc to the opposite side of the axis. In exact
    // numbers its end would stay on the axis; rounding moves it a little to one side or the other.
    arc->ApplyTransformation(QelMathTransformation(angle, QelMathLine(kFar, kW)));
    const QelSurParam param = dome->CreateParam(4, 3);
    // Both sides are evaluated after the move, so the expected point follows the dome's new place.
    ExpectPoint(wall, 4, 3, dome->EvalPoint(param) + 2 * dome->EvalNormal(param), 1e-9);
  }
}

TEST_F(QelRevolutionSurfaceTest, HasABoxForEachSector) {
  QelRevolutionSurface* const ring = CreateRing();
  QelMathOBBCloud cloud;
  // The counts fit sectors of at most 30 degrees: 75 degrees need 3, 28.6 need 1 and 34.4 need 2.
  // The cloud is used again each time, so the falling count also shows that old boxes are removed.
  for (const auto& [angle, count] : {std::pair{5 * QelPI / 12, 3}, std::pair{0.5, 1}, std::pair{0.6, 2}}) {
    ring->SetEndAngle(angle);
    ASSERT_EQ(ring->GetAdvancedBoundingBox(cloud), 0);
    EXPECT_EQ(cloud.GetNumberOfChildren(), count);
  }
}

TEST_F(QelRevolutionSurfaceTest, KeepsItsTurnInRecords) {
  QelRevolutionSurface* const ring = CreateRing();
  // The ring was made as a quarter, so its greatest turn is centred on pi / 4, while its limits
  // now have their middle at pi / 2. This lets the records below tell the two apart.
  ring->SetEndAngle(QelPI);
  const auto expectMaxLimits = [&](int version, double middleAngle) {
    const QelTestRecord record(*ring, version);
    // From version 1008 on, a record is 8 bytes longer.
    EXPECT_EQ(record.bytes.size(), version < 1008 ? 172u : 180u);
    // Made at another origin, so that it can match the ring only by what it reads.
    QelRevolutionSurface* const copy = CreateRing(QelMathO);
    EXPECT_EQ(record.Read(*copy, version), record.bytes.size());
    EXPECT_EQ(copy->EvalPoint(ring->GetEndLimit()).DistanceTo(ring->EvalPoint(ring->GetEndLimit())), 0);
    const QelMathInterval v = copy->GetMaxLimits().GetRangeV();
    // Newer records bring back the middle of the greatest turn, pi / 4. Version 1007 doesn't, and
    // the middle of the limits, pi / 2, takes its place.
    EXPECT_NEAR((v.GetLow() + v.GetHigh()) / 2, kMedium * middleAngle, 1e-9) << version;
  };
  expectMaxLimits(1710, QelPI / 4);
  expectMaxLimits(1007, QelPI / 2);

  // A radius of 0 stands for the profile's medium one; then the three values behind it mean nothing.
  QelTestRecord unset(*ring);
  const double values[] = {0, 7, 3, 2};
  // Overwrites the 32 bytes from 136 on, which follow the limits.
  std::memcpy(&unset.bytes[96 + 40], values, sizeof values);
  QelRevolutionSurface* const renewed = CreateRing(QelMathO);
  unset.Read(*renewed);
  // The limits in the record end at kMedium * pi, so the angle comes out as pi only if the renewed
  // radius is kMedium again.
  EXPECT_NEAR(renewed->GetEndAngle(), QelPI, 1e-12);
  ExpectPoint(renewed, 3, 20, ring->EvalPoint(ring->CreateParam(3, 20)), 1e-11);

  // The oldest records end behind the limits.
  QelTestRecord oldest(*ring, 1006);
  // Cuts the record to 136 bytes. Read has to stop there and report just these, and the radius has
  // to come from the profile.
  oldest.bytes.resize(96 + 40);
  QelRevolutionSurface* const copy = CreateRing(QelMathO);
  EXPECT_EQ(oldest.Read(*copy, 1006), oldest.bytes.size());
  ExpectLimits(copy, -5 * QelPI, 0, 5 * QelPI, kMedium * QelPI);
}

}  // namespace
