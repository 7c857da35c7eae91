/*
 * Checks surfaces that consist of straight lines, either between two curves or leaning from one
 * curve at a draft angle. CreateArc supplies splines whose parameters are lengths, so that
 * expected points can be worked out by hand. Surfaces of many sizes and places go through
 * QelCheckSurfaces, while the fixture's ring serves for exact points, normals, limits and motions.
 * On all of them u runs along the curves and v along the lines. Refused input must leave the
 * number of objects as it was.
 */
#include "platform/interfaces/QelRuledSurface.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestProfiles.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Part of a circle about the plane's origin, through evenly spread points, over the length of the arc.
QelSplineCurve* CreateArc(QelGeoFactory& factory, const QelMathPlane& plane, double radius, double angle,
                          int count) {
  QelMathVector u, v;
  plane.GetDirections(u, v);
  QelMathSetOfPointsNDWithVectors points(3);
  std::vector<double> params;
  // Needs a count of at least 2, because the angle is divided into count - 1 steps. With 3 points
  // on a quarter circle of radius 100, the parameters are 0, 25 pi and 50 pi.
  for (int i = 0; i < count; ++i) {
    const double a = i * angle / (count - 1);
    QelMathVector point = (plane.GetOrigin() - QelMathO) + radius * (std::cos(a) * u + std::sin(a) * v);
    // A unit vector, because the parameter is a length: a longer or shorter tangent would not fit
    // it.
    QelMathVector tangent = std::cos(a) * v - std::sin(a) * u;
    points.AddPoint(&point[0], &tangent[0]);
    params.push_back(radius * a);
  }
  return factory.CreateSplineCurve(&points, params.data());
}

TEST(QelRuledSurfaceKvoTest, IsASurface) {
  constexpr QelSurfaceAbilities abilities = {.findsParams = false, .findsMotions = false};
  {
    SCOPED_TRACE("between two curves");
    QelCheckSurfaces(
        [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          // The arcs stand at v = 0.1 and v = 1.2 while the surface goes from 0 to 1.3, so its
          // lines extend past both curves.
          const QelMathPlane above(plane.GetOrigin() + 0.4 * size * plane.GetNormal(), plane.GetNormal(),
                                   plane.EvalPoint(1, 0.3) - plane.GetOrigin());
          return factory.CreateRuledSurface(CreateArc(factory, plane, 0.5 * size, 2, 4), 0.1, 0,
                                            CreateArc(factory, above, 0.3 * size, 2, 4), 1.2, 1.3);
        },
        abilities);
  }
  {
    SCOPED_TRACE("with an apex");
    QelCheckSurfaces(
        [](QelGeoFactory& factory, const QelMathPlane& plane, double given) {
          // A tenth of a millimetre, 1000 km away: there, points are too coarse for lines to meet in one.
          const double size = std::max(given, 100.0);
          // The radius falls from 0.5 to 0.25 of the size between v = 0 and v = 1, so it reaches 0
          // at v = 2, the end of the surface. For size 100 these are 50, 25 and 0.
          return factory.CreateRuledSurface(CreateArc(factory, plane, 0.5 * size, 1.5, 3), 0, 0,
                                            CreateArc(factory, plane, 0.25 * size, 1.5, 3), 1, 2);
        },
        abilities);
  }
}

TEST(QelRuledSurfaceKvoTest, IsASurfaceAroundAClosedCurve) {
  QelCheckSurfaces(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        return factory.CreateRuledSurface(factory.CreateCircle(0.5 * size, plane),
                                          QelMathDirection(plane.GetNormal()), 20, -0.1 * size, 0.3 * size,
                                          nullptr, nullptr);
      },
      {.findsParams = false, .findsMotions = false});
}

class QelRuledSurfaceTest : public QelClassTest {
 protected:
  // Between quarters of a circle of radius 100, at v = 0, and one of radius 50, at v = 50.
  QelRuledSurface* CreateRing(double endV = 50) {
    return factory->CreateRuledSurface(CreateArc(*factory, QelMathPlane(), 100, QelPIBY2, 3), 0, 0,
                                       CreateArc(*factory, QelMathPlane(), 50, QelPIBY2, 3), 50, endV);
  }
};

