/*
 * Checks an offset surface that holds a reference, a signed distance and a geometry with the shape
 * of the offset, through evaluation, moves, edits, cuts, locks and records. The tests either let
 * the factory find the held geometry from limits or pass one in; then they change the reference,
 * the held geometry or the offset and compare points, limits or object counts. The usual measure
 * is the reference's point plus the distance times its normal, but a geometry put in by hand
 * decides the shape by itself. Values such as a place or a count are read before the change that
 * they are compared with.
 */
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvo.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <initializer_list>
#include <thread>
#include <utility>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

const QelMathDirection kUp(0, 0, 1);

class QelOffsetSurfaceKvoTest : public QelClassTest {
 protected:
  QelCylinder* CreateCylinder(double radius) {
    return factory->CreateCylinder(QelMathAxis(), radius, 0, 10, 0, Qel2PI);
  }
  // Turning u and v together about z leaves u x v = (0, 0, 1) for any angle, so only the
  // parameters of the plane turn, not the side that its normal points to.
  QelPlane* CreatePlane(double height, double angle = 0) {
    const QelMathVector u(std::cos(angle), std::sin(angle), 0), v(-std::sin(angle), std::cos(angle), 0);
    return factory->CreatePlane(QelMathPlane({0, 0, height}, u, v));
  }
  static int GetLocks(const QelSurface* surface) {
    int count = 0;
    surface->GetImplKvo()->IsLocked(&count);
    return count;
  }
};

TEST_F(QelOffsetSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        QelSurface* const plane = made.CreatePlane(frame);
        const QelSurLimits limits(-0.3 * size, -0.5 * size, 0.5 * size, 0.1 * size, nullptr);
        return made.CreateOffsetSurface(0.1 * size, plane, limits);
      },
      {.invariantMotions = 2});
  QelCheckSurfaces(
      [](QelGeoFactory& made, const QelMathPlane& frame, double size) -> QelSurface* {
        QelMathVector x, y;
        frame.GetDirections(x, y);
        QelSurface* const cylinder =
            made.CreateCylinder(QelMathAxis(frame.GetOrigin(), x, y, x ^ y), 0.4 * size, 0, size, 0.3, 4);
        QelSurface* const offset =
            QelGeoFactoryProtected::GetFactoryProtectedInterface(&made)->CreateProcOffsetSurface(
                0.1 * size, cylinder, {});
        return made.CreateOffsetSurface(0.1 * size, offset, QelSurLimits());
      },
      {.findsParams = false});
}

// A small turn counts far away.
TEST_F(QelOffsetSurfaceKvoTest, ParametersFollowATurnedPlane) {
  QelPlane* const plane = CreatePlane(0);
  const QelOffsetSurface* const turned = factory->CreateOffsetSurface(5, plane, CreatePlane(5, 0.0008));
  QelSurParam param;
  // The held plane is turned by 0.0008, so the point above u = 1000 has u = 1000 cos 0.0008 =
  // 999.99968 and v = -1000 sin 0.0008 = -0.79999991 there. Passing the parameters on unchanged
  // would miss the point by 0.8.
  turned->GetOffsetParam(plane->CreateParam(1000, 0), param);
  EXPECT_NEAR(param.GetParamU(), 999.99968, 1e-8);
  EXPECT_NEAR(param.GetParamV(), -0.79999991, 1e-8);
  // Input and output are the same object, so the conversion has to read both parameters before it
  // writes either.
  turned->GetReferenceParam(param, param);
  EXPECT_NEAR(param.GetParamU(), 1000, 1e-9);
  EXPECT_NEAR(param.GetParamV(), 0, 1e-9);

  const QelOffsetSurface* const other = factory->CreateOffsetSurface(5, plane, CreatePlane(5, QelPI / 6));
  QelPLine* const line = factory->CreatePLine(plane->CreateParam(0, 0), plane->CreateParam(100, 0), plane);
  const QelPCurve* const onOffset = other->CreatePCurveOnOffset(line);
  ASSERT_NE(onOffset, nullptr);
  EXPECT_EQ(onOffset->GetSupport(), other);
  EXPECT_LE(onOffset->EvalPoint(onOffset->GetLimits().GetLow()).DistanceTo({0, 0, 5}), 1e-9);
  EXPECT_LE(onOffset->EvalPoint(onOffset->GetLimits().GetHigh()).DistanceTo({100, 0, 5}), 1e-9);
}

