/*
 * Tests surfaces that a circular arc sweeps out through given sections, against points and
 * derivatives taken from QelTestSections. Each arc is nine numbers, its centre and then its two
 * ends; GetArcs puts them in that order and CreateSweep hands them to the protected factory with
 * their parameters. On the surface, u runs through the sections and v from -1 to 1 along each arc.
 * Besides the plain geometry, the tests cover isoparametric curves, shearing, duplication,
 * equations and refused input.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <memory>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestSections.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircularSweep.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// Through the sections' centres and traces.
QelMathSetOfPointsNDWithVectors GetArcs(const QelTestSections& sections) {
  QelMathSetOfPointsNDWithVectors arcs(9);
  for (int i = 0; i < sections.params.GetNumberOfPoints(); ++i) {
    double point[9], vector[9];
    for (int c = 0; c < 9; ++c) {
      // A section keeps its centre in the last three numbers, so c = 0, 1, 2 read from 6, 7, 8 and
      // c = 3 to 8 read from 0 to 5. Points and vectors must be turned round alike to stay
      // matched.
      const int from = (c + 6) % 9;  // the centre comes first
      point[c] = sections.values.GetPoint(i)[from];
      vector[c] = sections.d1.GetPoint(i)[from];
    }
    arcs.AddPoint(point, vector);
  }
  return arcs;
}

QelCircularSweep* CreateSweep(QelGeoFactory& factory, const QelTestSections& sections) {
  const QelMathSetOfPointsNDWithVectors arcs = GetArcs(sections);
  // Only the address of the first parameter is passed, without a count, so there must be one
  // parameter per arc, one after another in memory.
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateCircularSweep(
      &arcs, sections.params.GetPoint(0));
}

// A ball whose radius grows while it goes around the plane's normal.
QelTestSections GetSections(const QelMathPlane& plane, double size) {
  // The function holds plane by reference and may be evaluated only while the caller's plane
  // lives.
  return {{0, 0.5, 1.2}, [&plane, size](const QelTestNumber& u) {
            QelTestArc arc = QelTestBall{plane, 0.5 * size, 0.1 * size, 0.2 * size, 0.4, 1.9}(u);
            // The factor goes from 1 at u = 0 to 1.24 at u = 1.2, where the end angle has gained
            // 0.36, so the arcs differ in size and in opening.
            arc.radius = arc.radius * (u * 0.2 + 1);
            arc.endAngle = arc.endAngle + u * 0.3;
            return arc;
          }};
}

TEST(QelCircularSweepKvoTest, IsASurface) {
  QelCheckSurfaces([](QelGeoFactory& factory, const QelMathPlane& plane,
                      double size) { return CreateSweep(factory, GetSections(plane, size)); },
                   {.findsParams = false,
                    .makesIsoparametrics = false,  // whole arcs
                    .stretches = false,
                    .hasRecord = false,  // nothing is the same as a circular sweep
                    .findsMotions = false});
}

class QelCircularSweepTest : public QelClassTest {};

TEST_F(QelCircularSweepTest, RunsThroughItsArcsAtEveryScale) {
  const QelTestSections sections = GetSections(QelMathPlane(), 40);
  for (const int category : {0, 1, 2}) {
    const QelFactoryOwner model(QelCreateKvoContainer(category, 1.0));
    const QelCircularSweep* const sweep = CreateSweep(*model, sections);
    ExpectLimits(sweep, 0, -1, 1.2, 1);
    const QelMathSetOfPointsNDWithVectors given = GetArcs(sections);
    const std::unique_ptr<const QelMathSetOfPointsNDWithVectors> own(sweep->GetCircularSweepPoints());
    for (int i = 0; i < 3; ++i) {
      const double u = sections.params.GetPoint(i)[0], *const arc = given.GetPoint(i);
      // The borders in v are the traces: numbers 3 to 5 lie at v = -1, numbers 6 to 8 at v = 1.
      ExpectPoint(sweep, u, -1, {arc[3], arc[4], arc[5]}, 1e-13);
      ExpectPoint(sweep, u, 1, {arc[6], arc[7], arc[8]}, 1e-13);
      for (int c = 0; c < 9; ++c) EXPECT_NEAR(own->GetPoint(i)[c], arc[c], 1e-13);
      if (i == 1) continue;  // the inner vectors are the spline's
      for (int c = 0; c < 9; ++c) EXPECT_NEAR(own->GetVector(i)[c], given.GetVector(i)[c], 1e-12);
    }
  }
}

TEST_F(QelCircularSweepTest, MakesCirclesOfWholeArcs) {
  QelCircularSweep* const sweep = CreateSweep(*factory, GetSections(QelMathPlane(), 40));
  const QelSurParam param = sweep->CreateParam(0.5, 0);
  // Narrowed on purpose: the curve made below must still cover the whole arc, so v = -1 and v = 1
  // are compared although they are outside these limits.
  sweep->SetLimits(QelSurLimits(0, -0.5, 1, 0.2, sweep->GetParamReference()));
  const QelCurve* const circle = sweep->MakeIsoParametricCurve(QelIsoParameterU, param, factory.get());
  for (const double v : {-1.0, -0.3, 1.0}) {
    QelCrvParam place;
    // Turns v into a ratio of the circle's limits: -0.3 becomes 0.35. The points agree only if the
    // angle grows evenly with v.
    place.SetParam(0.5 * (v + 1), circle->GetLimits());
    EXPECT_LE(circle->EvalPoint(place).DistanceTo(sweep->EvalPoint(sweep->CreateParam(0.5, v))), 1e-13);
  }
  // A line in the parameter plane knows which part of the circle it is.
  const QelSurParamReference* const reference = sweep->GetParamReference();
  const auto* const line = factory->CreatePLine({0.5, -0.4, reference}, {0.5, 0.1, reference}, sweep);
  const QelCurve* const equivalent = line->CreateEquivalentCurve(factory.get());
  ASSERT_NE(equivalent, nullptr);
  for (const double ratio : {0.0, 0.3, 1.0}) {
    QelCrvParam onLine, onCircle;
    // On the line, ratio 0.3 is v = -0.4 + 0.3 * 0.5 = -0.25, and the equivalent curve must be
    // there at 0.3 of its own limits.
    onLine.SetParam(ratio, line->GetLimits());
    onCircle.SetParam(ratio, equivalent->GetLimits());
    EXPECT_LE(line->EvalPoint(onLine).DistanceTo(equivalent->EvalPoint(onCircle)), 1e-13);
  }
}

TEST_F(QelCircularSweepTest, CanBeSheared) {
  QelCircularSweep* const sweep = CreateSweep(*factory, GetSections(QelMathPlane(), 40));
  const auto sample = [](const QelSurface* surface) {
    std::vector<QelMathPoint> points;
    for (const double u : {0.0, 0.3, 1.2}) {
      for (const double v : {-1.0, 0.1, 1.0})
        points.push_back(surface->EvalPoint(surface->CreateParam(u, v)));
    }
    return points;
  };
  const std::vector<QelMathPoint> before = sample(sweep);
  // A shear is no similitude, so the arcs become ellipses, while each point must keep its u and v.
  const QelMathTransformation shear(QelMath3x3Matrix({1, 0, 0}, {0.5, 1, 0}, {0, 0, 1}), QelMathVector());
  sweep->ApplyTransformation(shear);
  const std::vector<QelMathPoint> after = sample(sweep);
  for (std::size_t i = 0; i < before.size(); ++i) EXPECT_LE(after[i].DistanceTo(shear * before[i]), 1e-13);

  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  const std::vector<QelMathPoint> read =
      sample(QelCast<QelSurface>(loaded->FindObjectFromTag(sweep->GetTag())));
  // No tolerance here: the duplicate must evaluate to the very same numbers, shear included.
  for (std::size_t i = 0; i < read.size(); ++i) EXPECT_EQ(read[i].DistanceTo(after[i]), 0);
  const QelCurve* const ellipse =
      sweep->MakeIsoParametricCurve(QelIsoParameterU, sweep->CreateParam(0.3, 0), factory.get());
  QelCrvParam middle;
  // The samples run through v fastest, so after[4] is u = 0.3, v = 0.1, which is (0.1 + 1) / 2 =
  // 0.55 of the arc.
  middle.SetParam(0.55, ellipse->GetLimits());
  EXPECT_LE(ellipse->EvalPoint(middle).DistanceTo(after[4]), 1e-13);
}

TEST_F(QelCircularSweepTest, CombinesCoordinatesThatOutliveTheLock) {
  const QelCircularSweep* const sweep = CreateSweep(*factory, GetSections(QelMathPlane(), 40));
  std::unique_ptr<const QelMathFunctionXY> combination;
  double expected = 0;
  {
    const QelEquationLock lock(sweep);
    const QelMathFunctionXY *xyz[3], *others[3];
    sweep->GetEquation(1, 1, xyz[0], xyz[1], xyz[2]);
    sweep->GetEquation(2, 1, others[0], others[1], others[2]);
    const QelMathFunctionXY *const both[] = {xyz[0], xyz[2]}, *const mixed[] = {xyz[0], others[2]};
    const double coefficients[] = {0.6, -0.8};
    combination.reset(xyz[0]->FormalCombination(2, both, coefficients, 3));
    // The mixed pair takes its functions from two different patches, and for that the answer is
    // null, not an error.
    EXPECT_EQ(xyz[0]->FormalCombination(2, mixed, coefficients, 3), nullptr);
    // Worked out while the lock still holds, since xyz is not used after it. u = 0.2 lies in the
    // first patch, from 0 to 0.5.
    expected = 0.6 * xyz[0]->Eval(0.2, 0.4) - 0.8 * xyz[2]->Eval(0.2, 0.4) + 3;
  }
  ASSERT_NE(combination, nullptr);
  EXPECT_NEAR(combination->Eval(0.2, 0.4), expected, 1e-13);
}

TEST_F(QelCircularSweepTest, RefusesWhatIsNoArc) {
  const double params[] = {0, 1};
  QelMathSetOfPointsNDWithVectors wide(10), one(9), flat(9);
  // The first array is a proper quarter circle, so wide fails only for its tenth coordinate and
  // one only for being a single arc. The second has its ends at (1, 0, 0) and (-1, 0, 0), opposite
  // each other across the centre, which leaves the plane of the arc open.
  const double numbers[10] = {0, 0, 0, 1, 0, 0, 0, 1, 0}, straight[] = {0, 0, 0, 1, 0, 0, -1, 0, 0};
  one.AddPoint(numbers);
  for (int i = 0; i < 2; ++i) {
    wide.AddPoint(numbers);
    flat.AddPoint(straight);
  }
  auto& inner = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  for (const QelMathSetOfPointsNDWithVectors* const points : {&wide, &one, &flat})
    EXPECT_EQ(ErrorCodeOf([&] { inner.CreateCircularSweep(points, params); }), 0x20008u);
  EXPECT_EQ(GetCount(), 0u);
}

}  // namespace
