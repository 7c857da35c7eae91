/*
 * Surfaces that linear maps make from planes and cylinders are compared with points worked out by
 * hand. A parameter pair means the same on the image as on its reference, so an expected point is
 * the reference point put through the map. The two IsASurface tests instead hand a creating
 * function to QelCheckSurfaces, which supplies the factory, the plane and the size.
 */
#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"

#include <gtest/gtest.h>

#include <cmath>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// The origin stays where it is. A factor of -1 gives a mirror, and 0 a map without an inverse.
QelMathTransformation Stretch(double x, double y, double z) {
  return {QelMath3x3Matrix({x, 0, 0}, {0, y, 0}, {0, 0, z}), {0, 0, 0}};
}

class QelLinearTransfoSurfaceKvoTest : public QelClassTest {
 protected:
  QelLinearTransfoSurface* CreateImage(QelMathTransformation map, QelSurface* reference) {
    return QelCreatorOf(factory.get()).CreateLinearTransfoSurface(map, reference);
  }
  QelSurface* CreateCylinder(double radius) {
    return TestCylinder::CreateIn(*factory, {0, 0, 0}, {radius, 0, 0}, {0, radius, 0}, 0, Qel2PI, 10).Get();
  }
};

// A sheared plane, with a length of its own along u and v.
TEST_F(QelLinearTransfoSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces(
      [](QelGeoFactory& target, const QelMathPlane& plane, double size) -> QelSurface* {
        QelPlane* const reference = target.CreatePlane(QelMathPlane());
        reference->SetLimits(QelSurLimits(0, 0, size, 0.7 * size, reference->GetParamReference()));
        QelMathVector a, b;
        plane.GetDirections(a, b);
        // The three vectors are the images of x, y and z. The second has a part along a, so u and
        // v don't meet at a right angle. The derivatives have the lengths 0.8 and sqrt(0.09 +
        // 0.36), about 0.67.
        QelMathTransformation map(QelMath3x3Matrix(0.8 * a, 0.3 * a + 0.6 * b, plane.GetNormal()),
                                  plane.GetOrigin() - QelMathO);
        return QelCreatorOf(&target).CreateLinearTransfoSurface(map, reference);
      },
      {.findsParams = false});
}

// An elliptic cylinder, which goes all the way round.
TEST_F(QelLinearTransfoSurfaceKvoTest, IsASurfaceAlsoWhereParametersGoAround) {
  QelCheckSurfaces(
      [](QelGeoFactory& target, const QelMathPlane& plane, double size) -> QelSurface* {
        QelMathVector a, b;
        plane.GetDirections(a, b);
        // From a cylinder of radius size this makes half axes of 0.4 * size and 0.3 * size.
        QelMathTransformation map(QelMath3x3Matrix(0.4 * a, 0.3 * b, plane.GetNormal()),
                                  plane.GetOrigin() - QelMathO);
        return QelCreatorOf(&target).CreateLinearTransfoSurface(
            map, target.CreateCylinder(QelMathAxis(), size, 0, size, 0, Qel2PI));
      },
      {.findsParams = false});
}

// What it stands on has no part in that.
TEST_F(QelLinearTransfoSurfaceKvoTest, IsStretchedWithoutTheOtherSurface) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelSurface* const image = CreateImage(Stretch(2, 1, 1), plane);
  // The new map follows the one that the image has already: (4, 5, 0) becomes (8, 5, 0) and then
  // (8, 15, 0).
  image->ApplyTransformation(Stretch(1, 3, 1));
  ExpectPoint(image, 4, 5, {8, 15, 0});
  ExpectPoint(plane, 4, 5, {4, 5, 0});
}

