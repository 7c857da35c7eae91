/*
 * Tests the behaviour that surfaces share, by means of two small ones with known formulas:
 * polynomial patches over a grid of knots, and a cylinder. The general checks build such surfaces
 * at a plane and size that they are given, while the other tests compare equations, evaluation,
 * boxes and checks with values worked out by hand. Patch functions are fetched under a lock, and
 * several tests follow how long they stay usable when the shape, the grid or the lock changes. The
 * expected numbers hang on the exact terms and knots, so a change to either means working them out
 * anew.
 */
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"

#include <gtest/gtest.h>

#include <atomic>
#include <cmath>
#include <random>
#include <stdexcept>
#include <thread>
#include <vector>

#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelTestReports.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathAABB.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurEvalResult.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

// Gives each test a factory of its own and two surfaces simple enough to work out by hand. The
// helpers return references to what they made in that factory, so these are for use within the
// test.
class QelSurfaceKvoTest : public testing::Test {
 protected:
  // x = 10 u, y = 8 v, z = u^3 - 2 u v + v^2 / 2
  TestPatches& CreateWave() {
    // A term is the coordinate, the power of u, the power of v and the factor: {2, 1, 1, -2} is -2
    // u v in z. The knots make two patches in u, from 0 to 1 and from 1 to 3, and three in v.
    // Patches are numbered from 1, so patch (2, 3) starts at u = 1, v = 3.
    return TestPatches::CreateIn(*factory,
                                 {{0, 1, 0, 10}, {1, 0, 1, 8}, {2, 3, 0, 1}, {2, 1, 1, -2}, {2, 0, 2, 0.5}},
                                 {0, 1, 3}, {0, 2, 3, 5});
  }
  // The axis is z through the origin, and u is the angle from the x axis, so x at u = 0 is the
  // radius.
  TestCylinder& CreateCylinder(double radius) {
    return TestCylinder::CreateIn(*factory, {0, 0, 0}, {radius, 0, 0}, {0, radius, 0});
  }
  static void ExpectRange(const QelMathInterval& range, double low, double high, double tolerance = 1e-5) {
    EXPECT_NEAR(range.GetLow(), low, tolerance);
    EXPECT_NEAR(range.GetHigh(), high, tolerance);
  }
  static QelMathInterval RangeOf(const QelMathBox& box, int k) { return {box.GetLow()[k], box.GetHigh()[k]}; }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

// The general operations of the base fulfil what every class must. A surface of one polynomial patch each,
// one of several, and one of so many that boxes pass over those in its middle.
TEST_F(QelSurfaceKvoTest, SurfacesWithoutOperationsOfTheirOwnAreSurfaces) {
  constexpr QelSurfaceAbilities abilities{.findsParams = false, .hasRecord = false, .findsMotions = false};
  // The knots in u make one, three and six patches; those in v make two each time.
  for (const std::vector<double>& knots :
       {std::vector<double>{-1, 2}, {-1, -0.3, 0.5, 2}, {-1, -0.3, 0.1, 0.5, 1, 1.6, 2}}) {
    QelCheckSurfaces(
        [&](QelGeoFactory& target, const QelMathPlane& plane, double size) {
          // The surface starts at the origin of the given plane, spreads along its two directions
          // and bends along its normal by size * (0.05 u^2 v + 0.02 v^3). Since the other factors
          // grow with size too, the shape stays similar at each size.
          QelMathVector a, b;
          plane.GetDirections(a, b);
          const QelMathVector origin = plane.GetOrigin() - QelMathO, normal = plane.GetNormal();
          std::vector<TestPatches::Term> terms;
          for (int k = 0; k < 3; ++k) {
            terms.push_back({k, 0, 0, origin[k]});
            terms.push_back({k, 1, 0, 0.4 * size * a[k]});
            terms.push_back({k, 0, 1, 0.3 * size * b[k]});
            terms.push_back({k, 2, 1, 0.05 * size * normal[k]});
            terms.push_back({k, 0, 3, 0.02 * size * normal[k]});
          }
          return TestPatches::CreateIn(target, terms, knots, {0, 1, 2}).Get();
        },
        abilities);
  }
}

// One edge is a point: there du vanishes, and mixed derivatives tell the normal.
TEST_F(QelSurfaceKvoTest, ASurfaceWithAPoleIsASurface) {
  QelCheckSurfaces(
      [&](QelGeoFactory& target, const QelMathPlane& plane, double size) {
        QelMathVector a, b;
        plane.GetDirections(a, b);
        const QelMathVector origin = plane.GetOrigin() - QelMathO, normal = plane.GetNormal();
        std::vector<TestPatches::Term> terms;
        // Apart from the origin each term has the factor v, so at v = 0 the point is the same for
        // each u and du is 0. The product of du and dv gives no normal there, but the mixed
        // derivative, size * (0.3 b + 0.1 u normal), is not 0 and can stand in for du.
        for (int k = 0; k < 3; ++k) {
          terms.push_back({k, 0, 0, origin[k]});
          terms.push_back({k, 0, 1, 0.5 * size * a[k]});
          terms.push_back({k, 1, 1, 0.3 * size * b[k]});
          terms.push_back({k, 2, 1, 0.05 * size * normal[k]});
        }
        return TestPatches::CreateIn(target, terms, {-1, 2}, {0, 2}).Get();
      },
      {.findsParams = false, .hasRecord = false, .findsMotions = false});
}

TEST_F(QelSurfaceKvoTest, AnElementarySurfaceIsASurface) {
  // First an open part of a turn, then a whole one, where both ends of u meet in the same points.
  for (const auto& [start, end] : {std::pair(0.4, 5.0), {0.0, Qel2PI}}) {
    QelCheckSurfaces(
        [&](QelGeoFactory& target, const QelMathPlane& plane, double size) {
          QelMathVector a, b;
          plane.GetDirections(a, b);
          return TestCylinder::CreateIn(target, plane.GetOrigin(), 0.3 * size * a, 0.3 * size * b, start, end,
                                        size)
              .Get();
        },
        {.hasRecord = false, .findsMotions = false, .invariantMotions = 3});
  }
}

// --- Locks and equations

TEST_F(QelSurfaceKvoTest, FunctionsLiveUntilTheLastUnlock) {
  TestCylinder& cylinder = CreateCylinder(2);
  cylinder.Unlock();  // reported; the next lock counts all the same
  // The count must not fall to -1, or the next lock would bring it to 0 and hold nothing.
  EXPECT_EQ(cylinder.GetLockCount(), 0);

  cylinder.Lock();
  const QelMathFunctionXY *before[3], *after[3];
  cylinder.GetEquation(1, 1, before[0], before[1], before[2]);
  cylinder.SetRadius(3);
  // This lock and its unlock take the count from 1 to 2 and back. The functions taken at radius 2
  // must outlast both the change of radius and the inner unlock, so they are evaluated before the
  // count reaches 0.
  cylinder.Lock();
  cylinder.GetEquation(1, 1, after[0], after[1], after[2]);
  cylinder.Unlock();
  // Functions keep the shape that they were made from: the first still tell radius 2, the later
  // ones 3.
  EXPECT_EQ(before[0]->Eval(0, 0), 2);
  EXPECT_EQ(after[0]->Eval(0, 0), 3);
  cylinder.Unlock();
  EXPECT_FALSE(cylinder.IsLocked());
}

// What they stand on can be gone by the next lock. Those over all patches find new ones.
TEST_F(QelSurfaceKvoTest, FunctionsTakenWithoutALockAreDroppedWithTheNext) {
  const QelTestReports reports;
  TestPatches& wave = CreateWave();
  const QelMathFunctionXY *x, *y, *z;
  wave.GetGlobalEquation(x, y, z);
  EXPECT_EQ(x->Eval(0.5, 0), 5);
  EXPECT_EQ(wave.GetNumberOfEquations(), 1);
  // This is the first lock since the functions were fetched, so it drops the patch function behind
  // x. The pointer x stays usable and gets patch (1, 1) again, which is why the count goes from 1
  // to 2 instead of staying.
  const QelEquationLock lock(&wave);
  EXPECT_EQ(x->Eval(0.5, 0), 5);
  EXPECT_EQ(wave.GetNumberOfEquations(), 2);
}

TEST_F(QelSurfaceKvoTest, TheImplicitEquationNeedsNoLock) {
  TestCylinder& cylinder = CreateCylinder(2);
  // The value is (x^2 + y^2) / r^2 - 1: with radius 2 the centre gives -1, and x = 4 gives 16 / 4
  // - 1 = 3. The pointer is used after an unlock that brings the count to 0, which would end the
  // life of a patch function.
  const QelMathFunctionRN* const equation = cylinder.GetImplicitEquation();
  cylinder.Lock();
  cylinder.Unlock();
  const double centre[3] = {}, outside[3] = {4, 0, 0};
  EXPECT_EQ(equation->Eval(centre), -1);
  EXPECT_EQ(equation->Eval(outside), 3);
  cylinder.SetRadius(4);
  // Fetched anew after the change, the equation gives 16 / 16 - 1 = 0, as the point now lies on
  // the cylinder.
  EXPECT_EQ(cylinder.GetImplicitEquation()->Eval(outside), 0);
}

TEST_F(QelSurfaceKvoTest, AnErrorHoldsNobodyUp) {
  TestPatches& wave = CreateWave();
  const QelEquationLock lock(&wave);
  const QelMathFunctionXY *x, *y, *z;
  wave.fails = true;
  EXPECT_THROW(wave.GetEquation(1, 1, x, y, z), std::runtime_error);
  // Were a mutex still held by the call that threw, this thread would wait for it and join would
  // not return. It takes a second thread to tell, because a mutex that its owner may take again
  // would let the first one pass.
  std::thread([&] { const QelEquationLock other(&wave); }).join();
  wave.fails = false;
  wave.GetEquation(1, 1, x, y, z);
  EXPECT_EQ(x->Eval(0.5, 0), 5);
  // The wave has two patches in u, so number 3 is refused with an error code.
  EXPECT_EQ(ErrorCodeOf([&] { wave.GetEquation(3, 1, x, y, z); }), 0x20008u);
}

TEST_F(QelSurfaceKvoTest, TheGlobalEquationFetchesPatchesWhenTheyAreNeeded) {
  TestPatches& wave = CreateWave();
  const QelEquationLock lock(&wave);
  const QelMathFunctionXY* global[3];
  wave.GetGlobalEquation(global[0], global[1], global[2]);
  EXPECT_EQ(wave.GetNumberOfEquations(), 0);
  // The order of the rows matters, as a patch is kept once it is fetched. (2.5, 4) lies in patch
  // (2, 3) and fetches it: z = 15.625 - 20 + 8 = 3.625. (1, 3) is a corner of that patch and (3.1,
  // 5) lies just past its end; both are served by it, so the count stays 1. (0.5, 1) needs patch
  // (1, 1), which makes 2.
  const struct {
    double u, v;
    QelMathPoint point;
    int patches;  // fetched so far
  } rows[] = {
      {2.5, 4, {25, 32, 3.625}, 1},
      {1, 3, {10, 24, -0.5}, 1},
      {3.1, 5, {31, 40, 11.291}, 1},  // beyond the end
      {0.5, 1, {5, 8, -0.375}, 2},
  };
  for (const auto& row : rows) {
    for (int k = 0; k < 3; ++k) EXPECT_NEAR(global[k]->Eval(row.u, row.v), row.point[k], 1e-12);
    EXPECT_EQ(wave.GetNumberOfEquations(), row.patches);
  }
  const QelMathFunctionXY* local[3];
  // Functions of one patch count from its own corner, unlike the global ones: u = 2.5 becomes 2.5
  // - 1 = 1.5, and v = 4 becomes 4 - 3 = 1.
  wave.GetEquation(2, 3, local[0], local[1], local[2]);
  EXPECT_EQ(local[2]->Eval(1.5, 1), 3.625);

  // The old functions show the old shape, or nothing; so do copies of them.
  const std::unique_ptr<const QelMathFunctionXY> copy(global[0]->Duplicate());
  // In the new shape x is u, no longer 10 u. Patch (2, 3) was fetched before the change and still
  // gives 25 at u = 2.5. At v = 1 the point is in patch (2, 1), which was not fetched in time; its
  // old shape can't be had any more, and mixing in the new one would be wrong, so the answer is
  // infinite.
  wave.SetShape({{0, 1, 0, 1}});
  wave.IsModified();
  for (const QelMathFunctionXY* const x : {global[0], copy.get()}) {
    EXPECT_EQ(x->Eval(2.5, 4), 25);
    EXPECT_EQ(x->Eval(2.5, 1), QelMathInfinite);
  }
}

TEST_F(QelSurfaceKvoTest, EquationsAndBoxesFollowTheGrid) {
  TestPatches& strip = TestPatches::CreateIn(*factory, {{0, 1, 0, 1}, {1, 0, 1, 1}}, {0, 1}, {0, 1});
  ExpectRange(RangeOf(strip.Get()->GetBoundingBox(), 0), 0, 1);
  // x equals u, so the box in x shows the range of u. The limits are widened along with the grid,
  // because the box is that of the part between them.
  strip.SetGrid({0, 1, 2}, {0, 1});
  strip.SetLimits(strip.GetMaxLimits());
  ExpectRange(RangeOf(strip.Get()->GetBoundingBox(), 0), 0, 2);

  const QelEquationLock lock(&strip);
  const QelMathFunctionXY *x, *y, *z, *global[3];
  strip.GetEquation(2, 1, x, y, z);
  strip.GetGlobalEquation(global[0], global[1], global[2]);
  // The grid loses its second patch while a function of it is in use. Under the lock that function
  // still gives 1 + 0.5 = 1.5, but asking for the patch again is refused.
  strip.SetGrid({0, 1}, {0, 1});
  strip.UpdateOptData();
  EXPECT_EQ(x->Eval(0.5, 0), 1.5);
  EXPECT_EQ(ErrorCodeOf([&] { strip.GetEquation(2, 1, x, y, z); }), 0x20008u);
  // Patches in front are numbered 0, -1, ...; the first one stays 1.
  strip.SetGrid({-3, -1, 0, 1}, {0, 1}, 2);
  strip.UpdateOptData();
  // The global functions were taken when the grid ran from 0 to 2. They follow the new one, even
  // to u = -2, in a patch that did not exist then.
  EXPECT_EQ(global[0]->Eval(-2, 0.5), -2);
  EXPECT_EQ(global[0]->Eval(0.5, 0.5), 0.5);
  // The patches from -3, from -1 and from 0 have the numbers -1, 0 and 1. The local value 0.5 in
  // patch -1 is therefore u = -3 + 0.5 = -2.5.
  strip.GetEquation(-1, 1, x, y, z);
  EXPECT_EQ(x->Eval(0.5, 0), -2.5);
}

// --- Evaluation

TEST_F(QelSurfaceKvoTest, TheNormalOfASingularEdgeIsItsLimit) {
  // The edge u = 0 is one point.
  const TestPatches& fan =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1}, {1, 1, 1, 1}, {2, 2, 0, 1}}, {0, 1}, {0, 1});
  // With x = u, y = u v and z = u^2 the product of du and dv is u * (-2 u, 0, 1). At u = 0 it
  // vanishes while its direction tends to (0, 0, 1); at u = 1 it is (-2, 0, 1), of length sqrt(5).
  const struct {
    double u, v;
    QelMathVector normal;
  } rows[] = {{0, 0.3, {0, 0, 1}}, {0, 1, {0, 0, 1}}, {1, 0.5, QelMathVector(-2, 0, 1) / std::sqrt(5)}};
  for (const auto& row : rows) {
    const QelMathVector normal = fan.Get()->EvalNormal(fan.Get()->CreateParam(row.u, row.v));
    EXPECT_LE((normal - row.normal).Norm(), 1e-12) << row.u << " " << row.v;
  }
}

