/*
 * Checks the cylinder surface against values worked out by hand: where its points lie, what it
 * refuses, which motions map it onto itself, and how it survives scaling, copying, comparison and
 * records. By default u is an arc length, the angle times the radius at creation, and v runs along
 * the axis, so radius 6 gives a whole turn of 12 pi. Each test works in a container of its own
 * held by the fixture, and one adds a larger container to copy from. Record tests write bytes and
 * read them back with the same options and version.
 */
#include "platform/interfaces/QelCylinder.h"

#include <gtest/gtest.h>

#include <cmath>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/stream/QelKvoStream.h"

namespace {

const QelMathVector kX(1, 0, 0), kY(0, 1, 0), kZ(0, 0, 1);
const QelMathAxis kUpright(QelMathO, kX, kY, kZ);
// Tilted, and away from the origin.
const QelMathAxis kTilted({1000, -2000, 500}, {2, 1, 2}, {-2, 2, 1}, {-1, -2, 2});

// The first four coefficients are the linear part of the map, the last two its shift in u and v.
// The list of expected values must hold all six.
void ExpectMap(const QelMathTransformation2D& map, const std::vector<double>& expected) {
  double c[6];
  map.GetCoef(c);
  for (int k = 0; k < 6; ++k) EXPECT_NEAR(c[k], expected[k], 1e-6) << "coefficient " << k;
}

// Wraps the surface calls that the tests share and owns the factory in which they create their
// cylinders.
class QelCylinderKvoTest : public testing::Test {
 protected:
  static QelMathPoint PointAt(const QelSurface* surface, double u, double v) {
    return surface->EvalPoint(surface->CreateParam(u, v));
  }
  // Options and version are set before streaming because they decide the layout, as the sizes
  // expected in the last test show.
  static std::vector<unsigned char> Write(const QelSurface* surface, unsigned options, int version) {
    QelKvoStream out;
    out.GetImpl()->SetOptions(options);
    out.GetImpl()->SetVersion(version);
    surface->GetImplKvo()->Stream(out);
    return out.GetImpl()->GetBytes();
  }
  // The bytes must be read with the options and version they were written with. The surface passed
  // in is overwritten in place.
  void Read(QelSurface* surface, const std::vector<unsigned char>& bytes, unsigned options, int version) {
    QelKvoStream in(bytes.data(), bytes.size());
    in.GetImpl()->SetOptions(options);
    in.GetImpl()->SetVersion(version);
    QelListPtrQelIKvoObject links;
    surface->GetImplKvo()->UnStream(links, in);
  }
  // Counts the ordinary objects in the container, which lets a test show that a refused creation
  // left none behind.
  unsigned GetCount() const {
    return QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount();
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelCylinderKvoTest, IsASurface) {
  struct Kind {
    const char* name;
    double hand, startAngle, endAngle;
  };
  // The second kind has a reversed third direction and runs from 5 to 9 radians, across 2 pi. The
  // narrow one starts at a negative angle.
  for (const Kind& kind : {Kind{"whole", 1, 0, Qel2PI}, Kind{"left-handed, over the seam", -1, 5, 9},
                           Kind{"narrow", 1, -0.2, 0.3}}) {
    SCOPED_TRACE(kind.name);
    QelCheckSurfaces(
        [&](QelGeoFactory& made, const QelMathPlane& plane, double size) {
          QelMathVector u, v;
          plane.GetDirections(u, v);
          const QelMathAxis axis(plane.GetOrigin(), u, v, kind.hand * (u ^ v));
          return made.CreateCylinder(axis, 0.4 * size, -0.1 * size, 0.6 * size, kind.startAngle,
                                     kind.endAngle);
        },
        {.invariantMotions = 3});
  }
}

TEST_F(QelCylinderKvoTest, StandsWhereItsAxisSays) {
  const QelCylinder* const cylinder = factory->CreateCylinder(kTilted, 6, 0, 9, 0, QelPIBY2);
  // u = 3 pi on radius 6 is a quarter turn, so the point is the origin plus 6 along the second
  // direction and 9 along the third: x = 1000 - 4 - 3 = 993.
  EXPECT_LT(PointAt(cylinder, 3 * QelPI, 9).DistanceTo({993, -2002, 508}), 1e-9);
  const QelMathBox box = cylinder->GetBoundingBox();
  EXPECT_LT(box.GetLow().DistanceTo({993, -2004, 502}), 1e-5);
  // The greatest y and z are reached inside the arc, not at its ends: sqrt(2 * 2 + 4 * 4) =
  // 4.472136 above the centre. A box around the corners alone would be too small.
  EXPECT_LT(box.GetHigh().DistanceTo({1004, -1995.527864, 510.472136}), 1e-5);
  QelMathOBB oriented;
  ASSERT_EQ(cylinder->GetAdvancedBoundingBox(oriented), 0);
  // The factors after 8 are half sides of the box around the quarter arc: 6 * (1 - cos(45
  // degrees)) / 2 in depth, 6 * sin(45 degrees) across, and half the height of 9.
  EXPECT_NEAR(oriented.Volume(), 8 * 0.878680 * 4.242641 * 4.5, 1e-3);

  // The third direction against the first two.
  const QelCylinder* const hanging = factory->CreateCylinder({QelMathO, kX, kY, -kZ}, 2, 0, 10, 0, 1);
  EXPECT_NEAR(hanging->GetBoundingBox().GetLow().GetZ(), -10, 1e-6);
  EXPECT_NEAR(hanging->GetBoundingBox().GetHigh().GetZ(), 0, 1e-6);
}

TEST_F(QelCylinderKvoTest, RefusesWhatIsNoCylinder) {
  // Two equal directions span no plane, so there is no axis to build on, and the count shows that
  // nothing was created.
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateCylinder({QelMathO, kX, kX, kZ}, 1, 0, 1, 0, 1); }), 0x20008u);
  EXPECT_EQ(GetCount(), 0u);
  QelCylinder* const cylinder = factory->CreateCylinder(kUpright, 2, 1, 5, 0, Qel2PI);
  // Each refused call below must leave the cylinder as it was, which is checked by evaluating this
  // point again.
  const QelMathPoint before = PointAt(cylinder, 1, 2);
  EXPECT_EQ(ErrorCodeOf([&] { cylinder->SetRadius(0); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { cylinder->SetUParametrization(0, 0, 0, 1); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { cylinder->SetAxisLimits(3, 2); }), 0x2001Eu);
  QelMathTransformation2D* map = nullptr;
  // Radius 2 with an offset of -2 would leave a radius of 0.
  EXPECT_EQ(ErrorCodeOf([&] { cylinder->CreateOffset(factory.get(), -2, cylinder->GetLimits(), map); }),
            0x20008u);
  EXPECT_EQ(PointAt(cylinder, 1, 2).DistanceTo(before), 0);
  EXPECT_EQ(GetCount(), 1u);

  const QelSurface* const offset = cylinder->CreateOffset(factory.get(), 3, cylinder->GetLimits(), map);
  // The offset has radius 5 but keeps the u scale of the cylinder it came from. u = pi is
  // therefore pi / 2 in angle, not pi / 5, and the point lies on the y axis.
  EXPECT_LT(PointAt(offset, QelPI, 1).DistanceTo({0, 5, 1}), 1e-12);
}

// An end a little below the start, as rounding can leave it.
TEST_F(QelCylinderKvoTest, IsNeverReversed) {
  QelCylinder* const cylinder = factory->CreateCylinder(kUpright, 2, 1, 50, 0, Qel2PI);
  cylinder->SetLimits(QelSurLimits(0, 5, 4 * QelPI, 4.9995, cylinder->GetParamReference()));
  // The end is raised to the start, giving a cylinder of no height at 5 rather than a range that
  // runs backwards.
  EXPECT_EQ(cylinder->GetAxisEnd(), 5);
  EXPECT_NEAR(cylinder->GetBoundingBox().GetLow().GetZ(), 5, 1e-6);
  EXPECT_NEAR(cylinder->GetBoundingBox().GetHigh().GetZ(), 5, 1e-6);
}

// An arc that was opened to a whole turn.
TEST_F(QelCylinderKvoTest, FindsItsPointsWhenItHasGrown) {
  // Radius 6 fixes u at 6 per radian. Opening the quarter arc to a whole turn stretches its range
  // to 12 pi without changing that scale.
  QelCylinder* const cylinder = factory->CreateCylinder(kTilted, 6, 0, 9, 0, QelPIBY2);
  cylinder->SetAngleLimits(0, Qel2PI);
  const QelSurLimits limits = cylinder->GetLimits();
  for (int k = 0; k < 64; ++k) {
    const double u = k * 12 * QelPI / 64;
    QelSurParam found;
    ASSERT_NE(cylinder->GetParam(PointAt(cylinder, u, 4), found, limits), QelSolutionNone);
    // On the seam the search may answer with either end of the turn, so the difference is taken
    // modulo 12 pi.
    EXPECT_NEAR(std::remainder(found.GetParamU() - u, 12 * QelPI), 0, 1e-9);
  }
  cylinder->SetLimits(limits);
  // The new range starts before the old seam. The curve at constant v must run from 6 * (-pi / 2)
  // = -3 pi to 6 pi, not be cut or wrapped at 0.
  cylinder->SetAngleLimits(-QelPIBY2, QelPI);
  const QelCurve* const circle =
      cylinder->MakeIsoParametricCurve(QelIsoParameterV, cylinder->CreateParam(0, 4), factory.get());
  EXPECT_LT(circle->EvalPoint(circle->GetStartLimit()).DistanceTo(PointAt(cylinder, -3 * QelPI, 4)), 1e-9);
  EXPECT_LT(circle->EvalPoint(circle->GetEndLimit()).DistanceTo(PointAt(cylinder, 6 * QelPI, 4)), 1e-9);
}

TEST_F(QelCylinderKvoTest, MovesAlongItself) {
  const QelMathPoint far(1e5, 2e5, -5e4);
  const QelMathVector axis(-1 / 3.0, -2 / 3.0, 2 / 3.0), across(2 / 3.0, 1 / 3.0, 2 / 3.0);
  const QelCylinder* const cylinder =
      factory->CreateCylinder({far, across, axis ^ across, axis}, 6, 0, 9, 0, Qel2PI);
  EXPECT_TRUE(cylinder->IsInvariant(QelMathTransformation(1e-4 * axis)));
  EXPECT_FALSE(cylinder->IsInvariant(QelMathTransformation(1e-3 * across)));
  QelMathTransformation2D map;
  EXPECT_TRUE(cylinder->IsInvariant(
      QelMathTransformation(2.5 * axis) * QelMathTransformation(100 * QelPI / 180, QelMathLine(far, axis)),
      &map));
  // A turn by 100 degrees on radius 6 moves u by 6 * 1.745329 = 10.471976, and the slide along the
  // axis moves v by 2.5.
  ExpectMap(map, {1, 0, 0, 1, 10.471976, 2.5});

  QelCylinder* const upright = factory->CreateCylinder(kUpright, 2, 1, 5, 0, Qel2PI);
  // The mirror sends heights 1 to 5 to -1 to -5. The cylinder expresses this by new limits,
  // exchanged so that the start stays below the end.
  upright->ApplyTransformation({QelMath3x3Matrix(kX, kY, -kZ), QelMathVector()});
  EXPECT_EQ(upright->GetAxisStart(), -5);
  EXPECT_EQ(upright->GetAxisEnd(), -1);
}

TEST_F(QelCylinderKvoTest, StaysEndlessWhenItIsScaled) {
  const double infinite = factory->GetInfinite();
  QelCylinder* const cylinder = factory->CreateCylinder(kUpright, 2, -infinite, 5, 0, 1);
  // The ratios multiply to 1, so the finite end goes 5, 2.5, 10, 5. The infinite start must stay
  // at exactly the same value each time instead of shrinking or growing with the rest.
  for (const double ratio : {0.5, 4.0, 0.5}) {
    cylinder->ApplyTransformation(QelMathTransformation(QelMathO, ratio));
    EXPECT_EQ(cylinder->EvalPoint(cylinder->GetStartLimit()).GetZ(), -infinite);
  }
  EXPECT_EQ(cylinder->GetAxisEnd(), 5);
}

// Its centre lies far beyond a smaller model, its points don't.
TEST_F(QelCylinderKvoTest, GetsANearerCentreInASmallerModel) {
  constexpr double far = 1e8;
  const QelFactoryOwner large(QelCreateKvoContainer(1, 1.0));
  // The limits nearly cancel the distance of the centre: the surface really spans z from -100 to
  // 500.
  QelCylinder* const cylinder =
      large->CreateCylinder({{3, 4, far}, kX, kY, kZ}, 200, -far - 100, -far + 500, 0, Qel2PI);
  const QelPointOnSurface* const point =
      large->CreatePointOnSurface(cylinder->CreateParam(0, 70 - far), cylinder);
  QelCloneManager manager(factory.get(), QelDuplicate);
  const auto* const copy = static_cast<const QelCylinder*>(manager.ReadImage(cylinder));
  // The centre slides along the axis to z = 0 and the axis limits shift by the same 1e8, so the
  // surface stays where it was.
  EXPECT_EQ(copy->GetAxis().GetOrigin().DistanceTo({3, 4, 0}), 0);
  EXPECT_EQ(copy->GetAxisStart(), -100);
  EXPECT_EQ(copy->GetAxisEnd(), 500);
  const auto* const copiedPoint = static_cast<const QelPointOnSurface*>(manager.ReadImage(point));
  // The point was stored at v = 70 - 1e8 on the original. On the copy its parameter has to follow
  // the moved centre, or it would leave z = 70.
  EXPECT_LT(copiedPoint->GetMathPoint().DistanceTo({203, 4, 70}), 1e-9);
}

TEST_F(QelCylinderKvoTest, ComparesItsSeamWhenAsked) {
  const QelCylinder* const cylinder = factory->CreateCylinder(kUpright, 2, 1, 5, 0, Qel2PI);
  // It covers the same points as the first cylinder, with the seam turned by one radian.
  const QelCylinder* const otherSeam = factory->CreateCylinder(kUpright, 2, 1, 5, 1, 1 + Qel2PI);
  for (const bool isAsked : {false, true}) {
    QelCompareContext context(nullptr, 0);
    context.SetCheckCircleMaxLimits(isAsked);
    EXPECT_EQ(OutcomeOf([&](QelCompareResult& result) {
                return CompareGeometricEntities(cylinder, otherSeam, context, result);
              }),
              isAsked ? QelCompareDifferent : QelCompareSame);
  }
}

TEST_F(QelCylinderKvoTest, Records) {
  constexpr unsigned compact = 0x2000;
  QelCylinder* const cylinder = factory->CreateCylinder(kUpright, 2, 1, 5, 0, Qel2PI);
  EXPECT_EQ(Write(cylinder, 0, 1012).size(), 136u);
  // The older version writes 8 bytes less than the newer one.
  EXPECT_EQ(Write(cylinder, 0, 1011).size(), 128u);
  EXPECT_EQ(Write(cylinder, compact, 1012).size(), 82u);

  // The greatest limits come back from records that hold them; older ones place them around the limits.
  cylinder->SetAngleLimits(0, QelPIBY2);
  struct Form {
    unsigned options;
    int version;
    double low;
  };
  // The limits are now 0 to pi in u, while a whole turn is 4 pi. A record of version 1011 gets its
  // greatest limits centred on pi / 2, so they start at pi / 2 - 2 pi = -1.5 pi.
  for (const Form& form : {Form{0, 1012, 0}, Form{compact, 1012, 0}, Form{0, 1011, -1.5 * QelPI}}) {
    // Every value of the copy differs from the original beforehand, so agreement afterwards can
    // only come from the record.
    QelCylinder* const copy = factory->CreateCylinder(kTilted, 3, 7, 8, 1, 2);
    Read(copy, Write(cylinder, form.options, form.version), form.options, form.version);
    EXPECT_TRUE(copy->GetLimits() == cylinder->GetLimits());
    EXPECT_NEAR(copy->GetMaxLimits().GetRangeU().GetLow(), form.low, 1e-12);
    EXPECT_EQ(PointAt(copy, 1, 2).DistanceTo(PointAt(cylinder, 1, 2)), 0);
  }
  std::vector<unsigned char> damaged = Write(cylinder, 0, 1012);
  std::fill_n(damaged.end() - 24, 8, static_cast<unsigned char>(0));  // the unit of u
  EXPECT_THROW(Read(cylinder, damaged, 0, 1012), QelGeoObIntError);
}

}  // namespace