// A mirror turns the normal of a plane, and reverses the axis of a cylinder.
TEST_F(QelOffsetSurfaceKvoTest, KeepsItsSideWhenItMoves) {
  // The matrix scales by 3 and flips x, so its determinant is -27. The distance 2 becomes 6 in
  // size; its sign depends on the side that the normal of the moved reference points to, hence -6
  // for the plane and 6 for the cylinder.
  const QelMathTransformation motion(QelMath3x3Matrix({-3, 0, 0}, {0, 3, 0}, {0, 0, 3}), QelMathVector());
  const struct {
    QelSurface* reference;
    double offset;
  } rows[] = {{CreatePlane(0), -6}, {CreateCylinder(10), 6}};
  for (const auto& row : rows) {
    QelOffsetSurface* const offset =
        factory->CreateOffsetSurface(2, row.reference, QelSurLimits(1, 2, 5, 6, nullptr));
    // Taken before either run, since the run in place changes the offset itself. For the same
    // reason the copy comes first in the loop.
    const QelMathPoint place = motion * offset->EvalPoint(offset->CreateParam(3, 4));
    for (const bool isCopied : {true, false}) {
      QelTransfoManager manager(motion, factory.get(), isCopied ? QelMovedCopies : QelMovedInPlace);
      manager.Add(offset, nullptr);
      manager.Run();
      const auto* const moved = static_cast<const QelOffsetSurface*>(manager.ReadImage(offset));
      EXPECT_NEAR(moved->GetOffset(), row.offset, 1e-12);
      QelSurParam found, onReference;
      ASSERT_NE(moved->GetParam(place, found), QelSolutionNone);
      moved->GetReferenceParam(found, onReference);
      const QelSurface* const reference = moved->GetReference();
      // The check goes back through the parameters: from the place to the offset, from there to
      // the reference, then along its normal by the new distance. A wrong sign would end 12 away
      // from the place.
      const QelMathPoint expected =
          reference->EvalPoint(onReference) + moved->GetOffset() * reference->EvalNormal(onReference);
      EXPECT_LE(expected.DistanceTo(place), 1e-9);
    }
  }
}

// Distances add up, also from images, of which one is a cylinder inside out and the other no cylinder any
// more to those who ask.
TEST_F(QelOffsetSurfaceKvoTest, OffsetsOfImages) {
  QelMathTransformation mirror(QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}), QelMathVector());
  QelMathTransformation grow(QelMath3x3Matrix({2, 0, 0}, {0, 2, 0}, {0, 0, 2}), QelMathVector());
  auto& creator = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  for (QelMathTransformation* const map : {&mirror, &grow}) {
    QelSurface* const image = creator.CreateLinearTransfoSurface(*map, CreateCylinder(7));
    QelSurface* const first = factory->CreateOffsetSurface(2, image, QelSurLimits());
    const QelSurface* const second = factory->CreateOffsetSurface(3, first, QelSurLimits());
    // Positive when the normal of the image points away from the axis. The distances 2 and 3 then
    // widen the radius, from 7 to 12 or from 14 to 19; otherwise they narrow it, to 2 or 9.
    const double side = image->EvalNormal(image->CreateParam(0, 1)) *
                        (image->EvalPoint(image->CreateParam(0, 1)) - QelMathPoint(0, 0, 0));
    const double radius = (map == &grow ? 14 : 7) + (side > 0 ? 5 : -5);
    for (const double u : {0.0, 1.0, 4.0}) {
      const QelMathPoint point = second->EvalPoint(second->CreateParam(u, 1));
      EXPECT_NEAR(std::hypot(point.GetX(), point.GetY()), radius, 1e-12);
    }
  }
}

