/*
 * Tests that a sweep surface works on a surface of its own, although it is made from one that the
 * caller hands in. CreateNurbs makes a curved patch and CreateSweep wraps it, for the shared
 * surface checks as well as for tests on a model. Those tests change one side and look at what the
 * other side shows.
 */
#include "library/SurfaceKvo.m/Sweep/QelSweepSurfaceKvo.h"

#include <gtest/gtest.h>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

// A parabola along v, which another one along u carries.
QelNurbsSurface* CreateNurbs(QelGeoFactory& factory, const QelMathPlane& plane, double size) {
  // A parameter is also a distance in the plane, as both run evenly from 0 to size. At size 10 the
  // central control point stands 10 * (0.6 - 0.3) = 3 above the plane, and the corners lie in it.
  QelMathVector x, y;
  plane.GetDirections(x, y);
  const double ends[] = {0, size};
  const int multiplicities[] = {3, 3};
  const QelKnotVector knots(2, false, 2, ends, multiplicities);
  QelMathGridOfPoints poles(3, 3);
  for (int i = 0; i < 3; ++i) {
    for (int j = 0; j < 3; ++j) {
      const double height = 0.6 * (j % 2) - 0.3 * (i % 2);
      poles.SetPoint(plane.GetOrigin() + size * (0.5 * i * x + 0.5 * j * y + height * (x ^ y)), i, j);
    }
  }
  return factory.CreateNurbsSurface(knots, knots, 0, poles, nullptr, QelKeepKnots);
}

QelSweepSurface* CreateSweep(QelGeoFactory& factory, const QelMathPlane& plane, double size) {
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateSweepSurface(
      CreateNurbs(factory, plane, size));
}

TEST(QelSweepSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces(&CreateSweep, {.findsParams = false, .findsMotions = false});
}

class QelSweepSurfaceKvoModelTest : public QelClassTest {};

TEST_F(QelSweepSurfaceKvoModelTest, SharesNothingWithTheSurfaceThatItWasMadeFrom) {
  QelNurbsSurface* const given = CreateNurbs(*factory, QelMathPlane(), 10);
  // Counted before the sweep is made, so equality at the end means that removing the sweep takes
  // along what it brought and leaves the given surface.
  const unsigned count = GetCount();
  QelSweepSurface* const sweep =
      QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())->CreateSweepSurface(given);
  given->SetOneControlPoint(1, 1, {7, 8, 9});
  ExpectPoint(sweep, 0, 0, {0, 0, 0});
  sweep->SetLimits({2, 3, 5, 6, nullptr});
  ExpectLimits(given, 0, 0, 10, 10);
  ExpectLimits(sweep, 2, 3, 5, 6);
  factory->Remove(sweep, 0);
  EXPECT_EQ(GetCount(), count);
}

TEST_F(QelSweepSurfaceKvoModelTest, CanBeStretchedInPlace) {
  QelSweepSurface* const sweep = CreateSweep(*factory, QelMathPlane(), 10);
  const QelMathTransformation stretch(QelMath3x3Matrix({2, 0, 0}, {0, 1, 0}, {0, 0.5, 1}), {1, 2, 3});
  // Must be taken before the surface moves. Lengths change with this matrix, yet the same
  // parameters have to find the image of the point.
  const QelMathPoint before = sweep->EvalPoint(sweep->CreateParam(3, 7));
  sweep->ApplyTransformation(stretch);
  ExpectPoint(sweep, 3, 7, stretch * before);
}

TEST_F(QelSweepSurfaceKvoModelTest, GivesBackNoLocksButItsOwn) {
  QelSweepSurface* const sweep = CreateSweep(*factory, QelMathPlane(), 10);
  // This lock goes past the sweep, which has none of its own to give back. Its Unlock must end in
  // one report and leave the inner lock in place.
  sweep->GetSurface()->Lock();
  const QelTestReports reports;
  sweep->Unlock();
  EXPECT_EQ(reports.GetCount(), 1);
  EXPECT_TRUE(sweep->GetSurface()->GetImplKvo()->IsLocked());
  sweep->GetSurface()->Unlock();
}

// Its offset stands on what it holds.
TEST_F(QelSweepSurfaceKvoModelTest, ChecksTellOffsetsOfSomethingElse) {
  auto& creator = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  QelNurbsSurface* const given = CreateNurbs(*factory, QelMathPlane(), 10);
  QelSweepSurface* const sweep = creator.CreateSweepSurface(given);
  QelTwx_CHECKUP report;
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(0.5, sweep, sweep->GetLimits());
  EXPECT_EQ(offset->Check(&report), 0);
  // The same shape at the same distance, but above the given surface instead of the one in the
  // sweep: only the dependence is wrong, not the places.
  QelSurface* const other = creator.CreateProcOffsetSurface(0.5, given, {});
  offset->Init(0.5, sweep, other);
  QelTwx_CHECKUP second;
  EXPECT_EQ(offset->Check(&second), 1);
  ASSERT_FALSE(second.GetFindings().empty());
  EXPECT_EQ(second.GetFindings()[0].diagnostic, "IncoherantDependancy");
}

}  // namespace