TEST_F(QelSurfaceKvoTest, WhatIsNotAskedForStaysAsItWas) {
  const QelSurface& wave = *CreateWave().Get();
  QelSurEvalLocal local;
  // A marker for results that the command leaves out. The normal is built from du and dv, so the
  // evaluation has to work these out without writing dv over what the caller keeps there.
  const QelMathVector kept(1, 2, 3);
  local.SetFirstDerivV(kept);
  local.SetSecondDerivUV(kept);
  wave.EvalLocal(
      wave.CreateParam(1, 2),
      QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalNormal | QelSurEvalCommand::EvalThirdDerivative,
      local);
  // By the formula z = 1 - 4 + 2 = -1 at (1, 2), and the third derivative of u^3 is 6.
  EXPECT_EQ(local.GetPoint().DistanceTo({10, 16, -1}), 0);
  EXPECT_EQ(local.GetThirdDerivU3().GetZ(), 6);
  EXPECT_NEAR(local.GetNormal().Norm(), 1, 1e-15);
  EXPECT_EQ((local.GetFirstDerivV() - kept).Norm(), 0);
  EXPECT_EQ((local.GetSecondDerivUV() - kept).Norm(), 0);
}

TEST_F(QelSurfaceKvoTest, GridsEndExactlyOnTheLimits) {
  const TestPatches& plane = TestPatches::CreateIn(*factory, {{0, 1, 0, 1}, {1, 0, 1, 1}}, {0, 3}, {-1, 7});
  const QelSurLimits limits(0.1, -0.3, 1.7, 6.1, plane.GetParamReference());
  QelSurEvalResult result;
  // Two points each way are the four corners, the last at index 3. The comparison is exact on
  // purpose: adding the step 1.7 - 0.1 to 0.1 can miss 1.7 by a rounding error and so leave the
  // limits.
  plane.Get()->EvalMultiple(limits, 2, 2, QelSurEvalCommand::EvalPoint, result);
  EXPECT_EQ(result.GetPoints()->GetPoints()[3].GetX(), 1.7);
  EXPECT_EQ(result.GetPoints()->GetPoints()[3].GetY(), 6.1);
  // One point each way has no step, as the range can't be divided by 0 intervals; it sits at the
  // low end.
  plane.Get()->EvalMultiple(limits, 1, 1, QelSurEvalCommand::EvalPoint, result);
  EXPECT_EQ(result.GetPoints()->GetPoints()[0].GetX(), 0.1);
}