// Whatever happens to a swept surface and to its profile, its offset keeps the shape that it has, or it is
// the offset of what the surface is now. Nothing that was made for it stays behind.
TEST_F(QelOffsetSurfaceKvoTest, FollowsWhollyOrKeepsItsShape) {
  // One container with a profile, a surface swept from it and the offset of that surface. The
  // owner holds the objects and the pointers only refer to them, so a new model for each pair of
  // changes starts from the same state.
  struct Model {
    QelFactoryOwner owner{QelCreateKvoContainer(0, 1.0)};
    QelSplineCurve* profile = nullptr;
    QelSurface* reference = nullptr;
    QelOffsetSurface* offset = nullptr;

    void Move(std::initializer_list<QelGeometry*> objects,
              const QelMathTransformation& motion = {0.4,
                                                     QelMathLine({3, 0, 7}, QelMathVector(1, 1, 0))}) const {
      QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
      for (const QelGeometry* const object : objects) manager.Add(object, nullptr);
      manager.Run();
    }
    // The farthest that the offset is from where it should be; with a distance of 0, from the former places.
    std::vector<QelMathPoint> GetPoints(const QelSurface* surface, double distance) const {
      std::vector<QelMathPoint> points;
      for (const double u : {0.1, 0.4, 0.9}) {
        for (const double v : {0.2, 0.8}) {
          QelSurParam param;
          // The ratios are taken within the surface's own limits, so the same six places are
          // compared on the offset and on its reference as long as both cover the same part.
          param.SetParam(u, v, surface->GetLimits());
          points.push_back(surface->EvalPoint(param) + distance * QelMathVector(surface->EvalNormal(param)));
        }
      }
      return points;
    }
  };
  using Change = void (*)(Model&);
  // Lambdas without captures convert to the plain function pointer of Change. Each ordered pair of
  // the six is run for both kinds of surface, 72 models in all, because the second change can meet
  // an offset that the first has already altered.
  const std::pair<const char*, Change> changes[] = {
      {"the profile bends", [](Model& m) { m.profile->SetPoint(2, 55, 0, 11); }},
      {"the profile leaves its plane", [](Model& m) { m.profile->SetPoint(2, 50, 4, 11); }},
      {"the surface has another axis or direction",
       [](Model& m) {
         if (auto* const turned = QelCast<QelRevolutionSurface>(m.reference))
           turned->SetAxis(QelMathAxis({-9, 0, 0}, QelMathI, QelMathJ, QelMathK));
         else
           static_cast<QelTabulatedCylinder*>(m.reference)->SetDirection(QelMathDirection(1, 1, 0.3));
       }},
      {"the surface moves alone", [](Model& m) { m.Move({m.reference}); }},
      {"the surface moves with its profile",
       [](Model& m) {
         m.Move({m.reference, m.profile});
       }},
      {"both are mirrored through the profile",
       [](Model& m) {
         // The profile is drawn at y = 0, so this mirror maps it onto itself as long as it hasn't
         // left that plane, but still reverses the orientation.
         m.Move({m.reference, m.profile},
                {QelMath3x3Matrix({1, 0, 0}, {0, -1, 0}, {0, 0, 1}), QelMathVector()});
       }},
  };
  const double params[] = {0, 10, 20, 30};
  const QelMathSetOfPointsND points({QelMathPoint(50, 0, 0), {53, 0, 10}, {50, 0, 20}, {54, 0, 30}});
  for (const bool isTurned : {false, true}) {
    for (const auto& [first, changeFirst] : changes) {
      for (const auto& [second, changeSecond] : changes) {
        SCOPED_TRACE(testing::Message()
                     << (isTurned ? "turned: " : "pulled: ") << first << ", then " << second);
        Model m;
        m.profile = m.owner->CreateSplineCurve(&points, 0, 1, 2, params);
        m.reference = isTurned
                          ? static_cast<QelSurface*>(m.owner->CreateRevolutionSurface(
                                m.profile, QelMathAxis(QelMathO, QelMathI, QelMathJ, QelMathK), 0, 2))
                          : m.owner->CreateTabulatedCylinder(m.profile, QelMathDirection(0, 1, 0), 0, 20);
        m.offset = m.owner->CreateOffsetSurface(2, m.reference, m.reference->GetLimits());
        for (const Change change : {changeFirst, changeSecond}) {
          // These points are the shape that the offset may keep, so they have to be taken before
          // the change. The distance for the other comparison is read after it, because a mirror
          // can turn its sign.
          const std::vector<QelMathPoint> before = m.GetPoints(m.offset, 0);
          change(m);
          const std::vector<QelMathPoint> after = m.GetPoints(m.offset, 0),
                                          right = m.GetPoints(m.reference, m.offset->GetOffset());
          double fromBefore = 0, fromRight = 0;
          for (std::size_t i = 0; i < after.size(); ++i) {
            fromBefore = std::max(fromBefore, after[i].DistanceTo(before[i]));
            fromRight = std::max(fromRight, after[i].DistanceTo(right[i]));
          }
          // Both maxima are taken over all points before the smaller one is chosen. An offset that
          // partly stayed and partly followed makes both of them large and fails, while a minimum
          // for each point would let it pass.
          EXPECT_LE(std::min(fromBefore, fromRight), 1e-8);
        }
        const auto count = [&] {
          return QelKvoContainer::GetContainer(m.owner.get(), QelKvoOrdinary)->GetObjectCount();
        };
        // This first Init gives the offset a definite state, whatever the two changes left of it.
        // The second one differs only in the distance, so an equal count means that what was made
        // for the first is gone.
        m.offset->Init(1, m.reference, m.reference->GetLimits());
        const unsigned withOffset = count();
        m.offset->Init(3, m.reference, m.reference->GetLimits());
        EXPECT_EQ(count(), withOffset);
        m.owner->Remove(m.offset, 0);
        EXPECT_EQ(count(), withOffset - 3);  // itself, what it holds, and the profile of that
      }
    }
  }
}

