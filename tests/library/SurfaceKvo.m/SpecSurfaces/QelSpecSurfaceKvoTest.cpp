/*
 * Checks surfaces that are made from a definition: a strip that leaves a curve on a surface, or
 * the edge between two surfaces, at an angle and for a length. Create hands the definition to the
 * factory's protected interface, Edge builds a straight edge with a known answer, and Data reads
 * back what a surface keeps. Some tests compare points with values worked out by hand, others
 * move, copy, cut or renumber and then look at the definition again. It has to follow such
 * changes, so that the same surface comes out when it is made anew.
 */
#include "platform/interfaces/QelSpecSurface.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <memory>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceKvo.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

QelSpecSurface* Create(QelGeoFactory& factory, QelSpecSurfaceDef* definition) {
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateSpecSurface(definition);
}

// Two planes meet along the first direction of the given one, which is the first of them. The second p-curve
// runs the other way.
struct Edge {
  QelPCurve *first, *second;
  QelIntCurve* curve;

  Edge(QelGeoFactory& factory, const QelMathPlane& plane, double length) {
    QelMathVector u, v;
    plane.GetDirections(u, v);
    QelPlane* const floor = factory.CreatePlane(plane);
    // The wall's own axes are u ^ v and u, so the edge lies along its second parameter and the
    // p-curve goes from (0, length) to (0, 0). In space that is from the far end back to the
    // origin, against the first p-curve.
    QelPlane* const wall = factory.CreatePlane(QelMathPlane(plane.GetOrigin(), u ^ v, u));
    first = factory.CreatePLine(floor->CreateParam(0, 0), floor->CreateParam(length, 0), floor);
    second = factory.CreatePLine(wall->CreateParam(0, length), wall->CreateParam(0, 0), wall);
    curve = factory.CreateIntCurve(first, second);
  }
  // Empty limits take the whole curve. With an angle of 0, the 0.5 makes the surface halve the
  // angle of the edge.
  QelSpecBissectorSurfaceDef* Bisect(const QelCrvLimits& limits, double angle, double length) const {
    return new QelSpecBissectorSurfaceDef(curve, first, second, limits, angle, length, 0.5);
  }
};

TEST(QelSpecSurfaceKvoTest, IsASurface) {
  constexpr QelSurfaceAbilities abilities = {
      .findsParams = false, .findsMotions = false, .measuresLines = false};
  {
    SCOPED_TRACE("along a curve");
    QelCheckSurfaces(
        [](QelGeoFactory& factory, const QelMathPlane& frame, double size) {
          QelMathVector x, y;
          frame.GetDirections(x, y);
          QelSurface* const cylinder = factory.CreateCylinder(QelMathAxis(frame.GetOrigin(), x, y, x ^ y),
                                                              0.4 * size, 0, size, 0.3, 4);
          const auto [u0, v0, u1, v1] = cylinder->GetLimits().GetExtremities();
          // From one corner of the parameter range to the opposite one, so the curve climbs the
          // cylinder while it turns around it.
          QelPCurve* const curve =
              factory.CreatePLine(cylinder->CreateParam(u0, v0), cylinder->CreateParam(u1, v1), cylinder);
          return Create(factory, new QelSpecBissectorSurfaceDef(curve, {}, 20, 0.3 * size));
        },
        abilities);
  }
  {
    SCOPED_TRACE("along an edge");
    QelCheckSurfaces(
        [](QelGeoFactory& factory, const QelMathPlane& frame, double size) {
          return Create(factory, Edge(factory, frame, size).Bisect({}, 0, 0.5 * size));
        },
        abilities);
  }
}

class QelSpecSurfaceTest : public QelClassTest {
 protected:
  struct Data {
    QelEdgeCurve* edge;
    QelPCurve *first, *second;
    QelCrvLimits limits;
    double length, angle;

    // The cast relies on the tests using definitions of this one class. The limits are read out
    // once, so a Data shows a single moment and has to be made again after a change.
    explicit Data(const QelSpecSurface* surface) {
      const auto& definition = static_cast<const QelSpecBissectorSurfaceDef&>(*surface->GetDefinition());
      definition.GetBissectorData(edge, first, second, limits);
      length = definition.GetLength();
      angle = definition.GetAngle();
      EXPECT_EQ(definition.GetSurface(), surface->GetGeometricRep());
    }
  };