TEST_F(QelSurfaceKvoTest, CompareTellsWhetherTwoPointsAreApart) {
  const QelSurface& wave = *CreateWave().Get();  // 10 length units for a unit of u
  // Here du is (10, 0, 3 u^2 - 2 v) = (10, 0, 4.75), about 11 long. The two steps in u below thus
  // move the point by about 0.00055 and 0.0017, and the first has to count as the same point, the
  // second as another.
  const QelSurParam param = wave.CreateParam(1.5, 1);
  EXPECT_FALSE(wave.Compare(param, param));
  EXPECT_FALSE(wave.Compare(param, wave.CreateParam(1.5 + 0.5e-4, 1)));
  EXPECT_TRUE(wave.Compare(param, wave.CreateParam(1.5 + 1.5e-4, 1)));
}

TEST_F(QelSurfaceKvoTest, ATurnAboutItsAxisLeavesACylinderAsItIs) {
  const TestCylinder& cylinder = CreateCylinder(2);
  const QelMathLine axis(QelMathO, QelMathK);
  QelMathTransformation2D map;
  // Some samples land on the seam.
  ASSERT_TRUE(cylinder.Get()->IsInvariant(QelMathTransformation(-QelPIBY2, axis), &map));
  // The map takes a quarter turn from u and keeps v. It may add whole turns, which remainder takes
  // out: 1 - pi / 2 and 1 + 3 pi / 2 are both right.
  const QelMathPoint2D image = map * QelMathPoint2D(1, 5);
  EXPECT_NEAR(std::remainder(image.GetX() - 1 + QelPIBY2, Qel2PI), 0, 1e-9);
  EXPECT_NEAR(image.GetY(), 5, 1e-5);
  // A shift across the axis, even by 0.01, takes the cylinder off itself.
  EXPECT_FALSE(cylinder.Get()->IsInvariant(QelMathTransformation(QelMathVector(0.01, 0, 0))));
  EXPECT_TRUE(CreateWave().Get()->IsInvariant(QelMathTransformation(), &map));
}

