/*
 * Checks which surface a fillet takes when it is made from a few sections along an edge: a
 * cylinder, cone, torus or sphere where one fits, otherwise a generic fillet. Each test describes
 * a rolling ball as a function that gives an arc for a QelTestNumber, which carries a value with
 * its first and second derivatives. QelTestSections turns that function into values, d1 and d2 at
 * chosen parameters, and the fixture or the factory makes the fillet from them. Many tests let the
 * sections fit a simple shape while the ball leaves it in between, so only the derivatives tell
 * them apart. The last test compares fillets between planes, cylinders and a sphere with closed
 * formulas.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <string>
#include <vector>

#include "library/SurfaceKvo.m/Fillet/QelFilletTest.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// Both ends are included, so Spread(0, 100, 3) gives 0, 50 and 100. The count must be at least 2,
// because the step divides by count - 1.
std::vector<double> Spread(double low, double high, int count) {
  std::vector<double> values;
  for (int i = 0; i < count; ++i) values.push_back(low + i * (high - low) / (count - 1));
  return values;
}

class QelFilletShapesTest : public QelFilletTest {
 protected:
  // With the tri-tangent tool the sections describe only the first part of each arc. The surface
  // goes on behind the second trace, so the same sections can give another shape here than they do
  // through Make.
  QelFilletSurface* MakeTriTangent(const QelTestSections& sections, int configuration = QelFilletRegular) {
    return QelMakeTestFillet(*factory, sections, QelFilletSurfaceKvoToolData(QelTriTangentFillet),
                             configuration);
  }
  static void ExpectRange(double start, double end, double expectedStart, double expectedEnd) {
    EXPECT_NEAR(start, expectedStart, 1e-12);
    EXPECT_NEAR(end, expectedEnd, 1e-12);
  }
  // The surface passes through the middle of each section's arc.
  static void ExpectMiddles(const QelSurface* fillet, const std::vector<QelMathPoint>& middles) {
    // Middle k is expected at the fraction k / last of the u range, so the sections must be evenly
    // spaced in u and there must be at least two of them. The middle of the arc is taken at half
    // the v range.
    const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
    const double last = static_cast<double>(middles.size()) - 1;
    for (std::size_t k = 0; k < middles.size(); ++k) {
      const double u = u0 + (u1 - u0) * static_cast<double>(k) / last;
      EXPECT_LE(fillet->EvalPoint(fillet->CreateParam(u, (v0 + v1) / 2)).DistanceTo(middles[k]), 1e-9) << k;
    }
  }
};

// Between the planes z = 0 and y = 0, also far away.
TEST_F(QelFilletShapesTest, IsACylinderBetweenPlanes) {
  for (const double far : {0.0, 1e5}) {
    SCOPED_TRACE(far);
    const unsigned before = GetCount();
    // The offset moves the centre in all three coordinates, so for 1e5 the planes touched are z =
    // 1e5 and y = 1e5. The sections lie 40 and 60 apart, so the fit can't count on even steps.
    const QelTestSections sections({0, 40, 100}, [&](const QelTestNumber& u) {
      return QelTestArc{{u + far, 5 + far, 5 + far}, {0, 0, -1}, {0, -1, 0}, 5, 0, QelPIBY2};
    });
    QelFilletSurface* const fillet = Make(sections, QelFilletRegular, 5);
    const auto* const cylinder = Held<QelCylinder>(fillet);
    ASSERT_NE(cylinder, nullptr);
    // The cylinder counts angles in its own axis system: the quarter turn from 0 to pi/2 in the
    // sections comes out as 1.5 pi to 2 pi.
    ExpectRange(cylinder->GetStartAngle(), cylinder->GetEndAngle(), 1.5 * QelPI, 2 * QelPI);
    EXPECT_TRUE(ImplOf(fillet).AreSupportsSwapped());
    EXPECT_NEAR(cylinder->GetRadius(), 5, 1e-10);
    EXPECT_EQ(fillet->GetFilletOrientation(), -1);
    factory->Remove(fillet, 0);
    // Removing the fillet must take along what was created for it. Only the supports made for the
    // test may stay behind, and any other leftover object would raise the count.
    EXPECT_EQ(GetCount(), before + 2 * kTestSupports);  // with their lines
  }
}

TEST_F(QelFilletShapesTest, IsAConeWhereTheRadiusGrowsEvenly) {
  // In a corner of a quarter turn, from radius 5 to 15 and back.
  for (const bool shrinks : {false, true}) {
    SCOPED_TRACE(shrinks);
    const QelTestSections sections({0, 50, 100}, [&](const QelTestNumber& u) {
      // From 0 to 100 the radius goes from 5 to 15, or from 15 to 5 when it shrinks. Both have
      // radius 10 at u = 50, so one check in the middle serves both.
      const QelTestNumber radius = shrinks ? u * -0.1 + 15 : u * 0.1 + 5;
      return QelTestArc{{u, 0, 0}, {0, 1, 0}, {0, 0, 1}, radius, 0, QelPIBY2};
    });
    QelFilletSurface* const fillet = Make(sections, QelFilletRegular, -1);
    const auto* const cone = Held<QelCone>(fillet);
    ASSERT_NE(cone, nullptr);
    EXPECT_EQ(ImplOf(fillet).IsAxisSwapped(), shrinks);
    EXPECT_EQ(ImplOf(fillet).AreSupportsSwapped(), shrinks);
    // The start radius is the small one in both directions, because the axis is turned around when
    // the radius shrinks.
    EXPECT_NEAR(cone->GetStartRadius(), 5, 1e-12);
    // The apex is where the radius reaches zero: 0.1 * u + 5 = 0 gives u = -50, and 15 - 0.1 * u =
    // 0 gives u = 150.
    EXPECT_NEAR(cone->GetApex().DistanceTo({shrinks ? 150. : -50., 0, 0}), 0, 1e-10);
    QelSurParam param;
    // The point lies at the angle 0.3 on the arc at u = 50, which is inside the quarter turn. Its
    // parameter is looked up rather than assumed, since the cone may run against the sections.
    fillet->GetParam({50, 10 * std::cos(0.3), 10 * std::sin(0.3)}, param);
    EXPECT_NEAR(fillet->GetRadius(param), 10, 1e-10);
  }
}

TEST_F(QelFilletShapesTest, IsATorusAroundABoss) {
  // At the foot of a cylinder of radius 40 on a plane: the ball's centre runs on a circle of radius 45.
  const QelTestBall ball{QelMathPlane(), 45, 0, 5, QelPIBY2, QelPI};
  QelFilletSurface* const fillet = Make(QelTestSections({0, 1, 3}, ball), QelFilletRegular, 5);
  const auto* const torus = Held<QelTorus>(fillet);
  ASSERT_NE(torus, nullptr);
  EXPECT_NEAR(torus->GetMajorRadius(), 45, 1e-12);
  EXPECT_EQ(torus->GetMinorRadius(), 5);
  const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
  // The u parameter is a length on the circle of the centres: 3 rad times 45 is 135.
  EXPECT_NEAR(u1 - u0, 135, 1e-11);
  // The v parameter is a length on the tube: the angles pi and 1.5 pi times the minor radius 5
  // give 5 pi and 7.5 pi.
  ExpectRange(v0, v1, 15.707963267948966, 23.561944901923449);
}

// The first section comes back as the last one. There and back again on one half is no ring.
TEST_F(QelFilletShapesTest, IsAWholeTorusFromAFewSections) {
  const QelTestBall ball{
      QelMathPlane(QelMathPoint(7, 8, 9), QelMathVector(0.6, 0.8, 0), QelMathVector(0, 0, 1)),
      45,
      0,
      5,
      QelPIBY2,
      QelPI};
  for (const int count : {3, 4, 5}) {
    // A miss of 2e-9 rad is 9e-8 in length at radius 45, far more than the 1e-10 allowed below.
    // The range must therefore be closed to exactly one turn and not just copied from the
    // sections.
    for (const double beyond : {0.0, 2e-9}) {  // rad, where the last section misses the first
      const QelFilletSurface* const fillet =
          Make(QelTestSections(Spread(0.4, 0.4 + 2 * QelPI + beyond, count), ball));
      ASSERT_NE(Held<QelTorus>(fillet), nullptr) << count;
      EXPECT_NEAR(fillet->GetLimits().GetRangeU().GetLength(), 2 * QelPI * 45, 1e-10)
          << count << ", " << beyond;
    }
  }
  // The angle t * (2 - t) * pi is 0, pi and 0 at the three sections. First and last section
  // coincide as on a whole ring, but the ball turns back at the middle one, which only the
  // derivatives show.
  const QelTestSections back({0, 1, 2},
                             [&](const QelTestNumber& t) { return ball(t * (t * -1.0 + 2) * QelPI); });
  EXPECT_NE(Held<QelGenericFillet>(Make(back)), nullptr);
}

// Two sections, between which the edge or the radius swings out by 1 and comes back.
TEST_F(QelFilletShapesTest, IsNoCylinderOrConeWhereItSwingsOut) {
  for (const bool isRadius : {false, true}) {
    const QelTestSections sections({0, 1}, [&](const QelTestNumber& t) {
      // The swing 16 * t^2 * (1 - t)^2 has value 0 and slope 0 at both ends and is 1 at t = 0.5.
      // Positions and first derivatives at the two sections therefore fit the simple shape, and
      // only the second derivatives speak against it.
      const QelTestNumber rest = t * -1.0 + 1, swing = t * t * rest * rest * 16;
      const QelTestNumber zero = 0, radius = isRadius ? t * 5 + 5 + swing : QelTestNumber(5);
      return QelTestArc{{t * 100, isRadius ? zero : swing, 0}, {0, 1, 0}, {0, 0, 1}, radius, 0, QelPIBY2};
    });
    const QelFilletSurface* const fillet = Make(sections, QelFilletRegular, -1);
    ASSERT_NE(Held<QelGenericFillet>(fillet), nullptr) << isRadius;
    // At t = 0.5 the radius is 2.5 + 5 + 1 = 8.5 when the radius swings. Otherwise the centre is
    // at y = 1 and the radius stays 5, which gives 6.
    ExpectPoint(fillet, 0.5, 0, {50, isRadius ? 8.5 : 6, 0}, 1e-9);
  }
}

// Two sections along an ellipse, evenly about its vertex: ends and tangents fit a circle too.
TEST_F(QelFilletShapesTest, IsNoTorusAlongAnEllipse) {
  const QelTestSections sections({-0.3, 0.3}, [](const QelTestNumber& t) {
    // The centre runs on an ellipse with the half axes 60 and 40, and (40 sin t, 60 cos t) is its
    // outward normal before it is scaled to length 1.
    const QelTestNumber x = sin(t) * 40, y = cos(t) * 60, square = x * x + y * y;
    const double value = square.orders[0], root = std::sqrt(value);
    // Applies s^(-1/2) with its first two derivatives, -1/2 * s^(-3/2) and 3/4 * s^(-5/2), so that
    // the unit normal carries correct derivatives into d1 and d2.
    const QelTestNumber unit = square.Apply(1 / root, -0.5 / (value * root), 0.75 / (value * value * root));
    return QelTestArc{
        {sin(t) * 60, cos(t) * 40, 0}, {x * unit, y * unit, 0}, {0, 0, 1}, 5, QelPI, 1.5 * QelPI};
  });
  const QelFilletSurface* const fillet = Make(sections);
  ASSERT_NE(Held<QelGenericFillet>(fillet), nullptr);
  // At the vertex the centre is (0, 40, 0) and the arc starts at the angle pi, against the normal,
  // so the point is at y = 40 - 5 = 35. No section lies there, hence the wider tolerance.
  ExpectPoint(fillet, 0, 0, {0, 35, 0}, 1e-5);
}

// Sections on a circle, a line or a ball, between which the edge waves, also by little on a great length, or
// the arc does.
TEST_F(QelFilletShapesTest, IsWhatWavesBetweenItsSections) {
  const auto wavy = [](const QelTestNumber& u) {
    // At every quarter turn cos(4u) is 1, so all sections have the path radius 46.5 and no radial
    // slope. Halfway between them the radius drops to 43.5.
    const QelTestNumber radius = cos(u * 4.0) * 1.5 + 45;
    return QelTestArc{
        {cos(u) * radius, sin(u) * radius, 0}, {cos(u), sin(u), 0}, {0, 0, 1}, 5, QelPIBY2, QelPI};
  };
  const auto straight = [](const QelTestNumber& u) {
    // The sine is zero at whole numbers, so all sections lie on the x axis. In between the edge
    // leaves it by 0.01 on a length of 2000, which must still count as no line.
    return QelTestArc{{u * 2000, sin(u * QelPI) * 0.01, 0}, {0, 1, 0}, {0, 0, 1}, 5, 0, QelPIBY2};
  };
  const auto ring = [](double radius, double opening) {
    return [=](const QelTestNumber& u) {
      // The wave is zero at every quarter turn but has the slope 2 or -2 there. Depending on the
      // arguments, it moves the ball's radius or the end of the arc between the sections.
      const QelTestNumber wave = sin(u * 2.0);
      return QelTestArc{
          {cos(u) * 40, sin(u) * 40, 0}, {cos(u), sin(u), 0}, {0, 0, 1}, wave * radius + 5, QelPIBY2,
          wave * opening + QelPI};
    };
  };
  const auto ball = [](double radius, double opening, double height) {
    return [=](const QelTestNumber& u) {
      // The wave is 0 with slope 0 at u = 0, pi/4 and pi/2, and reaches 1 halfway between. The
      // sections thus repeat one and the same ball, while in between it grows to 6, opens to 1.3
      // or rises by 1.
      const QelTestNumber wave = cos(u * 8.0) * -0.5 + 0.5;
      return QelTestArc{{0, 0, wave * height}, {0, 0, 1}, {cos(u), sin(u), 0},
                        wave * radius + 5,     0,         wave * opening + 1};
    };
  };
  const double quarter = QelPIBY2;
  const std::vector<double> quarters{0, quarter, 2 * quarter, 3 * quarter}, eighths{0, quarter / 2, quarter};
  struct Case {
    const char* name;
    QelTestSections sections;
    int configuration = QelFilletRegular;
  };
  for (const Case& c :
       {Case{"wavy ring", {quarters, wavy}}, Case{"line", {{0, 1}, straight}},
        Case{"longer line", {{0, 1, 2, 3}, straight}},
        Case{"ring whose radius waves", {quarters, ring(1, 0)}},
        Case{"ring whose arc opens further", {quarters, ring(0, 0.3)}},
        Case{"ball that grows", {eighths, ball(1, 0, 0)}, QelFilletDegenerated1},
        Case{"ball whose arc opens further", {eighths, ball(0, 0.3, 0)}, QelFilletDegenerated1},
        Case{"ball that rises", {eighths, ball(0, 0, 1)}, QelFilletDegenerated1}}) {
    SCOPED_TRACE(c.name);
    EXPECT_NE(Held<QelGenericFillet>(Make(c.sections, c.configuration)), nullptr);
  }
}

// On the floor, around a corner that it touches all the time. Sections along a cylinder on a plane repeat the
// centre's path, and the mark that tells so goes when the torus was found by it.
TEST_F(QelFilletShapesTest, IsATorusAroundACorner) {
  const QelTestSections narrow({0, 0.4, 1.2}, [](const QelTestNumber& u) {
    // The centre runs at distance 5 around the z axis and the first direction points back to that
    // axis, so the first contact is (0, 0, 5) for every u. The second contact runs on the floor on
    // a circle of radius 5.
    const QelTestNumber x = cos(u), y = sin(u);
    return QelTestArc{{x * 5, y * 5, 5}, {x * -1, y * -1, 0}, {0, 0, -1}, 5, 0, QelPIBY2};
  });
  QelPlane* const floor = factory->CreatePlane(QelMathPlane());
  QelGeometry* const corner = factory->CreateCartesianPoint(0, 0, 5);
  QelGeometry* const contact = factory->CreatePCircle(5, floor->CreateParam(0, 0), 0, 1.2, floor);
  for (const bool repeatsPath : {false, true}) {
    SCOPED_TRACE(repeatsPath);
    QelTestSections s = narrow;
    if (repeatsPath) {
      // Values and both derivatives are widened alike, because the factory refuses sets whose
      // widths differ.
      for (QelMathSetOfPointsND* const set : {&s.values, &s.d1, &s.d2}) {
        QelMathSetOfPointsND wide(13);
        for (int k = 0; k < 3; ++k) {
          double section[13];
          std::copy_n(set->GetPoint(k), 10, section);
          // The centre's three numbers start at offset 6, as passed to the factory below. Their
          // copy fills 10 to 12, behind the ten numbers that each section has already.
          std::copy_n(section + 6, 3, section + 10);
          wide.AddPoint(section);
        }
        *set = wide;
      }
    }
    int orientation = 0;
    const QelFilletSurface* const fillet =
        factory->CreateFilletSurface(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9,
                                     QelFilletDegenerated1 | (repeatsPath ? QelFilletPlaneCylinder : 0), 5.0,
                                     corner, floor, 1, 1, corner, contact, orientation);
    const auto* const torus = Held<QelTorus>(fillet);
    ASSERT_NE(torus, nullptr);
    // The major radius equals the ball's radius, so the tube just reaches the torus axis, and that
    // is where the corner lies.
    EXPECT_EQ(torus->GetMajorRadius(), 5);
    EXPECT_EQ(ImplOf(fillet).GetConfiguration(), QelFilletDegenerated1);
    QelGeometry *atCorner = nullptr, *none = nullptr;
    const QelCrvParam* const whole = nullptr;
    // The first trace has shrunk to the corner, so its border must come out as a point and not as
    // a curve.
    fillet->CreateBorders(factory.get(), QelBorder1, &atCorner, &none, &none, &none, whole, whole, whole,
                          whole, 0);
    const auto* const point = QelCast<const QelPoint>(atCorner);
    ASSERT_NE(point, nullptr);
    EXPECT_LE(point->GetMathPoint().DistanceTo({0, 0, 5}), 1e-12);
  }
}

// Both halves of a tube fit the ends of half-round arcs. The one that turns about the direction of travel is
// taken, so that a groove goes on when it bends.
TEST_F(QelFilletShapesTest, GoesOnAroundTheSameSideOfAGroove) {
  const QelTestBall bend{QelMathPlane(), 45, 0, 5, 0, QelPI};
  QelFilletSurface* const ring = Make(QelTestSections({0, 1, 2}, bend), QelFilletRegular, 5);
  const QelTestSections line({0, 5, 9}, [&](const QelTestNumber& u) {
    // The line goes in the y direction and ends at (45, 0, 0), where the ring begins. Its arc
    // opens by 1e-10 more than a half turn, so the shorter way between the two contacts would lead
    // over z = 5, on the wrong side.
    return QelTestArc{{45, u - 9, 0}, {1, 0, 0}, {0, 0, -1}, 5, 0, QelPI + 1e-10};
  });
  QelFilletSurface* const straight = Make(line, QelFilletRegular, 5);
  EXPECT_NE(Held<QelTorus>(ring), nullptr);
  EXPECT_NE(Held<QelCylinder>(straight), nullptr);
  for (QelFilletSurface* const fillet : {ring, straight}) {
    const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
    // The middle of the arc tells the two halves of the tube apart: it is at z = -5 on the half
    // wanted and at z = 5 on the other.
    EXPECT_NEAR(fillet->EvalPoint(fillet->CreateParam((u0 + u1) / 2, (v0 + v1) / 2)).GetZ(), -5, 1e-8);
  }
}

// One contact stays in a point, but the ball moves on.
TEST_F(QelFilletShapesTest, IsNoSphereWhenTheBallMoves) {
  // On the plane z = 0, touching (0, 0, 4) while the centre runs on a circle at z = 5.
  const double reach = std::sqrt(24);
  std::vector<QelMathPoint> middles;
  const QelTestSections sections({0, 0.5, 1}, [&](const QelTestNumber& u) {
    const QelTestNumber x = cos(u), y = sin(u);
    const double half = 0.5 * std::acos(0.2), turn = std::acos(0.2);
    // The fixed point is 5 away from the centre, since 24 + 1 = 25. Going 5 along the first
    // direction takes away the whole reach and lowers z by 1, to (0, 0, 4).
    QelTestArc arc{{x * reach, y * reach, 5}, {x * (-reach / 5), y * (-reach / 5), -0.2}, {}, 5, 0, turn};
    for (int k = 0; k < 3; ++k) {  // from the fixed point down to the plane
      const QelTestNumber down = k == 2 ? -1.0 : 0.0;
      const auto i = static_cast<std::size_t>(k);
      // Takes from the downward direction its part along the first one, whose cosine is 0.2, and
      // scales the rest to length 1. The angle turn then leads exactly to the contact on the
      // plane.
      arc.second[i] = (down - arc.first[i] * 0.2) * (1 / std::sin(turn));
    }
    QelMathVector arm;
    for (int k = 0; k < 3; ++k) {
      const auto i = static_cast<std::size_t>(k);
      arm[k] = 5 * (std::cos(half) * arc.first[i].orders[0] + std::sin(half) * arc.second[i].orders[0]);
    }
    // The middles are gathered while the sections are being made. ExpectMiddles relies on one
    // entry for each section, in their order, and on the even steps 0, 0.5 and 1.
    middles.push_back(QelMathPoint(reach * x.orders[0], reach * y.orders[0], 5) + arm);
    return arc;
  });
  const QelFilletSurface* const fillet = Make(sections, QelFilletDegenerated1);
  EXPECT_FALSE(fillet->GetGeometricRep()->IsATypeOf(QelSphere::TypeCode));
  ExpectMiddles(fillet, middles);
}

// Around a fixed contact the other one runs on a circle about a tilted axis, which is no great circle.
TEST_F(QelFilletShapesTest, IsNoSphereWhereItsBorderIsASmallCircle) {
  const auto contactAt = [](const QelTestNumber& u) {
    // The contact circles at 0.9 rad around an axis tilted by 0.3 from z. It starts 1.2 rad away
    // from the fixed contact on z and never comes nearer than 0.6, so the divisions by the sine
    // below can't fail.
    const double tilt = 0.3, opening = 0.9;
    const QelTestNumber x = cos(u) * std::sin(opening), up = std::cos(opening);
    return QelTestTriple{x * std::cos(tilt) + up * std::sin(tilt), sin(u) * std::sin(opening),
                         up * std::cos(tilt) - x * std::sin(tilt)};
  };
  const QelFilletSurface* const fillet =
      Make(QelTestSections(
               {0, 1},
               [&](const QelTestNumber& u) {
                 const QelTestTriple contact = contactAt(u);
                 const double z = contact[2].orders[0], out = std::sqrt(1 - z * z);
                 // The opening of the arc is the angle between z and the contact. It is passed on
                 // with the two derivatives of acos, because a changing opening is all that sets
                 // these sections apart from a sphere patch with a constant one.
                 const QelTestNumber angle = contact[2].Apply(std::acos(z), -1 / out, -z / (out * out * out));
                 const QelTestNumber sine = sin(angle);
                 const double s = sine.orders[0];
                 const QelTestNumber inverse = sine.Apply(1 / s, -1 / (s * s), 2 / (s * s * s));
                 // Centre, radius and first contact all stay fixed. Dividing the horizontal part
                 // of the contact by the sine makes it a unit vector, as the arc needs.
                 return QelTestArc{{0, 0, 0}, {0, 0, 1}, {contact[0] * inverse, contact[1] * inverse, 0},
                                   5,         0,         angle};
               }),
           QelFilletDegenerated1);
  EXPECT_FALSE(fillet->GetGeometricRep()->IsATypeOf(QelSphere::TypeCode));
  QelMathPoint middle;
  for (int k = 0; k < 3; ++k) middle[k] = 5 * contactAt(0.5)[static_cast<std::size_t>(k)].orders[0];
  const double contactV = fillet->GetLimits().GetRangeV().GetHigh();
  EXPECT_LT(fillet->EvalPoint(fillet->CreateParam(0.5, contactV)).DistanceTo(middle), 1e-2);
}

// On a flat in the axis of a bore of radius 50, with a radius that grows from 5 to 10 and is flat at both
// ends.
TEST_F(QelFilletShapesTest, IsNoConeWhenTheRadiusStartsFlat) {
  const QelTestSections sections({0, 100}, [](const QelTestNumber& u) {
    // The centre is as high above the flat as its radius and 50 - radius away from the axis, so
    // out^2 = (50 - radius)^2 - radius^2. Radius 5 gives the root of 2000, radius 10 the root of
    // 1500. Both are plain doubles, so their derivatives are zero and the ends are flat.
    const double radius = u.orders[0] == 0 ? 5 : 10, out = std::sqrt(50 * (50 - 2 * radius));
    const double angle = std::atan2(radius, out);  // of the contact on the bore
    // The arc starts downwards on the flat and passes the y direction at pi/2. The contact on the
    // bore lies above the centre by the angle added.
    return QelTestArc{{u, out, radius}, {0, 0, -1}, {0, 1, 0}, radius, 0, QelPIBY2 + angle};
  });
  const QelFilletSurface* const fillet = Make(sections, QelFilletRegular, -1);
  ASSERT_NE(Held<QelGenericFillet>(fillet), nullptr);
  const QelSurParam end = fillet->CreateParam(100, 1);
  EXPECT_NEAR(static_cast<const QelGenericFillet*>(fillet->GetGeometricRep())->GetRadius(end), 10, 1e-9);
}

// At both ends the sections are at rest. That changes nothing of the shape.
TEST_F(QelFilletShapesTest, StartsAndEndsAtRest) {
  const QelTestBall line{QelMathPlane(), 0, 100, 5, 0.3, 1.9}, ring{QelMathPlane(), 45, 0, 5, 0.3, 1.9};
  const auto grow = [&](const QelTestNumber& t) {
    QelTestArc arc = line(t);
    // The ball travels as on the line while its radius goes from 5 to 10. This is linear in t, so
    // the shape is a cone however t itself depends on the fillet's parameter.
    arc.radius = t * 5 + 5;
    return arc;
  };
  const auto turn = [](double sense) {
    return [sense](const QelTestNumber& t) {
      return QelTestArc{{0, 0, 0}, {0, 0, 1}, {cos(t * sense), sin(t * sense), 0}, 5, 0, QelPIBY2};
    };
  };
  struct Case {
    const char* name;
    QelGeometricType held;
    std::function<QelTestArc(const QelTestNumber& t)> arc;
    int configuration = QelFilletRegular;
  };
  for (const Case& c : {Case{"line", QelCylinder::TypeCode, line}, Case{"growing", QelCone::TypeCode, grow},
                        Case{"ring", QelTorus::TypeCode, ring},
                        Case{"patch", QelSphere::TypeCode, turn(1), QelFilletDegenerated1},
                        Case{"patch, backwards", QelSphere::TypeCode, turn(-1), QelFilletDegenerated1}}) {
    for (const int count : {2, 4}) {
      SCOPED_TRACE(std::string(c.name) + " through " + std::to_string(count));
      const QelFilletSurface* const fillet =
          Make(QelTestSections(Spread(0, 1, count),
                               [&](const QelTestNumber& u) { return c.arc(u * u * (u * -2.0 + 3)); }),
               c.configuration);
      EXPECT_TRUE(fillet->GetGeometricRep()->IsATypeOf(c.held));
      for (const double t : {0.0, 0.4, 1.0}) {  // the middles of some arcs
        const QelTestArc arc = c.arc(t);
        const double radius = arc.radius.orders[0],
                     angle = 0.5 * (arc.startAngle.orders[0] + arc.endAngle.orders[0]);
        QelMathPoint middle;
        for (int k = 0; k < 3; ++k) {
          const auto i = static_cast<std::size_t>(k);
          middle[k] = arc.centre[i].orders[0] + radius * (std::cos(angle) * arc.first[i].orders[0] +
                                                          std::sin(angle) * arc.second[i].orders[0]);
        }
        QelSurParam param;
        // The fillet's u is not the t of the arc: with four sections, u = 1/3 belongs to t = 7/27.
        // So the point is searched on the surface instead of being evaluated at t.
        ASSERT_NE(fillet->GetParam(middle, param, fillet->GetLimits()), QelSolutionNone) << t;
        EXPECT_LE(fillet->EvalPoint(param).DistanceTo(middle), 1e-9) << t;
      }
    }
  }
}

TEST_F(QelFilletShapesTest, RefusesSectionsThatDontFitTogether) {
  const QelTestBall line{QelMathPlane(), 0, 1, 5, 0.3, 1.9};
  const QelTestSections whole({0, 4, 9}, line), part({0, 4}, line);
  QelTestSections shorter = whole, wider = whole;
  // One set of sections has three values but only two first derivatives. The other one has values
  // 11 wide while the derivatives stay 10 wide. Both must give the same error code.
  shorter.d1 = part.d1;
  wider.values = QelMathSetOfPointsND(11);
  for (int k = 0; k < 3; ++k) {
    double section[11] = {};
    std::copy_n(whole.values.GetPoint(k), 10, section);
    wider.values.AddPoint(section);
  }
  for (const QelTestSections* const sections : {&shorter, &wider})
    EXPECT_EQ(ErrorCodeOf([&] { Make(*sections); }), 0x20008u);
}

// The arcs of tri-tangent fillets go on beyond trace 2, by as much again.
TEST_F(QelFilletShapesTest, GoesOnToTheThirdSupport) {
  const double degree = QelPI / 180;
  // The arc opens by 130 degrees from the first contact to the second. Gone on by as much again it
  // spans 260 degrees.
  const QelTestBall ball{QelMathPlane(), 40,           0, 3,
                         -200 * degree,  -330 * degree};  // against the tube's angles
  const QelTestSections ring({0, 1, 2}, ball);
  const QelFilletSurface* const torus = MakeTriTangent(ring);
  ASSERT_NE(Held<QelTorus>(torus), nullptr);
  const auto [u0, v0, u1, v1] = torus->GetLimits().GetExtremities();
  // The limits are lengths on the tube of radius 3: 200 degrees is 10.47 and 200 + 260 = 460
  // degrees is 24.09.
  ExpectRange(v0, v1, 10.471975511965978, 24.085543677521749);
  // 460 degrees is the same direction as 100 degrees, which gives the end point in the plane of
  // the first section.
  const double end = 100 * degree;
  ExpectPoint(torus, u0, v1, {40 + 3 * std::cos(end), 0, 3 * std::sin(end)}, 1e-9);

  const QelTestSections growing({0, 1, 2}, [&](const QelTestNumber& u) {
    QelTestArc arc = ball(u);
    arc.radius = u * 0.2 + 3;
    return arc;
  });
  const QelFilletSurface* const generic = MakeTriTangent(growing);
  ASSERT_NE(Held<QelGenericFillet>(generic), nullptr);
  const double lastV = generic->GetLimits().GetRangeV().GetHigh();
  double low, high;
  // The creation limits cover only what the sections describe. The surface's own v range must
  // reach twice as far.
  static_cast<const QelGenericFillet*>(generic->GetGeometricRep())->GetCreationLimitsV(low, high);
  EXPECT_NEAR(lastV, 2 * high, 1e-12);
  // The part beyond the sections still has to lie on the ball: its distance from the centre is 3 +
  // 0.2 * u, so 3.4 at u = 2.
  for (const double u : {0.0, 1.0, 2.0})
    EXPECT_NEAR(generic->EvalPoint(generic->CreateParam(u, lastV)).DistanceTo(ball.GetCentre(u)), 3 + 0.2 * u,
                1e-9);
}

// Behind the opening the sections tell where the third contact lies. Where it wanders, nothing simple fits.
TEST_F(QelFilletShapesTest, IsGenericWhereTheThirdContactWanders) {
  const QelTestSections narrow({0, 4, 9}, QelTestBall{QelMathPlane(), 0, 1, 5, 0.3, 1.4});
  for (const double slope : {0.0, 0.1}) {
    QelTestSections s = narrow;
    for (QelMathSetOfPointsND* const set : {&s.values, &s.d1, &s.d2}) {
      QelMathSetOfPointsND wide(12);
      for (int k = 0; k < 3; ++k) {
        double section[12] = {};
        std::copy_n(set->GetPoint(k), 10, section);
        // One of the two added numbers moves along with the parameter, and d1 gets the matching
        // slope while d2 stays zero. With slope 0 the extra numbers are constant and the cylinder
        // must still be found.
        if (set == &s.values) section[10] = slope * s.params.GetPoint(k)[0];
        if (set == &s.d1) section[10] = slope;
        wide.AddPoint(section);
      }
      *set = wide;
    }
    EXPECT_EQ(MakeTriTangent(s)->GetGeometricRep()->IsATypeOf(QelCylinder::TypeCode), slope == 0) << slope;
  }
}

// Three supports that open evenly: an arc that goes around to the third one fits no cone.
TEST_F(QelFilletShapesTest, IsNoConeBetweenThreeSupports) {
  const QelTestSections sections({0, 50, 100}, [](const QelTestNumber& u) {
    // The radius grows from 5 to 15 as on a cone. As a tri-tangent arc the quarter turn goes on to
    // a half turn.
    return QelTestArc{{u, 0, 0}, {0, 1, 0}, {0, 0, 1}, u * 0.1 + 5, 0, QelPIBY2};
  });
  Held<QelCone>(Make(sections));
  Held<QelGenericFillet>(MakeTriTangent(sections));
}

// --- Balls between real surfaces

QelTestNumber sqrt(const QelTestNumber& x) {
  // Passes the root with its first and second derivative: for 4 these are 2, 0.25 and -0.03125.
  // The argument must be positive, as both derivatives divide by the root.
  const double root = std::sqrt(x.orders[0]);
  return x.Apply(root, 0.5 / root, -0.25 / (root * x.orders[0]));
}
// Passes 1/x with the derivatives -1/x^2 and 2/x^3, for instance 0.5, -0.25 and 0.25 at x = 2.
// Zero is not allowed.
QelTestNumber invert(const QelTestNumber& x) {
  const double reciprocal = 1 / x.orders[0], square = reciprocal * reciprocal;
  return x.Apply(reciprocal, -square, 2 * square * reciprocal);
}
// Both derivatives divide by the sine, so the cosine must stay strictly between -1 and 1.
QelTestNumber acos(const QelTestNumber& x) {
  const double c = x.orders[0], s = std::sqrt(1 - c * c);
  return x.Apply(std::acos(c), -1 / s, -c / (s * s * s));
}

// The arc of a ball that touches two surfaces in the given directions, which are unit vectors.
QelTestArc TouchAt(const QelTestTriple& center, const QelTestNumber& radius, const QelTestTriple& first,
                   const QelTestTriple& second) {
  // The dot product is the cosine of the opening only because both directions have length 1. They
  // must not be parallel, since the sine is divided by below.
  const QelTestNumber cosine = first[0] * second[0] + first[1] * second[1] + first[2] * second[2];
  const QelTestNumber angle = acos(cosine), sine = sin(angle);
  QelTestArc arc{center, first, {}, radius, 0, angle};
  for (std::size_t k = 0; k < 3; ++k) {
    // Removes the part along the first direction, so that the angle 0 points to the first contact
    // and the full angle to the second. For the directions down and -y the cosine is 0, and the
    // second one stays as it is.
    const QelTestNumber across = second[k] - cosine * first[k];
    arc.second[k] = across * sine.Apply(1 / sine.orders[0], -1 / std::pow(sine.orders[0], 2),
                                        2 / std::pow(sine.orders[0], 3));
  }
  return arc;
}

// The ball's centre and contacts are where closed formulas tell, and its radius too. The borders lie on the
// supports and on the fillet, which is tangent to both.
TEST_F(QelFilletShapesTest, TouchesBothSupports) {
  const QelMathVector x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  QelSurface* const floor = factory->CreatePlane(QelMathPlane());
  const auto wallAt = [&](double at) {
    return factory->CreatePlane(QelMathPlane(QelMathPoint(0, at, 0), x, z));
  };
  const auto cylinderAbout = [&](const QelMathVector& a, const QelMathVector& b, const QelMathVector& axis,
                                 double radius) {
    return factory->CreateCylinder(QelMathAxis(QelMathO, a, b, axis), radius, -200, 200, 0, 2 * QelPI);
  };
  QelSurface* const dome = factory->CreateSphere(QelMathAxis(QelMathPoint(0, 0, 20), x, y, z), 30, 0,
                                                 2 * QelPI, -QelPIBY2, QelPIBY2);
  const QelTestTriple down{0, 0, -1};
  struct Case {
    const char* name;
    QelGeometricType held;
    QelSurface *support1, *support2;
    std::vector<double> places;
    std::function<QelTestArc(const QelTestNumber& u)> arc;
    int tool = QelConstantFillet;
  };
  for (const Case& c : {
           Case{"two planes", QelCylinder::TypeCode, floor, wallAt(0), Spread(0, 100, 3),
                [&](const QelTestNumber& u) {
                  return TouchAt({u, 5, 5}, 5, down, {0, -1, 0});
                }},
           Case{"two planes, the radius vanishes and comes back", QelGenericFillet::TypeCode, floor,
                wallAt(0), Spread(0, 20, 5),
                [&](const QelTestNumber& u) {
                  // The radius is 5 at both ends and 0 at u = 10, which is one of the five
                  // sections. The directions to the contacts are given apart from the radius, so
                  // the arc is defined there too.
                  const QelTestNumber radius = (u - 10) * (u - 10) * 0.05;
                  return TouchAt({u, radius, radius}, radius, down, {0, -1, 0});
                },
                QelVariableFillet},
           Case{"two planes, up to a curve on the floor", QelGenericFillet::TypeCode, floor, wallAt(0),
                Spread(0, 20, 5),
                [&](const QelTestNumber& u) {
                  const QelTestNumber radius = u * u * 0.01 + 5;
                  return TouchAt({u, radius, radius}, radius, down, {0, -1, 0});
                },
                QelHoldCurveFillet},
           Case{"three planes", QelCylinder::TypeCode, wallAt(-5), wallAt(5), Spread(0, 100, 3),
                [&](const QelTestNumber& u) {
                  // The ball has radius 5 between walls 10 apart and also rests on the floor. The
                  // arc runs from the first wall to the floor, and the way on by as much again
                  // ends on the second wall.
                  return TouchAt({u, 0, 5}, 5, {0, -1, 0}, down);
                },
                QelTriTangentFillet},
           Case{"plane and cylinder", QelTorus::TypeCode, floor, cylinderAbout(x, y, z, 40), Spread(0, 2, 4),
                [&](const QelTestNumber& u) {
                  return TouchAt({cos(u) * 45, sin(u) * 45, 5}, 5, down, {cos(u) * -1, sin(u) * -1, 0});
                }},
           Case{"plane and sphere", QelTorus::TypeCode, floor, dome, Spread(0, 2, 4),
                [&](const QelTestNumber& u) {
                  // The ball's centre is 30 + 5 = 35 away from the centre of the dome and 15 below
                  // it, so it runs on a circle whose radius is the root of 1000.
                  const double out = std::sqrt(35. * 35 - 15 * 15);
                  return TouchAt({cos(u) * out, sin(u) * out, 5}, 5, down,
                                 {cos(u) * (-out / 35), sin(u) * (-out / 35), 15. / 35});
                }},
           // The centre is 5 away from both: y^2 + z^2 = 25^2 and x^2 + z^2 = 45^2.
           Case{"two cylinders", QelGenericFillet::TypeCode, cylinderAbout(y, z, x, 20),
                cylinderAbout(z, x, y, 40), Spread(0.2, 0.8, 25),
                [&](const QelTestNumber& u) {
                  const QelTestNumber h = sin(u) * 25, out = sqrt(h * h * -1 + 45 * 45);
                  return TouchAt({out, cos(u) * 25, h}, 5, {0, cos(u) * -1, sin(u) * -1},
                                 {out * (-1. / 45), 0, h * (-1. / 45)});
                }},
           // Contacts 6 apart, and u is the radius: the cosine of the opening is 1 - 6^2 / (2 * u^2), and
           // also z^2 / ((20 + u) * (40 + u)).
           Case{"two cylinders, with a constant chord", QelGenericFillet::TypeCode,
                cylinderAbout(y, z, x, 20), cylinderAbout(z, x, y, 40), Spread(5, 5.8, 25),
                [&](const QelTestNumber& u) {
                  // Starts from z^2 = r1 * r2 * (1 - 18 / u^2). At u = 5 this is 25 * 45 * 0.28 =
                  // 315, and the other two coordinates then follow from the distances r1 and r2 to
                  // the cylinder axes.
                  const QelTestNumber r1 = u + 20, r2 = u + 40, square = r1 * r2 * (invert(u * u) * -18 + 1);
                  const QelTestNumber h = sqrt(square), out = sqrt(r2 * r2 - square),
                                      y1 = sqrt(r1 * r1 - square);
                  const QelTestNumber s1 = invert(r1) * -1, s2 = invert(r2) * -1;
                  return TouchAt({out, y1, h}, u, {0, y1 * s1, h * s1}, {out * s2, 0, h * s2});
                },
                QelConstantChordalFillet},
       }) {
    SCOPED_TRACE(c.name);
    const QelFilletSurface* const fillet =
        QelMakeTestFillet(*factory, QelTestSections(c.places, c.arc), QelMakeTestTool(*factory, c.tool));
    EXPECT_TRUE(fillet->GetGeometricRep()->IsATypeOf(c.held));
    QelGeometry* borders[4] = {};
    const QelCrvParam* const whole = nullptr;
    fillet->CreateBorders(factory.get(), QelBorder1 | QelBorder2, &borders[0], &borders[1], &borders[2],
                          &borders[3], whole, whole, whole, whole, 0);
    const QelPCurve* const tracks[] = {QelCast<const QelPCurve>(borders[0]),
                                       QelCast<const QelPCurve>(borders[1])};
    ASSERT_TRUE(tracks[0] && tracks[1]);
    const double first = c.places.front(), last = c.places.back();
    // Most of these 15 places lie between the sections, so it is the course in between that is
    // checked. The ratio 0.5 meets the place where the radius vanishes.
    for (const double ratio : Spread(0, 1, 15)) {
      SCOPED_TRACE(ratio);
      const QelTestArc arc = c.arc(QelTestNumber::Variable(first + ratio * (last - first)));
      const double radius = arc.radius.orders[0];
      // From one contact (0) to the other (1). Arcs between three supports go on by as much again.
      const double opening = arc.endAngle.orders[0] * (c.tool == QelTriTangentFillet ? 2 : 1);
      // Gives the point on the exact arc at a share of the opening: 0 and 1 are the contacts, 0.5
      // is the middle.
      const auto placeAt = [&](double share) {
        const double p = radius * std::cos(share * opening), q = radius * std::sin(share * opening);
        QelMathPoint place;
        for (int k = 0; k < 3; ++k) {
          const auto i = static_cast<std::size_t>(k);
          place[k] = arc.centre[i].orders[0] + p * arc.first[i].orders[0] + q * arc.second[i].orders[0];
        }
        return place;
      };
      double u = 0, v = 0;
      for (int side = 0; side < 2; ++side) {
        SCOPED_TRACE(side);
        QelCrvParam param;
        // The same ratio is used on both borders and on the exact arc, so the borders must also
        // run at the same pace as the sections and not just have the right shape.
        param.SetParam(ratio, tracks[side]->GetLimits());
        const QelMathPoint point = tracks[side]->EvalPoint(param);
        EXPECT_LE(point.DistanceTo(placeAt(side)), 1e-8);
        const QelSurface* const support = side == 0 ? c.support1 : c.support2;
        QelSurParam onSupport;
        ASSERT_NE(support->GetParam(point, onSupport), QelSolutionNone);
        EXPECT_LE(support->EvalPoint(onSupport).DistanceTo(point), 1e-8);
        const QelSurParam onFillet = tracks[side]->EvalPointUV(param);
        // The cross product vanishes when the normals are parallel, no matter which way either of
        // them points.
        EXPECT_LE((fillet->EvalNormal(onFillet) ^ support->EvalNormal(onSupport)).Norm(), 1e-8);
        // Adds up the mean of both borders' places in the fillet's parameters, which is the middle
        // of the arc at this ratio.
        u += 0.5 * onFillet.GetParamU();
        v += 0.5 * onFillet.GetParamV();
      }
      ExpectPoint(fillet, u, v, placeAt(0.5), 1e-8);
      EXPECT_NEAR(fillet->GetRadius(fillet->CreateParam(u, v)), radius, 1e-8);
    }
  }
}

}  // namespace
