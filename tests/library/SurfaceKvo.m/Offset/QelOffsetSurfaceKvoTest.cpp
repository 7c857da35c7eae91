#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvo.h"

#include <gtest/gtest.h>

#include <cmath>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

class QelOffsetSurfaceKvoTest : public QelClassTest {
 protected:
  QelCylinder* CreateCylinder(double radius) {
    return factory->CreateCylinder(QelMathAxis(), radius, 0, 10, 0, Qel2PI);
  }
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
  turned->GetOffsetParam(plane->CreateParam(1000, 0), param);
  EXPECT_NEAR(param.GetParamU(), 999.99968, 1e-8);
  EXPECT_NEAR(param.GetParamV(), -0.79999991, 1e-8);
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
  const QelMathTransformation motion(QelMath3x3Matrix({-3, 0, 0}, {0, 3, 0}, {0, 0, 3}), QelMathVector());
  const struct {
    QelSurface* reference;
    double offset;
  } rows[] = {{CreatePlane(0), -6}, {CreateCylinder(10), 6}};
  for (const auto& row : rows) {
    QelOffsetSurface* const offset =
        factory->CreateOffsetSurface(2, row.reference, QelSurLimits(1, 2, 5, 6, nullptr));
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
      const QelMathPoint expected =
          reference->EvalPoint(onReference) + moved->GetOffset() * reference->EvalNormal(onReference);
      EXPECT_LE(expected.DistanceTo(place), 1e-9);
    }
  }
}

TEST_F(QelOffsetSurfaceKvoTest, LocksWhatItHolds) {
  QelCylinder* const cylinder = CreateCylinder(10);
  QelOffsetSurface* const offset = factory->CreateOffsetSurface(2, cylinder, cylinder->GetLimits());
  QelCylinder* const larger = CreateCylinder(15);
  const unsigned count = GetCount();
  for (int k = 0; k < 3; ++k) offset->Lock();
  const QelMathFunctionXY *x, *y, *z, *newX;
  offset->GetEquation(1, 1, x, y, z);
  offset->ReplaceOffsetGeometry(larger);
  offset->GetEquation(1, 1, newX, y, z);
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
  record.bytes.resize(10);
  record.Read(*offset, 1006);
  ExpectLimits(offset, -1, -2, 3, 4);
}

}  // namespace