// A point on the seam has the parameter that the limits give it, and two when they hold a whole turn.
TEST_F(QelSurfaceKvoTest, ParametersOfPointsFollowTheLimits) {
  const QelSurface& cylinder = *CreateCylinder(2).Get();  // of height 1
  // The seam is at x = 2, y = 0, where u is a multiple of 2 pi. Limits from 0 to 2 pi hold it at
  // both ends, and the lower is returned. From pi to 2 pi just the upper end fits, and a point
  // 1e-11 to either side is put on it exactly. Between 18 and 19 lies 3 * 2 pi = 18.85, between 20
  // and 22 no multiple. The last two rows miss the arc and the height.
  const struct {
    double start, end;  // of u
    QelMathPoint point;
    QelSolutionDiagnostic found;
    double u;
  } rows[] = {
      {0, Qel2PI, {2, 0, 0.5}, QelSolutionOnSeam, 0},
      {0, Qel2PI, {2, -1e-11, 0.5}, QelSolutionOnSeam, 0},
      {0, Qel2PI, {0, 2, 0.5}, QelSolutionOne, QelPIBY2},
      {QelPI, Qel2PI, {2, 1e-11, 0.5}, QelSolutionOne, Qel2PI},
      {QelPI, Qel2PI, {2, -1e-11, 0.5}, QelSolutionOne, Qel2PI},
      {20, 22, {2, 0, 0.5}, QelSolutionNone, 7},
      {18, 19, {2, 0, 0.5}, QelSolutionOne, 3 * Qel2PI},
      {0, QelPIBY2, {-2, 0, 0.5}, QelSolutionNone, 7},
      {0, QelPIBY2, {2, 0, 1.1}, QelSolutionNone, 7},
  };
  for (const auto& row : rows) {
    // 7 marks a parameter that was not set: where no solution is found, u must keep it.
    QelSurParam param(7, 0.5, cylinder.GetParamReference());
    const QelSurLimits limits(row.start, 0, row.end, 1, cylinder.GetParamReference());
    EXPECT_EQ(cylinder.GetParam(row.point, param, limits), row.found) << row.start << ", " << row.end;
    EXPECT_EQ(param.GetParamU(), row.u) << row.start << ", " << row.end;
  }
}