TEST_F(QelLinearTransfoSurfaceKvoTest, TheImageOfAnImageStandsOnTheInnermostSurface) {
  QelSurface* const cylinder = CreateCylinder(5);
  QelSurface* const inner = CreateImage(Stretch(2, 1, 1), cylinder);
  // These limits are set on the inner image, not on the cylinder, so the outer one must take them
  // from the surface it was made from, although it ends up standing on the cylinder.
  inner->SetLimits(QelSurLimits(0, 2, QelPI, 5, inner->GetParamReference()));
  const QelLinearTransfoSurface* const outer = CreateImage(Stretch(1, 3, 1), inner);
  EXPECT_EQ(outer->GetReferenceSurface(), cylinder);
  ExpectLimits(outer, 0, 2, QelPI, 5);
  // Both maps are in effect: of (5 * sqrt(0.5), 5 * sqrt(0.5), 3) the inner one doubles x and the
  // outer one triples y.
  ExpectPoint(outer, QelPI / 4, 3, {10 * std::sqrt(0.5), 15 * std::sqrt(0.5), 3});
  EXPECT_EQ(QelTestRecord(*outer).bytes.size(), 144u);
}

TEST_F(QelLinearTransfoSurfaceKvoTest, AStretchedCopyElsewhereBringsWhatItStandsOnAlone) {
  const QelLinearTransfoSurface* const image =
      CreateImage(Stretch(2, 1, 1), factory->CreatePlane(QelMathPlane()));
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  QelTransfoManager manager(Stretch(1, 3, 1), other.get(), QelMovedCopies);
  ExpectPoint(static_cast<QelSurface*>(manager.ReadImage(image)), 4, 5, {8, 15, 0});
  // The two are the image and its plane: the second stretch adds no surface in between.
  EXPECT_EQ(QelKvoContainer::GetContainer(other.get(), QelKvoOrdinary)->GetObjectCount(), 2u);
}

// The planes x = 0 and x = 1, stretched to x = 0 and x = 2.
TEST_F(QelLinearTransfoSurfaceKvoTest, FindsTheMotionBetweenTwoImages) {
  const auto create = [&](double x) {
    return CreateImage(Stretch(2, 1, 1), factory->CreatePlane(QelMathPlane({x, 0, 0}, QelMathVector(0, 1, 0),
                                                                           QelMathVector(0, 0, 1))));
  };
  const QelSurface *const first = create(0), *const second = create(1);
  // The motion counts in the space of the images, where the planes are 2 apart, and not as the 1
  // between their references.
  EXPECT_TRUE(first->IsConfused(QelMathTransformation(QelMathVector(2, 0, 0)), second));
  EXPECT_FALSE(first->IsConfused(QelMathTransformation(QelMathVector(1, 0, 0)), second));
  // This map flattens its plane to the line x = 0, z = 0. It has no inverse, and the comparison
  // must still answer no.
  const QelSurface* const flat =
      CreateImage(Stretch(0, 1, 1), first->GetContainer()->CreatePlane(QelMathPlane()));
  EXPECT_FALSE(first->IsConfused(QelMathTransformation(), flat));
}

// The plane z = 0 behind the mirror z = 2.5 faces the same way as before, and not the mirror.
TEST_F(QelLinearTransfoSurfaceKvoTest, TheOffsetOfAMirrorImageGoesAlongItsNormal) {
  QelMathTransformation mirror(Stretch(1, 1, -1).GetMatrix(), {0, 0, 5});
  const QelSurface* const image = CreateImage(mirror, factory->CreatePlane(QelMathPlane()));
  QelMathTransformation2D* map = nullptr;
  const QelSurface* const offset = image->CreateOffset(factory.get(), 2, image->GetLimits(), map);
  EXPECT_EQ(map, nullptr);
  // The normal follows the derivatives along u and v, which this mirror leaves alone, so z goes
  // from 5 to 7. A mirrored normal would point down and give 3.
  ExpectPoint(offset, 3, 4, {3, 4, 7});

  // Inside out, so that the reference's normal points against its derivatives, and the image's doesn't.
  QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 10, 0, 8, 0, 3);
  // An offset of -15 from radius 10 goes through the axis and ends 5 beyond it.
  QelSurface* const inside = QelCreatorOf(factory.get()).CreateProcOffsetSurface(-15, cylinder, {});
  const QelSurface* const turned = CreateImage(QelMathTransformation(QelMathVector(0, 0, 5)), inside);
  const QelSurParam param = turned->CreateParam(3, 4);
  ExpectPoint(turned->CreateOffset(factory.get(), 2, turned->GetLimits(), map), 3, 4,
              turned->EvalPoint(param) + 2 * turned->EvalNormal(param));
}

}  // namespace