  // Of three arcs, from 2 to 30.
  QelPSpline* CreatePSpline(QelSurface* support) {
    QelMathSetOfPointsND params(1), places(2), tangents(2), seconds(2);
    // Samples of y = 10 + 0.05 t^2 with its derivatives 0.1 t and 0.1. The arcs are 2 to 5, 5 to
    // 12 and 12 to 30, so parameter 10 is on arc 2 and 20 on arc 3.
    for (const double t : {2, 5, 12, 30}) {
      params.AddPoint(&t);
      places.AddPoint(std::array{t, 10 + 0.05 * t * t}.data());
      tangents.AddPoint(std::array{1.0, 0.1 * t}.data());
      seconds.AddPoint(std::array{0.0, 0.1}.data());
    }
    return factory->CreatePSpline(&params, &places, &tangents, &seconds, 0, 1, support);
  }

  // Made together with the fixture, so the base class must have its factory by then.
  const Edge edge{*factory, QelMathPlane(), 100};
};

// As far from the one plane as from the other.
TEST_F(QelSpecSurfaceTest, HalvesTheAngleOfAnEdge) {
  const QelSpecSurface* const surface = Create(*factory, edge.Bisect({}, 0, 10));
  // A point 10 away from the edge is 10 / sqrt(2) = sqrt(50) from both planes, and one 4 away is 4
  // / sqrt(2) = sqrt(8) from them.
  ExpectPoint(surface, 30, 10, {30, std::sqrt(50), std::sqrt(50)}, 1e-12);
  ExpectPoint(surface, 70, 4, {70, std::sqrt(8), std::sqrt(8)}, 1e-12);
}

// Two equal spheres meet in a circle, and the plane of that circle is as far from the one as from the other.
TEST_F(QelSpecSurfaceTest, HalvesTheAngleBetweenSpheres) {
  const auto createSide = [&](double z, double startLatitude, double endLatitude) {
    QelSurface* const sphere = factory->CreateSphere(QelMathAxis({0, 0, z}, QelMathI, QelMathJ, QelMathK), 5,
                                                     0, 2, startLatitude, endLatitude);
    const auto [u0, v0, u1, v1] = sphere->GetLimits().GetExtremities();
    // The common circle is the upper border of the lower sphere's part and the lower border of the
    // upper one's.
    const double v = z < 0 ? v1 : v0;
    return factory->CreatePLine(sphere->CreateParam(u0, v), sphere->CreateParam(u1, v), sphere);
  };
  // With radius 5 and centres 3 away from the middle, the spheres meet where sin(latitude) = 3 /
  // 5, in a circle of radius sqrt(25 - 9) = 4.
  const double latitude = std::asin(0.6);
  QelPCurve *const lower = createSide(-3, 0, latitude), *const upper = createSide(3, -latitude, 0);
  const QelSpecSurface* const surface = Create(
      *factory,
      new QelSpecBissectorSurfaceDef(factory->CreateIntCurve(lower, upper), lower, upper, {}, 0, 7, 0.5));
  const auto [u0, v0, u1, v1] = surface->GetLimits().GetExtremities();
  for (const double ratio : {0.0, 0.3, 0.77, 1.0}) {
    for (const double v : {0.0, 3.0, 7.0}) {
      // The strip goes outwards in the plane z = 0, so v adds to the radius 4. The angle is taken
      // from the share of the u range, which may have any length.
      const QelMathPoint expected((4 + v) * std::cos(2 * ratio), (4 + v) * std::sin(2 * ratio), 0);
      ExpectPoint(surface, u0 + ratio * (u1 - u0), v, expected, 1e-4);
    }
  }
}

TEST_F(QelSpecSurfaceTest, GoesIntoAnotherModelWithAllThatItStandsOn) {
  auto model = std::make_unique<QelFactoryOwner>(QelCreateKvoContainer(0, 1.0));
  const QelCrvLimits limits(10, 60, nullptr);
  QelSpecSurface* const surface = Create(**model, Edge(**model, QelMathPlane(), 100).Bisect(limits, 0, 10));
  QelTransfoManager manager(QelMathTransformation(QelMathO, 2), factory.get(), QelMovedCopies);
  // Lets the parameters grow with the size: the length 10 becomes 20, and the limits 10 and 60
  // become 20 and 120.
  manager.SetIsoSimilitudeFixed(true);
  manager.Add(surface, nullptr);
  manager.Run();
  const auto* const copy = static_cast<const QelSpecSurface*>(manager.ReadImage(surface));
  // The image is fetched before this, as the surface goes away with its model. From here on the
  // copy can only use what came along into the other factory.
  model.reset();
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  // The same must hold for the moved surface and for the one that its tag finds in a duplicate of
  // the container.
  for (const QelSpecSurface* const each :
       {copy, QelCast<const QelSpecSurface>(loaded->FindObjectFromTag(copy->GetTag()))}) {
    ASSERT_NE(each, nullptr);
    const Data data(each);
    EXPECT_EQ(data.length, 20);
    ExpectEnds(data.limits, 20, 120);
    EXPECT_LE(data.first->EvalPoint(data.limits.GetLow()).DistanceTo({20, 0, 0}), 1e-12);
    ExpectPoint(each, 60, 20, {60, std::sqrt(200), std::sqrt(200)}, 1e-12);
  }
}