TEST_F(QelSurfaceKvoTest, AnIsoparametricCurveGetsThePartThatLimitsCover) {
  const TestCylinder& cylinder = CreateCylinder(2);  // of height 1
  QelCrvLimits part;
  // The line stands at u = pi although the limits end at u = 1, since just their range in v
  // applies to a curve of constant u. There x = 2 cos(pi) = -2, and z runs from 0.25 to 0.5.
  const QelCurve* const line = cylinder.CreateIsoParametricCurve(
      QelIsoParameterU, cylinder.Get()->CreateParam(QelPI, 0),
      QelSurLimits(0, 0.25, 1, 0.5, cylinder.GetParamReference()), part, factory.get());
  EXPECT_LE(line->EvalPoint(part.GetLow()).DistanceTo({-2, 0, 0.25}), 1e-12);
  EXPECT_LE(line->EvalPoint(part.GetHigh()).DistanceTo({-2, 0, 0.5}), 1e-12);
}

// --- Boxes

TEST_F(QelSurfaceKvoTest, TheBoxIsThatOfThePartBetweenTheLimits) {
  TestPatches& wave = CreateWave();
  wave.SetLimits(QelSurLimits(0.4, 1, 2.5, 4.5, wave.GetParamReference()));
  // The lowest point is in the interior: dz/dv = v - 2 u = 0 leaves z = u^3 - 2 u^2, least at u =
  // 4/3, v = 8/3 with -32/27. The highest is the corner (2.5, 1), with 15.625 - 5 + 0.5 = 11.125.
  // Corners alone would not give the box.
  ExpectRange(RangeOf(wave.Get()->GetBoundingBox(), 2), -32 / 27.0, 11.125);
  // The whole patch (2, 3) counts here, also beyond the limits. Its corner (3, 3) gives 27 - 18 +
  // 4.5 = 13.5, and its edge v = 3 is lowest at u = sqrt(2).
  ExpectRange(RangeOf(wave.Get()->GetInternalMaxBoundingBox(2, 3), 2), -1.156854, 13.5);
  QelMathBox box;
  EXPECT_EQ(ErrorCodeOf([&] { wave.Get()->GetInternalMaxBoundingBox(0, 1, box); }), 0x20008u);
}