TEST_F(QelRuledSurfaceTest, RulesCurvesWithParametersOfTheirOwn) {
  const QelRuledSurface* const ring = CreateRing();
  // Halfway between the first two points of the outer curve, so at 22.5 degrees. The spline passes
  // there at a radius of about 99.902 rather than 100, hence 92.297 and not 92.388. At v = 50 the
  // same u gives half of this, although the inner curve was made with 6.25 pi at that place.
  ExpectPoint(ring, 12.5 * QelPI, 0, {92.297344, 38.230812, 0}, 1e-6);
  ExpectPoint(ring, 12.5 * QelPI, 50, {46.148672, 19.115406, 0}, 1e-6);
  EXPECT_EQ(QelWriteRecord(*ring).size(), 385u);

  QelCurve *a, *b;
  double vA, vB;
  ring->GetCurves(factory.get(), a, vA, b, vB);
  EXPECT_EQ(vA, 0);
  EXPECT_EQ(vB, 50);
  for (int k = 0; k <= 50; ++k) {
    const double u = k * QelPI;
    ExpectPoint(a, u, ring->EvalPoint(ring->CreateParam(u, vA)), 1e-12);
    ExpectPoint(b, u, ring->EvalPoint(ring->CreateParam(u, vB)), 1e-12);
  }
}

TEST_F(QelRuledSurfaceTest, HasItsNormalWhereAllLinesMeet) {
  const QelRuledSurface* const ring = CreateRing(100);
  // At v = 100 the radius is 0 and the derivative along u vanishes, so a cross product of
  // derivatives gives no normal there. It still has to be the same as elsewhere.
  for (const double v : {0.0, 60.0, 100.0}) {
    const QelMathDirection normal = ring->EvalNormal(ring->CreateParam(40, v));
    EXPECT_LE((normal - QelMathVector(0, 0, 1)).Norm(), 1e-9) << v;
  }
}