TEST_F(QelSpecSurfaceTest, OutlivesTheModelOfItsCurves) {
  auto model = std::make_unique<QelFactoryOwner>(QelCreateKvoContainer(0, 1.0));
  const QelSpecSurface* const surface =
      Create(*factory, Edge(**model, QelMathPlane(), 100).Bisect({}, 0, 10));
  // Only the curves were in this model, the surface is in the other, so it must be possible to
  // evaluate it without them.
  model.reset();
  ExpectPoint(surface, 30, 10, {30, std::sqrt(50), std::sqrt(50)}, 1e-12);
}

// The definition would make the moved surface again.
TEST_F(QelSpecSurfaceTest, KeepsADefinitionThatFitsAfterMotions) {
  const QelMathTransformation mirror(QelMath3x3Matrix({-2, 0, 0}, {0, 2, 0}, {0, 0, 2}), {3, 0, 0});
  QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 20, 0, 100, 0, 4);
  QelSurface* const plane = factory->CreatePlane(QelMathPlane());
  for (QelSurface* const support : {cylinder, plane}) {
    for (const bool isCopied : {false, true}) {
      SCOPED_TRACE(support->IsA());
      QelPCurve* const curve = CreatePSpline(support);
      const QelCrvLimits limits(10, 20, isCopied ? curve->GetParamReference() : nullptr);
      QelSpecSurface* const surface = Create(*factory, new QelSpecBissectorSurfaceDef(curve, limits, 25, 5));
      // Taken before the motion, which in place changes the surface itself.
      const QelMathPoint corner = mirror * surface->EvalPoint(surface->CreateParam(10, 5));
      QelTransfoManager manager(mirror, factory.get(), isCopied ? QelMovedCopies : QelMovedInPlace);
      manager.SetIsoSimilitudeFixed(isCopied);  // then parameters, and with them the curve's arcs, grow
      manager.Add(surface, nullptr);
      manager.Run();
      const auto* const moved = static_cast<const QelSpecSurface*>(manager.ReadImage(surface));
      const Data data(moved);
      const QelSpecSurface* const again =
          Create(*factory, new QelSpecBissectorSurfaceDef(data.first, data.limits, data.angle, data.length));
      double nearest = 1;
      // The mirror may exchange the two ends, so the corner is looked for at both. The 1 that the
      // search starts from only has to be greater than the tolerance.
      for (const double end : data.limits.GetExtremities())
        nearest =
            std::min(nearest, again->EvalPoint(again->CreateParam(end, data.length)).DistanceTo(corner));
      EXPECT_LE(nearest, 1e-9);
    }
  }
}

// A mirror turns the normal of the ground, but not that of the cylinder that stands on it.
TEST_F(QelSpecSurfaceTest, FitsAnEdgeOfWhichOneNormalTurnedAround) {
  QelSurface *const ground = factory->CreatePlane(QelMathPlane()), *const cylinder = factory->CreateCylinder(
                                                                       QelMathAxis(), 20, 0, 50, 0, 2);
  QelPCurve* const onGround = factory->CreatePCircle(20, ground->CreateParam(0, 0), 0, 2, ground);
  // The lower border of the cylinder, which is the same arc of radius 20 as the circle on the
  // ground.
  QelPCurve* const onCylinder =
      factory->CreatePLine(cylinder->CreateParam(0, 0),
                           cylinder->CreateParam(cylinder->GetLimits().GetRangeU().GetHigh(), 0), cylinder);
  QelIntCurve* const edgeCurve = factory->CreateIntCurve(onGround, onCylinder);
  for (const double length : {5, -5}) {
    QelSpecSurface* const surface = Create(
        *factory, new QelSpecBissectorSurfaceDef(edgeCurve, onGround, onCylinder, {}, 10, length, 0.3));
    QelTransfoManager manager({QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}), {3, 0, 0}}, factory.get(),
                              QelMovedCopies);
    manager.Add(surface, nullptr);
    manager.Run();
    const auto* const moved = static_cast<const QelSpecSurface*>(manager.ReadImage(surface));
    // A duplicate, so that the two surfaces don't share one definition. What is made from it has
    // to lie where the motion put the first surface.
    const QelSpecSurface* const again = Create(*factory, moved->GetDefinition()->Duplicate());
    const auto [u0, v0, u1, v1] = moved->GetLimits().GetExtremities();
    for (const double ratio : {0.0, 0.4, 1.0}) {
      const double u = u0 + ratio * (u1 - u0);
      ExpectPoint(again, u, 5, moved->EvalPoint(moved->CreateParam(u, 5)), 1e-6);
    }
  }
}