TEST_F(QelSurfaceKvoTest, TheDirectionBoxHoldsAllNormalsAndLittleMore) {
  // The normal lies along (-u, 0, 1), whatever the size, so the tiny surface must give the same
  // cones. For u from -1 to 1 it tilts 45 degrees to either side of z. For u from 0 to 1 it tilts
  // from 0 to 45 degrees, so the axis is at 22.5 degrees and the half angle is pi / 8.
  for (const double size : {1.0, 0.001}) {
    TestPatches& gutter = TestPatches::CreateIn(
        *factory, {{0, 1, 0, size}, {1, 0, 1, size}, {2, 2, 0, 0.5 * size}}, {-1, 0, 1}, {0, 1});
    const struct {
      double startU;
      QelMathVector axis;
      double halfAngle;
    } rows[] = {{-1, {0, 0, 1}, QelPI / 4}, {0, {-0.38268343, 0, 0.92387953}, QelPI / 8}};
    QelMathDirBox box;
    for (const auto& row : rows) {
      gutter.SetLimits(QelSurLimits(row.startU, 0, 1, 1, gutter.GetParamReference()));
      gutter.Get()->GetDirBox(box);
      EXPECT_LE((box.GetAxis() - row.axis).Norm(), 1e-8);
      EXPECT_NEAR(box.GetHalfAngle(), row.halfAngle, 1e-8);
    }
    // The last row left limits that start at u = 0, just where patch 1 ends.
    gutter.Get()->GetInternalDirBox(1, 1, box);
    EXPECT_TRUE(box.IsEmpty());  // the limits don't meet this patch
    EXPECT_EQ(ErrorCodeOf([&] { gutter.Get()->GetInternalDirBox(3, 1, box); }), 0x20006u);
  }
}

// From the middle to the corners.
TEST_F(QelSurfaceKvoTest, TheNormalsOfAnOctantLieInANarrowCone) {
  QelMathDirBox box;
  // The middle normal, (1, 1, 1) / sqrt(3), has the cosine 1 / sqrt(3) with each of the three
  // corner normals, an angle of about 0.955.
  factory->CreateSphere(QelMathAxis(), 10, 0, QelPIBY2, 0, QelPIBY2)->GetDirBox(box);
  EXPECT_NEAR(box.GetHalfAngle(), std::acos(std::sqrt(1 / 3.0)), 0.01);
}

// All around the axis, from 0.5 to 0.9 above the equator, and turned away from the axes of space.
TEST_F(QelSurfaceKvoTest, TheNormalsOfAZoneLieInACone) {
  // Unit vectors at right angles, as -0.288 + 0.288 = 0, so that their product completes the
  // frame.
  const QelMathVector x(0.6, 0.8, 0), y(-0.48, 0.36, 0.8);
  QelMathDirBox box;
  factory->CreateSphere(QelMathAxis(QelMathO, x, y, x ^ y), 10, 0, Qel2PI, 0.5, 0.9)->GetDirBox(box);
  // Normals at 0.5 above the equator stand pi / 2 - 0.5 = 1.07 off the axis on all sides, so a
  // narrower cone would lose some. The upper bound is below pi / 2, so a cone as wide as a half
  // space fails too.
  EXPECT_GE(box.GetHalfAngle(), QelPIBY2 - 0.5);
  EXPECT_LE(box.GetHalfAngle(), 1.45);
}

TEST_F(QelSurfaceKvoTest, NormalsWithoutEquationsCanPointAnywhere) {
  TestPatches& wave = CreateWave();
  // With no functions to bound the normals by, the answer is the full half angle pi instead of an
  // error or a cone that could leave some out.
  wave.hasEquations = false;
  QelMathDirBox box;
  wave.GetDirBox(box);
  EXPECT_EQ(box.GetHalfAngle(), QelPI);
}