// Where the distance is the radius of the reference there's an edge, beyond it a fold. The normal stays.
TEST_F(QelOffsetSurfaceKvoTest, Folds) {
  const double ends[] = {-10, 10}, width[] = {0, 4};
  const int three[] = {3, 3}, two[] = {2, 2};
  QelMathGridOfPoints poles(3, 2);  // z = x^2 / 20
  for (int j = 0; j < 2; ++j)
    for (int i = 0; i < 3; ++i) poles.SetPoint(10 * (i - 1), 4 * j, i == 1 ? -5 : 5, i, j);
  // The poles form a parabola over the knots -10 to 10, where x is u itself. At the bottom z'' =
  // 1/10, so the radius of curvature is 10.
  QelSurface* const trough =
      factory->CreateNurbsSurface(QelKnotVector(2, false, 2, ends, three),
                                  QelKnotVector(1, false, 2, width, two), 0, poles, nullptr, QelKeepKnots);
  for (const double distance : {10.0, 15.0}) {
    QelSurface* const offset = factory->CreateOffsetSurface(distance, trough, QelSurLimits());
    ExpectPoint(offset, 0, 1, {0, 1, distance});
    QelMathVector Su, Sv;
    offset->EvalFirstDeriv(offset->CreateParam(0, 1), Su, Sv);
    // Su is scaled by 1 - distance / 10: to 0 at 10, and to -0.5 at 15, where Su x Sv points down.
    // A normal with z = 1 can therefore not come from the offset's own derivatives; it has to be
    // that of the reference.
    EXPECT_LE((Su - QelMathVector(1 - distance / 10, 0, 0)).Norm(), 1e-12);
    EXPECT_EQ(offset->EvalNormal(offset->CreateParam(0, 1)).GetZ(), 1);
    ExpectPoint(factory->CreateOffsetSurface(3, offset, QelSurLimits()), 0, 1, {0, 1, distance + 3});
  }
}