TEST_F(QelRuledSurfaceTest, StaysUnboundedWhenItsParametersGrow) {
  QelRuledSurface* const ring = CreateRing();
  const auto [startU, startV, endU, endV] = ring->GetMaxLimits().GetExtremities();
  ring->SetLimits(QelSurLimits(startU, -20, endU, endV, ring->GetParamReference()));
  for (const double ratio : {0.5, 3.0}) {
    QelTransfoManager manager(QelMathTransformation(QelMathO, ratio), factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(true);
    auto* const copy = static_cast<QelSurface*>(manager.ReadImage(ring));
    // The start of v is a real bound and is scaled, from -20 to -10 or -60. The end of v is still
    // the greatest limit and has to stay as it was. Setting the copy's own limits again shows that
    // it accepts them.
    ExpectLimits(copy, ratio * startU, -20 * ratio, ratio * endU, endV);
    copy->SetLimits(copy->GetLimits());
  }
}

TEST_F(QelRuledSurfaceTest, RulesASplineThatWasExtendedInFront) {
  QelSplineCurve* const outer = CreateArc(*factory, QelMathPlane(), 100, QelPIBY2, 3);
  const double params[] = {-10, 0}, points[][3] = {{100, -10, 0}, {100, 0, 0}},
               tangents[][3] = {{0, 1, 0}, {0, 1, 0}};
  QelMathSetOfPointsND sets[] = {QelMathSetOfPointsND(1), QelMathSetOfPointsND(3), QelMathSetOfPointsND(3)};
  for (int i = 0; i < 2; ++i) {
    sets[0].AddPoint(&params[i]);
    sets[1].AddPoint(points[i]);
    sets[2].AddPoint(tangents[i]);
  }
  // The added arc from -10 to 0 ends in the point and tangent with which the curve starts. It
  // makes 4 points out of 3, as many as the inner curve has. Parameter 0 stays at (100, 0, 0), so
  // the point at 12.5 pi is the one of the plain ring.
  outer->Extrapol(&sets[0], &sets[1], &sets[2], nullptr, 0, 1, 2);
  const QelSurface* const surface =
      factory->CreateRuledSurface(outer, 0, 0, CreateArc(*factory, QelMathPlane(), 50, QelPIBY2, 4), 50, 50);
  ExpectPoint(surface, 12.5 * QelPI, 0, {92.297344, 38.230812, 0}, 1e-6);
}

// The curvature jumps in the middle of the curve.
TEST_F(QelRuledSurfaceTest, LeansFromACurveAtADraftAngle) {
  const double knots[] = {0, 10, 20};
  // The double knot at 10 leaves a curve of degree 3 one continuous derivative, so the second can
  // jump there from 0 to 1/20. The multiplicities add up to 10, which takes 10 - 4 = 6 poles.
  const int multiplicities[] = {4, 2, 4};
  // (t, max(0, t - 10)^2 / 40, 0)
  const double poles[][2] = {{0, 0}, {10. / 3, 0}, {20. / 3, 0}, {40. / 3, 0}, {50. / 3, 5. / 6}, {20, 2.5}};
  QelMathSetOfPoints set(6);
  for (int i = 0; i < 6; ++i) set.SetPoint(QelMathPoint(poles[i][0], poles[i][1], 0), i);
  QelCurve* const curve = factory->CreateNurbsCurve(QelKnotVector(3, false, 3, knots, multiplicities), 0, set,
                                                    nullptr, QelKeepKnots, 0);
  ExpectPoint(curve, 15, {15, 25. / 40, 0}, 1e-12);
  const QelSurface* surface =
      factory->CreateRuledSurface(curve, QelMathDirection(0, 0, 1), 7, -10, 25, nullptr, nullptr);
  // At u = 8 the curve is still straight, and the line leans by 7 degrees: 25 sin 7 = 3.0467
  // sideways and 25 cos 7 = 24.8137 against the given direction.
  ExpectPoint(surface, 8, 25, {8, -3.046734, -24.813654}, 5e-4);
  ExpectLimits(surface, 0, -10, 20, 25);

  // A helix turns too often on its greatest range.
  const QelCurve* const helix =
      factory->CreateHelix(QelMathLine(QelMathO, QelMathVector(0, 0, 1)), {10, 0, 0}, 0, 12, 5, 1, 0);
  surface = factory->CreateRuledSurface(helix, QelMathDirection(0, 0, 1), 5, -1, 3, nullptr, nullptr);
  ExpectLimits(surface, 0, -1, 120, 3);
}

TEST_F(QelRuledSurfaceTest, RefusesWhatCantBeRuled) {
  const QelCurve* const three = CreateArc(*factory, QelMathPlane(), 100, 1, 3);
  const QelCurve* const four = CreateArc(*factory, QelMathPlane(), 50, 1, 4);
  const QelCurve* const circle = factory->CreateCircle(10, QelMathPlane());
  const unsigned count = GetCount();
  const auto rule = [&](const QelCurve* second, double vB, double endV) {
    return ErrorCodeOf([&] { factory->CreateRuledSurface(three, 0, 0, second, vB, endV); });
  };
  // The first call puts both curves at v = 0, the second asks for a range from 0 down to -1, the
  // third pairs 3 points with 4, and the last a spline with a circle.
  EXPECT_EQ(rule(three, 0, 1), 0x20002u);
  EXPECT_EQ(rule(three, 1, -1), 0x20002u);
  EXPECT_EQ(rule(four, 1, 1), 0x20002u);
  EXPECT_EQ(rule(circle, 1, 1), 0x20002u);
  const auto lean = [&](double angle, double startV, double endV) {
    return ErrorCodeOf([&] {
      factory->CreateRuledSurface(circle, QelMathDirection(0, 0, 1), angle, startV, endV, nullptr, nullptr);
    });
  };
  EXPECT_EQ(lean(90, -1, 1), 0x20002u);
  EXPECT_EQ(lean(5, 1, 1), 0x20002u);
  EXPECT_EQ(GetCount(), count);
}

}  // namespace