// On what goes around from 1 to 4, and on the copies from 0.5 to 2.
TEST_F(QelSurfaceKvoTest, SmallerCopiesKeepTheirPartOfWhatIsClosed) {
  QelSurface* const tube = QelCreateTestTube(*factory);
  QelSurface* const offset = factory->CreateOffsetSurface(1, tube, {0, 3, 1, 3.8, nullptr});
  QelCurve* const ring =
      tube->MakeIsoParametricCurve(QelIsoParameterU, tube->CreateParam(0, 1), factory.get());
  QelSurface* const swept = factory->CreateTabulatedCylinder(ring, {0, 0, 1}, 0, 5);
  swept->SetLimits({3, 0, 3.8, 5, swept->GetParamReference()});
  QelTransfoManager manager(QelMathTransformation(QelMathO, 0.5), factory.get(), QelMovedCopies);
  manager.SetIsoSimilitudeFixed(true);
  // Extremities come as low u, low v, high u, high v. The offset surface goes around in v, at 1
  // and 3; the swept one follows the ring in u, at 0 and 2. Halving takes 3 to 1.5 and 3.8 to 1.9,
  // both within the turn of the copy.
  for (const auto& [surface, around] : {std::pair(offset, 1u), {swept, 0u}}) {
    const auto ends = static_cast<QelSurface*>(manager.ReadImage(surface))->GetLimits().GetExtremities();
    EXPECT_NEAR(ends[around], 1.5, 1e-12);
    EXPECT_NEAR(ends[around + 2], 1.9, 1e-12);
  }
}

// A record can hold a limit as a patch and a place on it.
TEST_F(QelSurfaceKvoTest, LimitsComeBackFromTheirPatches) {
  TestPatches& strip =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1}, {1, 0, 1, 1}}, {-0.1, 0.7, 1.9}, {-3, 0.3, 100.3});
  std::mt19937 random(5);
  for (int k = 0; k < 200; ++k) {
    const auto between = [&](double a, double b) {
      return std::uniform_real_distribution<double>(a, b)(random);
    };
    // The low ends fall in the first patch of each direction, at most 0.9 / 7 = 0.129 in u, and
    // the high ends in the second, so low stays below high.
    strip.SetLimits(QelSurLimits(between(-0.1, 0.9) / 7, between(-3, 1) / 7, between(0.9, 1.9),
                                 between(1, 100), strip.GetParamReference()));
    const QelSurLimits limits = strip.GetLimits();
    QelSurParam low, high;
    limits.GetExtremities(low, high);
    // A patch start plus a local value is a rounded sum, with starts such as 0.7 that a double
    // can't hold exactly. The limits must come back equal all the same.
    EXPECT_TRUE(QelSurLimits(low, high) == limits) << k;
  }
}

TEST_F(QelSurfaceKvoTest, TheOrientedBoxFollowsTheSurface) {
  // 100 x 2, in a tilted plane, of two patches.
  const QelMathVector a = QelMathVector(2, 1, 2) / 3, b = QelMathVector(-2, 2, 1) / 3;
  // a and b are unit vectors at right angles, so u and v measure lengths. The half lengths 50 and
  // 1 are those of both patches together, though the knot at 30 splits the rectangle unevenly.
  const TestPatches& rectangle = TestPatches::CreateIn(
      *factory,
      {{0, 1, 0, a[0]}, {1, 1, 0, a[1]}, {2, 1, 0, a[2]}, {0, 0, 1, b[0]}, {1, 0, 1, b[1]}, {2, 0, 1, b[2]}},
      {0, 30, 100}, {0, 2});
  QelMathOBB box;
  ASSERT_EQ(rectangle.Get()->GetAdvancedBoundingBox(box), 0);
  EXPECT_TRUE(box.GetBox().GetAxis(0).IsParallel(a));
  EXPECT_TRUE(box.GetBox().GetAxis(1).IsParallel(b));
  EXPECT_NEAR(box.GetBox().GetHalfLength(0), 50, 1e-4);
  EXPECT_NEAR(box.GetBox().GetHalfLength(1), 1, 1e-4);
  EXPECT_LT(box.GetBox().GetHalfLength(2), 1e-4);
}

// --- Checks