// A curve of constant u or v is a line or circle where the held surface has such, between the offset's
// limits.
TEST_F(QelOffsetSurfaceKvoTest, IsoParametricCurves) {
  QelCylinder* const cylinder = CreateCylinder(10);
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(2, cylinder, cylinder->GetLimits());
  // A quarter of the full range is 90 degrees. It has to be worked out before SetLimits makes it
  // the upper end of the range.
  const QelSurParam quarter = offset->CreateParam(offset->GetLimits().GetRangeU().GetHigh() / 4, 3);
  offset->SetLimits({0, 1, quarter.GetParamU(), 8, nullptr});
  const QelCurve* const circle = offset->MakeIsoParametricCurve(QelIsoParameterV, quarter, factory.get());
  EXPECT_TRUE(circle->IsATypeOf(QelCircle::TypeCode));
  EXPECT_LE(circle->EvalPoint(circle->GetEndLimit()).DistanceTo({0, 12, 3}), 1e-12);
  const QelCurve* const line = offset->MakeIsoParametricCurve(QelIsoParameterU, quarter, factory.get());
  EXPECT_TRUE(line->IsATypeOf(QelLine::TypeCode));
  EXPECT_LE(line->EvalPoint(line->GetStartLimit()).DistanceTo({0, 12, 1}), 1e-12);
}

// A geometry that the caller made keeps its own limits around the axis.
TEST_F(QelOffsetSurfaceKvoTest, IsoParametricCurvesReachBeyondATrimmedGeometry) {
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(
      2, CreateCylinder(10), factory->CreateCylinder(QelMathAxis(), 12, 0, 10, 0, 1));
  // Parameters run with the arc length at the held radius of 12, so 24 and 36 are the angles 2 and
  // 3. The geometry was made for angles from 0 to 1 only, and the arc still has to follow the
  // limits of the offset.
  offset->SetLimits({24, 0, 36, 10, nullptr});
  const QelCurve* const arc =
      offset->MakeIsoParametricCurve(QelIsoParameterV, offset->CreateParam(24, 3), factory.get());
  EXPECT_LE(arc->EvalPoint(arc->GetStartLimit()).DistanceTo({12 * std::cos(2), 12 * std::sin(2), 3}), 1e-12);
  EXPECT_LE(arc->EvalPoint(arc->GetEndLimit()).DistanceTo({12 * std::cos(3), 12 * std::sin(3), 3}), 1e-12);
}

TEST_F(QelOffsetSurfaceKvoTest, IsCutWithItsReference) {
  const double knots[] = {0, 10, 20, 30}, x[] = {0, 5, 15, 25, 30};
  const int multiplicities[] = {3, 1, 1, 3};
  // Degree 2 with knots of multiplicity 3, 1, 1 and 3 takes 8 - 3 = 5 poles. Their places 0, 5,
  // 15, 25 and 30 are the averages of neighbouring knots, so x = u and y = v, and the patches are
  // 10 wide.
  const QelKnotVector along(2, false, 4, knots, multiplicities);
  QelMathGridOfPoints poles(5, 5);
  for (int i = 0; i < 5; ++i)
    for (int j = 0; j < 5; ++j) poles.SetPoint({x[i], x[j], 0}, i, j);
  QelSurface* const reference = factory->CreateNurbsSurface(along, along, 0, poles, nullptr, QelKeepKnots);
  QelSurface* const offset = factory->CreateOffsetSurface(2, reference, QelSurLimits());
  QelListPtrQelIKvoObject used;
  used.Append(factory->CreatePLine(offset->CreateParam(1, 2), offset->CreateParam(8, 19), offset));
  QelKvoQueryManager().Run(used);
  // The line needs u from 1 to 8 and v from 2 to 19, and the cut keeps whole patches: u from 0 to
  // 10 and v from 0 to 20.
  ExpectLimits(offset, 0, 0, 10, 20);

  // What is left may only touch the limits.
  QelSurface* const other = factory->CreateNurbsSurface(along, along, 0, poles, nullptr, QelKeepKnots);
  QelSurface* const aside =
      factory->CreateOffsetSurface(2, other, QelSurLimits(0, 0, 10, 20, other->GetParamReference()));
  used.RemoveAll();
  used.Append(factory->CreatePLine(other->CreateParam(12, 2), other->CreateParam(18, 19), other));
  QelKvoQueryManager().Run(used);
  // The reference keeps u from 10 to 20 and meets the former range of the offset, 0 to 10, only at
  // u = 10. With no area in common, the offset takes the whole of what is left.
  ExpectLimits(aside, 10, 0, 20, 20);
}