TEST_F(QelSpecSurfaceTest, FollowsWhatIsInUse) {
  QelSpecSurface* const surface = Create(*factory, edge.Bisect({}, 0, 10));
  const QelSurLimits part(20, 0, 50, 10, surface->GetParamReference());
  QelKvoQueryManager collect, cut;
  // The first query records that the part from 20 to 50 needs just this stretch of the edge's
  // curve. The second one cuts, and the limits in the definition shrink to the same stretch.
  surface->PropagateQuery(nullptr, part, collect);
  QelCrvLimits inUse;
  ASSERT_TRUE(collect.GetRecordedCurveLimits(edge.curve, inUse));
  ExpectEnds(inUse, 20, 50);
  cut.QueryKind = QelKvoCutLimits;
  surface->PropagateQuery(nullptr, part, cut);
  ExpectEnds(Data(surface).limits, 20, 50);
}

// The limits are kept with the numbers of the curve's arcs, which a cleaning changes.
TEST_F(QelSpecSurfaceTest, FollowsArcsThatAreNumberedAnew) {
  QelPCurve* const curve = CreatePSpline(factory->CreatePlane(QelMathPlane()));
  auto* const definition = new QelSpecBissectorSurfaceDef(curve, {10, 20, nullptr}, 0, 5);
  definition->SetConstraint(1, 1, {}, {}, {}, {});
  const QelSpecSurface* const surface = Create(*factory, definition);
  ExpectEnds(Data(surface).limits, 10, 2, 20, 3);
  QelKvoObject& object = *surface->GetImplKvo();
  QelListPtrQelIKvoObject sensitive;
  EXPECT_EQ(object.IsIndexOffsetSensitive(sensitive), 1);
  ASSERT_EQ(sensitive.Size(), 1);
  // The curve is the one object whose arc numbers matter to this surface. The list counts from 1.
  EXPECT_EQ(sensitive[1], curve);
  // An offset of -1 turns the arc numbers 2 and 3 into 1 and 2, so the limits are read anew
  // afterwards.
  object.UpdateAfterCleanNegativeOffsets(curve, -1);
  const QelCrvLimits shifted = Data(surface).limits;
  EXPECT_EQ(shifted.GetLow().GetArcNumber(), 1);
  EXPECT_EQ(shifted.GetHigh().GetArcNumber(), 2);
  // What is asked of limits depends on whether lines were given at an end.
  const auto query = [](const QelSpecSurface* made) {
    return QelImplOf<const QelSpecSurfaceKvo>(*made).QueryLimitsManagement(nullptr);
  };
  // The constraint that was set on the definition adds 8 to the 1 that a surface without one
  // returns.
  EXPECT_EQ(query(surface), 9u);
  EXPECT_EQ(query(Create(*factory, edge.Bisect({}, 0, 10))), 1u);
}

TEST_F(QelSpecSurfaceTest, KeepsItsLimitsWhenAnArcIsDivided) {
  QelPSpline* const curve = CreatePSpline(factory->CreatePlane(QelMathPlane()));
  const QelSpecSurface* const surface =
      Create(*factory, new QelSpecBissectorSurfaceDef(curve, {10, 20, nullptr}, 0, 5));
  // A point of the same parabola: 10 + 0.05 * 9 = 10.45 at 3. It divides arc 1 into 2 to 3 and 3
  // to 5, so later arcs count one more, while the limits stay at 10 and 20.
  const double place[] = {3, 10.45}, tangent[] = {1, 0.3}, second[] = {0, 0.1};
  EXPECT_TRUE(curve->InsertPoint(1, 3, place, tangent, second, 0, 1));
  ExpectEnds(Data(surface).limits, 10, 3, 20, 4);
}

TEST_F(QelSpecSurfaceTest, RefusesADefinitionWithoutSurface) {
  const unsigned count = GetCount();
  // No definition and an empty one have different error codes, and neither may leave an object
  // behind.
  EXPECT_EQ(ErrorCodeOf([&] { Create(*factory, nullptr); }), 0x20001u);
  EXPECT_EQ(ErrorCodeOf([&] { Create(*factory, new QelSpecBissectorSurfaceDef); }), 0x20002u);
  EXPECT_EQ(GetCount(), count);
}

}  // namespace