TEST_F(QelSurfaceKvoTest, ANormalThatPointsTheWrongWayIsAFault) {
  TestPatches& wave = CreateWave();
  for (const bool isWrong : {false, true}) {
    wave.turnsNormal = isWrong;
    // Each round needs a fresh report, because one that already holds the finding of this surface
    // gets 0 from the next check.
    QelTwx_CHECKUP report;
    EXPECT_EQ(wave.Check(&report), isWrong ? 1 : 0);
    EXPECT_EQ(wave.Check(&report), 0);  // once for each report
    if (isWrong) {
      EXPECT_EQ(report.GetFindings()[0].diagnostic, "Mismatch");
    }
  }
  // turnsNormal is still true from the last round, so this shows that the permission alone takes
  // the fault away.
  wave.mayTurnNormal = true;
  QelTwx_CHECKUP report;
  EXPECT_EQ(wave.Check(&report), 0);
}

// --- Threads

TEST_F(QelSurfaceKvoTest, ThreadsEvaluateOneLockedSurface) {
  const TestPatches& wave = CreateWave();
  const TestCylinder& cylinder = CreateCylinder(2);
  // Both locks are taken before the threads start and released after the join, so functions that
  // one thread holds are not dropped while another works.
  const QelEquationLock lockWave(&wave);
  const QelEquationLock lockCylinder(&cylinder);
  std::atomic<int> wrong{0};
  const auto work = [&] {
    for (int n = 0; n < 200; ++n) {
      // The last step is at u = 2.985 and v = 4.975, inside the wave's 3 and 5 and the cylinder's
      // turn. On the way the points pass through several patches, which the threads ask for side
      // by side.
      const double u = 0.015 * n, v = 0.025 * n;
      const QelSurface& surface = *wave.Get();
      const QelSurParam param = surface.CreateParam(u, v);
      QelSurEvalLocal local;
      surface.EvalLocal(param, 31, local);
      const QelMathFunctionXY *x, *y, *z;
      surface.GetEquation(param.GetPatchU(), param.GetPatchV(), x, y, z);
      // z is found in two ways, by evaluation and by the function of the patch at the local
      // values. A function of another patch would show up as a difference.
      const bool isSame =
          std::abs(z->Eval(param.GetLocalParamU(), param.GetLocalParamV()) - local.GetPoint().GetZ()) < 1e-9;
      QelMathDirBox cone;
      surface.GetDirBox(cone);
      QelMathOBBCloud cloud;
      QelMathBox box = surface.GetBoundingBox();
      // The point becomes a box without extent, to be tested against the surface's box.
      const bool isInside = box.IsIntersecting(QelMathBox(local.GetPoint(), local.GetPoint())) &&
                            cone.GetAxis().GetAngleTo(local.GetNormal()) <= cone.GetHalfAngle() &&
                            surface.GetAdvancedBoundingBox(cloud) == 0;
      QelSurParam found;
      const QelMathPoint point = cylinder.Get()->EvalPoint(cylinder.Get()->CreateParam(u, 0.5));
      const bool isFound =
          cylinder.Get()->GetParam(point, found) != 0 && cylinder.Get()->GetImplicitEquation() != nullptr;
      if (!isSame || !isInside || !isFound) ++wrong;
    }
  };
  std::vector<std::thread> threads;
  // Each thread has its own copy of work, but that refers to locals of this test, so the join must
  // come before they go.
  for (int k = 0; k < 4; ++k) threads.emplace_back(work);
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(wrong, 0);
}

// --- Parameters

TEST(QelSurfaceKvoParamReferenceTest, RangesStayOffKnotsThatTheyOnlyTouch) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  // There are no terms, as the shape plays no part here; the grid alone is tested.
  TestPatches& surface = TestPatches::CreateIn(*factory, {}, {-1, 0, 1, 2, 4}, {0, 1});
  surface.SetGrid({-1, 0, 1, 2, 4}, {0, 1}, 1);
  QelParamData start, end;
  // Both ends lie just outside the patch from 1 to 2, which is number 2, as the one patch in front
  // has number 0. Taken strictly, the range would start in patch 1 and end in patch 3. The tiny
  // overlaps are dropped instead, and the ends become local 0 and local 1 of patch 2.
  const double low = 1 - 2.5e-11, high = 2 + 4e-11;
  surface.GetParamReference()->ComputeLocalPositionU(low, start, high, end, nullptr);
  EXPECT_EQ(start.ArcNumber, 2);
  EXPECT_EQ(start.LocalValue, 0);
  EXPECT_EQ(end.ArcNumber, 2);
  EXPECT_EQ(end.LocalValue, 1);
  // In v only the size of the value itself counts.
  surface.SetGrid({0, 1}, {-1, 0, 1, 2, 4});
  surface.GetParamReference()->ComputeLocalPositionV(low, start, high, end, nullptr);
  // Numbers now start at 1 with the patch from -1 to 0. The same overlaps are kept in v: the range
  // starts in patch 2, from 0 to 1, and ends in patch 4, from 2 to 4.
  EXPECT_EQ(start.ArcNumber, 2);
  EXPECT_EQ(end.ArcNumber, 4);
}

}  // namespace