// Older versions know the offset's shape, but no such offset.
TEST_F(QelOffsetSurfaceKvoTest, CopiesForOlderVersions) {
  QelSurface* const wall =
      factory->CreateTabulatedCylinder(factory->CreateLine(QelMathO, QelMathPoint(0, 9, 0)), kUp, 0, 4);
  const QelSurface* const offset = factory->CreateOffsetSurface(2, wall, QelSurLimits());
  const QelMathPoint place = offset->EvalPoint(offset->CreateParam(1, 2));
  const QelMathTransformation shift(QelMathVector(1, 2, 3));
  for (const int version : {1103, 1104}) {
    QelTransfoManager manager(shift, factory.get(), QelMovedCopies);
    manager.SetQelBackTargetVersion(version);
    const auto* const copy = static_cast<const QelSurface*>(manager.ReadImage(offset));
    EXPECT_EQ(copy->IsATypeOf(QelOffsetSurface::TypeCode), version == 1104);
    ExpectPoint(copy, 1, 2, shift * place);
  }
}

TEST_F(QelOffsetSurfaceKvoTest, ThreadsShareItsFunctions) {
  QelCurve* const ellipse = factory->CreateEllipse(20, 10, QelMathPlane());
  const QelSurface* const offset =
      factory->CreateOffsetSurface(3, factory->CreateTabulatedCylinder(ellipse, kUp, 0, 4), QelSurLimits());
  const QelMathPoint expected = offset->EvalPoint(offset->CreateParam(7, 1));
  std::atomic<int> faults = 0;
  std::vector<std::thread> threads;
  for (int k = 0; k < 8; ++k) {
    threads.emplace_back([&] {
      for (int i = 0; i < 20; ++i) {
        // The lock lasts for one round, and the three functions are used only within it. Eight
        // threads with 20 rounds each lock the same offset 160 times, so a lost update would show
        // in the count at the end.
        const QelEquationLock lock(offset);
        const QelMathFunctionXY *x, *y, *z;
        offset->GetEquation(1, 1, x, y, z);
        const QelMathPoint point(x->Eval(7, 1), y->Eval(7, 1), z->Eval(7, 1));
        // The negated <= counts NaN as a fault too, where a plain > would let it pass. Faults go
        // into an atomic counter that is checked once the threads are joined.
        if (!(point.DistanceTo(expected) <= 1e-12)) ++faults;
        if (!offset->GetBoundingBox().IsIntersecting(QelMathBox(point, point))) ++faults;
      }
    });
  }
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(faults, 0);
  EXPECT_EQ(GetLocks(offset), 0);
}

// What an offset holds can be younger than the offset, and stand behind it in a file.
TEST_F(QelOffsetSurfaceKvoTest, LoadsWhatComesLater) {
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(2, CreatePlane(0), CreatePlane(2));
  // The new plane is made after the offset, so it stands behind it. Its height of 3 differs from
  // the distance 2, which tells a shape that was loaded from one worked out again from the
  // reference.
  offset->ReplaceOffsetGeometry(CreatePlane(3));
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  const auto* const copy = static_cast<const QelOffsetSurface*>(loaded->FindObjectFromTag(offset->GetTag()));
  ExpectPoint(copy, 4, 5, {4, 5, 3});
  ExpectPoint(copy->GetReference(), 4, 5, {4, 5, 0});
}

