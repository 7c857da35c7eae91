/*
 * Surfaces folded onto a cylinder or a cone, or unfolded from one, are checked for their points,
 * derivatives and limits, and above all for bounding boxes that hold them and are found in time.
 * The fixture lays an image over a reference surface, and CheckImages passes a deformation on to
 * the shared surface checks. On a folded cylinder of radius r, u is an arc length, so most
 * expected values follow from the angle u / r.
 */
#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvo.h"

#include <gtest/gtest.h>

#include <cmath>
#include <ctime>

#include "library/QelClassTest.h"
#include "library/QelGeometryChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcSurface.h"
#include "platform/interfaces/QelProcSurfaceLinear2D.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

class QelNonLinearTransfoSurfaceKvoTest : public QelClassTest {
 protected:
  template <class Deformation, class... Limits>
  QelNonLinearTransfoSurface* CreateImage(Deformation deformation, QelSurface* reference, Limits... limits) {
    return QelCreatorOf(factory.get()).CreateNonLinearTransfoSurface(deformation, reference, limits...);
  }
  // The base class must have its factory ready in its constructor, since this initializer runs
  // before SetUp. Each test gets a fixture object of its own, and so a plane whose limits it may
  // change.
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

// A rectangle beside the axis, inclined to it.
template <class CreateDeformation>
void CheckImages(const CreateDeformation& createDeformation) {
  QelCheckSurfaces(
      [&](QelGeoFactory& target, const QelMathPlane& plane, double size) -> QelSurface* {
        // Starting at x = 0.4 * size, the rectangle keeps clear of the cone's tip at the origin,
        // where the derivatives depend on the side one comes from.
        QelPlane* const rectangle = target.CreatePlane(QelMathPlane(
            {0.4 * size, -0.2 * size, 0.1 * size}, QelMathVector(1, 0, 0.3), QelMathVector(0, 1, 0.2)));
        rectangle->SetLimits(QelSurLimits(0, 0, 0.5 * size, 0.6 * size, rectangle->GetParamReference()));
        auto deformation = createDeformation(size);
        QelMathVector a, b;
        plane.GetDirections(a, b);
        // Composed on the left, the placement follows the bending: the rectangle is bent in its
        // own coordinates, and only the result moves to the plane that was asked for.
        deformation.ComposeLeft(
            QelMathTransformation(QelMath3x3Matrix(a, b, plane.GetNormal()), plane.GetOrigin() - QelMathO));
        return QelCreatorOf(&target).CreateNonLinearTransfoSurface(deformation, rectangle);
      },
      {.findsParams = false, .findsMotions = false});
}

TEST_F(QelNonLinearTransfoSurfaceKvoTest, IsASurfaceOnACylinder) {
  CheckImages([](double size) { return QelMathCylindricDeformationFolded(0.5 * size); });
}
TEST_F(QelNonLinearTransfoSurfaceKvoTest, IsASurfaceFromACylinder) {
  // The radius is negative here, so that its sign is covered as well.
  CheckImages([](double size) { return QelMathCylindricDeformationUnfolded(-0.7 * size); });
}
TEST_F(QelNonLinearTransfoSurfaceKvoTest, IsASurfaceOnACone) {
  // The cone is given by an angle, which doesn't grow with the size.
  CheckImages([](double) { return QelMathConicDeformationFolded(0.6); });
}
TEST_F(QelNonLinearTransfoSurfaceKvoTest, IsASurfaceFromACone) {
  CheckImages([](double) { return QelMathConicDeformationUnfolded(0.6); });
}

// A quarter of a turn on the cylinder of radius 10 about the line x = 0, z = -10.
TEST_F(QelNonLinearTransfoSurfaceKvoTest, WrapsAPlaneOnACylinder) {
  const QelSurface* const image = CreateImage(QelMathCylindricDeformationFolded(10), plane);
  // An arc of 2.5 * pi on radius 10 is an angle of pi / 4, with sine and cosine both sqrt(0.5).
  // The point is (10 * sin, 4, 10 * cos - 10), the normal (sin, 0, cos).
  const QelSurParam param = image->CreateParam(2.5 * QelPI, 4);
  const double half = std::sqrt(0.5);
  ExpectPoint(image, 2.5 * QelPI, 4, {10 * half, 4, 10 * half - 10});
  EXPECT_LE((image->EvalNormal(param) - QelMathVector(half, 0, half)).Norm(), 1e-14);
  QelMathVector Suu, Suv, Svv;
  image->EvalSecondDeriv(param, Suu, Suv, Svv);
  // Only u is curved: Suu is the normal times -1 / 10, while Suv and Svv vanish because v runs
  // straight along the axis.
  EXPECT_LE((Suu + QelMathVector(half, 0, half) / 10).Norm() + Suv.Norm() + Svv.Norm(), 1e-15);
}

// Wherever it lies.
TEST_F(QelNonLinearTransfoSurfaceKvoTest, HoldsUnboundedImagesInItsBox) {
  const double end = plane->GetLimits().GetRangeU().GetHigh(), far = 1e7;
  const auto check = [&](auto deformation) {
    // The shift comes after the bending, so the folded cylinder of radius 10 lies around x = 1e7,
    // where doubles are coarser and the box needs room for rounding.
    deformation.ComposeLeft(QelMathTransformation(QelMathVector(far, 0, 0)));
    const QelSurface* const image = CreateImage(deformation, plane);
    const QelMathBox box = image->GetBoundingBox();
    // A folded surface turns round as u grows, so its extreme points needn't lie at the ends.
    for (const double u : {-end, -3.0, 0.0, 12.0, 0.3 * end, end}) {
      for (const double v : {-end, -7.0, 0.2 * end, end}) {
        const QelMathPoint point = image->EvalPoint(image->CreateParam(u, v));
        // The box of a single point meets the other one just when the point is inside.
        EXPECT_TRUE(box.IsIntersecting(QelMathBox(point, point))) << u << ", " << v;
      }
    }
  };
  check(QelMathCylindricDeformationFolded(10));
  check(QelMathCylindricDeformationUnfolded(10));
  check(QelMathConicDeformationFolded(0.6));
  check(QelMathConicDeformationUnfolded(0.6));
}

// A pyramid under turned parameters, so that its edges run across the one patch that is left.
TEST_F(QelNonLinearTransfoSurfaceKvoTest, HoldsBentEdgesInItsBox) {
  const double knots[] = {0, 5, 10};
  const int multiplicities[] = {2, 1, 2};
  // Degree 1 with 2 + 1 + 2 knots gives 5 - 1 - 1 = 3 poles along each side. The surface has
  // creases at 5 both ways, and only the middle pole, number 4, is raised.
  const QelKnotVector side(1, false, 3, knots, multiplicities);
  QelMathGridOfPoints corners(3, 3);
  for (int i = 0; i < 9; ++i) corners.GetPoints()[i] = {5.0 * (i / 3), 5.0 * (i % 3), i == 4 ? 6.0 : 0.0};
  QelSurface* const pyramid = factory->CreateNurbsSurface(side, side, 0, corners, nullptr, QelKeepKnots, 0);
  QelMathTransformation2D turn;
  // Turned by 0.5 about (5, 5), the creases run askew to the new u and v. The corners of the
  // square are sqrt(18), about 4.24, from the middle, so it stays on the pyramid.
  turn.SetCoef(std::cos(0.5), std::sin(0.5), -std::sin(0.5), std::cos(0.5), 5, 5);
  QelSurface* const turned =
      QelCreatorOf(factory.get())
          .CreateProcSurface(new QelProcSurfaceLinear2D(pyramid, turn, QelSurLimits(-3, -3, 3, 3, nullptr)));
  const QelSurface* const image = CreateImage(QelMathCylindricDeformationFolded(5), turned);
  const QelMathBox box = image->GetBoundingBox();
  for (double u = -3; u <= 3; u += 0.25) {
    for (double v = -3; v <= 3; v += 0.25) {
      const QelMathPoint point = image->EvalPoint(image->CreateParam(u, v));
      EXPECT_TRUE(box.IsIntersecting(QelMathBox(point, point))) << u << ", " << v;
    }
  }
}

// The tip of a cone made from a plane has a tangent along each side only.
TEST_F(QelNonLinearTransfoSurfaceKvoTest, HasFiniteDerivativesAtTheTip) {
  const QelSurface* const cone = CreateImage(QelMathConicDeformationFolded(QelPI / 6), plane);
  QelMathVector d[5];
  cone->EvalFirstDeriv(cone->CreateParam(0, 0), d[0], d[1]);
  cone->EvalSecondDeriv(cone->CreateParam(0, 0), d[2], d[3], d[4]);
  // The angle around the axis is undefined at the tip. The derivative along u takes the side that
  // the positive x axis becomes, (sin, 0, cos) of pi / 6.
  EXPECT_LE((d[0] - QelMathVector(0.5, 0, std::sqrt(0.75))).Norm(), 1e-15);
  for (const QelMathVector& derivative : d) EXPECT_TRUE(std::isfinite(derivative.Norm()));
  // Angles around the axis are divided by sin(pi / 6) = 0.5, so pi / 2 becomes pi, and x is -4 *
  // 0.5.
  ExpectPoint(cone, 0, 4, {-2, 0, 4 * std::sqrt(0.75)}, 1e-14);  // a quarter of a turn became half a one
}

// Each coordinate of an image needs all three of the surface below: five million ways lead down from here.
TEST_F(QelNonLinearTransfoSurfaceKvoTest, BoxesOfTallStacksTakeNoLonger) {
  plane->SetLimits(QelSurLimits(0, 0, 10, 20, plane->GetParamReference()));
  QelSurface* top = plane;
  // 3 to the power of 14 is 4,782,969, so a box that followed each coordinate down separately
  // would visit the plane that often.
  for (int level = 0; level < 14; ++level) top = CreateImage(QelMathCylindricDeformationFolded(1000), top);
  // The bends are slight, the first lowers x = 10 by 0.05, so x only grows and z only falls along
  // u. The four corners therefore span the whole box.
  QelMathBox corners;
  for (const double u : {0, 10}) {
    for (const double v : {0, 20}) corners.AddInside(top->EvalPoint(top->CreateParam(u, v)));
  }
  // This clock counts processor time, so waiting for other programs doesn't fail the test.
  const std::clock_t start = std::clock();
  const QelMathBox box = top->GetBoundingBox();
  EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
  QelExpectTight(box, corners, 0.01);
}

// A sheet of 16 patches that is bent five times and gets a thickness.
TEST_F(QelNonLinearTransfoSurfaceKvoTest, BoxesOfManyPatchesInStacksTakeNoLonger) {
  QelMathGridOfPoints poles(7, 7);
  for (int i = 0; i < 7; ++i)
    for (int j = 0; j < 7; ++j)
      poles.SetPoint({10.0 * i, 10.0 * j, 5 * std::sin(0.7 * i) * std::cos(0.5 * j)}, i, j);
  QelKnotVector knots(3);
  // Degree 3 over 4 spans needs 3 + 4 = 7 poles each way, and 4 * 4 spans make the 16 patches.
  knots.SetUniformKnotVector(3, false, 4, 0, 10, 0);
  QelSurface* sheet = factory->CreateNurbsSurface(knots, knots, 0, poles, nullptr, QelKeepKnots);
  for (int level = 0; level < 5; ++level) sheet = CreateImage(QelMathCylindricDeformationFolded(500), sheet);
  // The offset moves points along the normal, so its box depends on the derivatives of all five
  // bends as well.
  const QelSurface* const side = factory->CreateOffsetSurface(0.5, sheet, sheet->GetLimits());
  const std::clock_t start = std::clock();
  EXPECT_FALSE(side->GetBoundingBox().IsEmpty());
  EXPECT_LT(std::clock() - start, 5 * CLOCKS_PER_SEC);
}

TEST_F(QelNonLinearTransfoSurfaceKvoTest, KeepsItsGreatestLimitsWithinTheOtherSurface) {
  const auto limits = [&](double u0, double v0, double u1, double v1) {
    return QelSurLimits(u0, v0, u1, v1, plane->GetParamReference());
  };
  const double end = plane->GetLimits().GetRangeU().GetHigh();
  QelSurLimits given = limits(0, 0, 3 * end, 7), outside = limits(2 * end, 0, 3 * end, 1);
  const QelMathCylindricDeformationFolded roll(10);
  QelNonLinearTransfoSurface* const image = CreateImage(roll, plane, given);
  // The u range from 0 to 3 * end is cut to what the plane has. One from 2 * end to 3 * end shares
  // nothing with it and is refused, on creation as well as later.
  EXPECT_TRUE(image->GetMaxLimits() == limits(0, 0, end, 7));
  EXPECT_EQ(ErrorCodeOf([&] { CreateImage(roll, plane, outside); }), 0x2000Au);
  EXPECT_EQ(ErrorCodeOf([&] { image->SetMaxLimits(outside); }), 0x2000Au);

  // On radius 10 this is half a turn, and x = 10 * sin(u / 10) has its peak of 10 in the middle,
  // not at an end.
  image->SetMaxLimits(limits(0, 0, 10 * QelPI, 7));
  EXPECT_NEAR(image->GetBoundingBox().GetHigh().GetX(), 10, 1e-3);
  // The angle ends at pi / 6 now, so x reaches 10 * 0.5 = 5. The box must follow the current
  // limits, and not stay as it was a moment ago.
  image->SetLimits(limits(0, 0, 5 * QelPI / 3, 7));
  EXPECT_NEAR(image->GetBoundingBox().GetHigh().GetX(), 5, 1e-3);
}

// The deformation comes with a tolerance of its own, and its radius stays when the surface is scaled.
TEST_F(QelNonLinearTransfoSurfaceKvoTest, CanBeSavedInModelsOfEachScale) {
  const double smallest = QelTolerance::Get(QelScaleSmall).GetLengthResolution();
  const auto create = [](QelGeoFactory& model, double radius) {
    QelMathCylindricDeformationFolded roll(radius);
    return QelCreatorOf(&model).CreateNonLinearTransfoSurface(roll, model.CreatePlane(QelMathPlane()));
  };
  for (const QelScaleCategory category : {QelScaleNormal, QelScaleLarge, QelScaleSmall}) {
    const QelFactoryOwner model(QelCreateKvoContainer(category, 1));
    // The lower limit of the radius is the same in models of each scale: half the finest
    // resolution is refused, twice that is accepted even in a large model.
    EXPECT_EQ(ErrorCodeOf([&] { create(*model, 0.5 * smallest); }), 0x20008u) << category;
    QelCheckRecordAndDump(*model, *create(*model, 2 * smallest));

    // The copy comes from a small model and grows by 1e4 on its way into this one, where it must
    // still be possible to save it with its tiny radius.
    QelTransfoManager growing(QelMathTransformation(QelMathO, 1e4), model.get(), QelMovedCopies);
    const QelFactoryOwner small(QelCreateKvoContainer(QelScaleSmall, 1));
    const QelIKvoObject* const copy = growing.ReadImage(create(*small, 2 * smallest));
    ASSERT_NE(copy, nullptr);
    QelCheckRecordAndDump(*model, static_cast<const QelGeometry&>(*copy));
  }
}

}  // namespace