TEST_F(QelOffsetSurfaceKvoTest, LocksWhatItHolds) {
  QelCylinder* const cylinder = CreateCylinder(10);
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(2, cylinder, cylinder->GetLimits());
  QelCylinder* const larger = CreateCylinder(15);
  const unsigned count = GetCount();
  // Three locks are on when the geometry is exchanged, so the new one has to take over all three;
  // otherwise the calls of Unlock below would not balance.
  for (int k = 0; k < 3; ++k) offset->Lock();
  const QelMathFunctionXY *x, *y, *z, *newX;
  offset->GetEquation(1, 1, x, y, z);
  offset->ReplaceOffsetGeometry(larger);
  offset->GetEquation(1, 1, newX, y, z);
  // The function obtained before the exchange still has to give the radius 12 while the offset is
  // locked; only a new call of GetEquation gives 15.
  EXPECT_NEAR(x->Eval(0, 0), 12, 1e-12);
  EXPECT_NEAR(newX->Eval(0, 0), 15, 1e-12);
  EXPECT_EQ(GetLocks(larger), 3);
  for (int k = 0; k < 3; ++k) offset->Unlock();
  EXPECT_EQ(GetLocks(larger), 0);
  EXPECT_EQ(GetCount(), count - 1);  // the former geometry was the offset's own
}

// An offset that is refused leaves no surface behind, and the old definition as it was.
TEST_F(QelOffsetSurfaceKvoTest, RefusedChangesChangeNothing) {
  QelPlane* const plane = CreatePlane(0);
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(2, plane, QelSurLimits(0, 0, 1, 1, nullptr));
  const unsigned count = GetCount();
  // Both calls have to fail before they alter anything: one makes the offset its own reference,
  // the other has no finite distance. The count shows whether a surface was left over, and the
  // point at height 2 whether shape and distance still agree.
  EXPECT_NE(ErrorCodeOf([&] { offset->Init(3, offset, QelSurLimits(0, 0, 1, 1, nullptr)); }), 0u);
  EXPECT_NE(ErrorCodeOf([&] { offset->Init(INFINITY, plane, QelSurLimits(0, 0, 1, 1, nullptr)); }), 0u);
  EXPECT_EQ(GetCount(), count);
  EXPECT_EQ(offset->GetOffset(), 2);
  ExpectPoint(offset, 1, 1, {1, 1, 2});
}

// Of an offset whose record tells another kind.
TEST_F(QelOffsetSurfaceKvoTest, Record) {
  QelPlane* const plane = CreatePlane(0);
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(2, plane, CreatePlane(2));
  offset->SetLimits({0, 1, 3, 5, nullptr});
  QelTestRecord record(*offset);
  EXPECT_EQ(record.bytes.size(), 42u);
  EXPECT_EQ(record.bytes[8], 5);  // a plane
  offset->ReplaceOffsetGeometry(CreatePlane(2));
  EXPECT_EQ(QelWriteRecord(*offset, 1103)[8], 0);
  EXPECT_EQ(QelWriteRecord(*offset, 1104)[8], 9);
  record.Read(*offset);
  ExpectLimits(offset, 0, 1, 3, 5);
  // Without limits it gets those of the reference.
  plane->SetLimits({-1, -2, 3, 4, nullptr});
  // Ten bytes keep the kind at index 8 but drop the limits behind it. Those of the plane were
  // changed just before, so they can be told from the 0, 1, 3, 5 that the offset had.
  record.bytes.resize(10);
  record.Read(*offset, 1006);
  ExpectLimits(offset, -1, -2, 3, 4);
}

}  // namespace
