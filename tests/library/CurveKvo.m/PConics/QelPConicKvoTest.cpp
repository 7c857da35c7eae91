/*
 * Builds circles and ellipses in the parameter plane of a surface and checks where they fit, how
 * far their arcs can extend, what maps do to them and whether records restore them. One rule
 * stands behind the numbers: a parameter is the angle times a scale, which at creation is the
 * radius of a circle or hypot(major, minor) of an ellipse. GetLimits tells the arc in use,
 * GetMaxLimits how far the support lets it extend. The plane serves where sides don't matter,
 * patches where they do.
 */
#include "library/CurveKvo.m/PConics/QelPConicKvo.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <random>
#include <string>
#include <vector>

#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

class QelPConicKvoTest : public testing::Test {
 protected:
  // A flat surface that ends.
  QelSurface* CreatePatch(double u0, double v0, double u1, double v1) {
    return TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {u0, u1}, {v0, v1}).Get();
  }
  QelPCircle* CreateCircle(QelSurface* support, double u, double v, double radius, double start = 0,
                           double end = Qel2PI) {
    return factory->CreatePCircle(radius, QelSurParam(u, v, nullptr), start, end, support);
  }
  QelPEllipse* CreateEllipse(QelSurface* support, double u, double v, double major, double minor,
                             double offset, double start = 0, double end = Qel2PI) {
    return factory->CreatePEllipse(major, minor, offset, QelSurParam(u, v, nullptr), start, end, support);
  }
  static QelMathPoint2D PlaceAt(const QelPCurve* curve, double t) {
    double u, v;
    curve->EvalPointUV(curve->CreateParam(t)).GetParams(u, v);
    return {u, v};
  }
  static std::array<double, 2> RangeOf(const QelCrvLimits& limits) {
    std::array<double, 2> range;
    limits.GetExtremities(range[0], range[1]);
    return range;
  }
  static void ExpectRange(const QelCrvLimits& limits, double low, double high) {
    EXPECT_NEAR(RangeOf(limits)[0], low, 1e-6);
    EXPECT_NEAR(RangeOf(limits)[1], high, 1e-6);
  }
  unsigned CountObjects() const {
    return QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount();
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

TEST_F(QelPConicKvoTest, ArePCurves) {
  struct Middle {
    QelSurParam place;
    double size;
  };
  // A radius of 0.49 times the shorter side leaves a hundredth of that side free at each end, so a
  // whole circle fits, and so does the narrower ellipse at any offset angle.
  const auto middleOf = [](const QelSurLimits& room) {
    double u0, v0, u1, v1;
    room.GetExtremities(u0, v0, u1, v1);
    return Middle{{0.5 * (u0 + u1), 0.5 * (v0 + v1), room.GetParamReference()},
                  0.49 * std::min(u1 - u0, v1 - v0)};
  };
  const QelPCurveAbilities abilities{.crossesSeams = false};
  // Besides the whole turn, 5.1 gives an open arc from 0.3 to 5.4.
  for (const double end : {Qel2PI, 5.1}) {
    QelCheckPCurves(
        [&](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
          const auto [place, size] = middleOf(room);
          return made.CreatePCircle(size, place, 0.3, std::min(0.3 + end, 0.3 + Qel2PI), support);
        },
        abilities);
    QelCheckPCurves(
        [&](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
          const auto [place, size] = middleOf(room);
          return made.CreatePEllipse(size, 0.6 * size, 0.7, place, 0.3, std::min(0.3 + end, 0.3 + Qel2PI),
                                     support);
        },
        abilities);
  }
}

TEST_F(QelPConicKvoTest, ParametersKeepTheirAngle) {
  QelPCircle* const circle = CreateCircle(plane, 1, 2, 40);
  QelPEllipse* const ellipse = CreateEllipse(plane, 1, 2, 40, 30, 0);
  for (const double size : {80.0, 10.0}) {
    circle->Set(size, circle->GetCenter(), 0, Qel2PI, plane);
    ellipse->Set(size, 3, 0, ellipse->GetCenter(), 0, Qel2PI, plane);
    // Set changes the size but keeps the scale from creation: 20 * pi / 40 is a quarter turn for
    // radius 80 as well as for 10. The ellipse began with hypot(40, 30) = 50, so 25 * pi is a
    // quarter turn there and ends on the minor axis, at v = 2 + 3.
    EXPECT_LE((PlaceAt(circle, 20 * QelPI) - QelMathPoint2D(1, 2 + size)).Norm(), 1e-12);
    EXPECT_LE((PlaceAt(ellipse, 25 * QelPI) - QelMathPoint2D(1, 5)).Norm(), 1e-12);
  }
}

TEST_F(QelPConicKvoTest, MustFitTheirSupport) {
  QelSurface* const patch = CreatePatch(0, 0, 100, 60);
  const auto refuses = [&](const auto& make) {
    const unsigned before = CountObjects();
    EXPECT_THROW(make(), QelError);
    EXPECT_EQ(CountObjects(), before);
  };
  // The lowest point would be at v = 19.9 - 20 = -0.1.
  refuses([&] { CreateCircle(patch, 50, 19.9, 20); });
  refuses([&] { CreateCircle(patch, 50, 30, -2); });
  refuses([&] { CreateCircle(patch, 50, 30, 2, 1, 0); });
  refuses([&] { CreateEllipse(patch, 50, 30, 3, 4, 0); });
  refuses([&] {
    // Looks into the error for the range that the offset angle may have, then throws it on,
    // because refuses expects an exception.
    try {
      return CreateEllipse(patch, 50, 30, 4, 3, -0.1);
    } catch (const QelError& error) {
      EXPECT_EQ(error.GetNumbers(), (std::vector<double>{0, Qel2PI}));
      throw;
    }
  });
  // An excess of 0.001 is refused here, while the circle at 19.9995 further down may pass the side
  // by 0.0005.
  refuses([&] { CreateEllipse(patch, 50, 9.999, 20, 10, 0); });
  // Rounding noise below zero becomes exactly 0, unlike -0.1, which is refused.
  EXPECT_EQ(CreateEllipse(patch, 50, 30, 4, 3, -1e-17)->GetOffsetAngle(), 0);
  // Half the width along u of an ellipse with half axes 4 and 1, turned by 0.3. The support ends
  // just there, so rounding alone must not cause a refusal; the two sizes vary that rounding.
  const double reach = std::hypot(4 * std::cos(0.3), std::sin(0.3));  // touches the side
  for (const double size : {1.0, 3.0})
    EXPECT_NE(CreateEllipse(CreatePatch(0, 0, size * (20 + reach), 99), size * 20, 50, size * 4, size, 0.3),
              nullptr);

  // A circle that passes a side by less than counts is still a whole one, and grows with its support.
  QelPCircle* const circle = CreateCircle(patch, 50, 19.9995, 20);
  // 40 * pi is the whole turn for radius 20, so the side has cut nothing off.
  ExpectRange(circle->GetMaxLimits(), 0, 40 * QelPI);
  QelMathTransformation2D down;
  down.SetCoef(1, 0, 0, 1, 0, -1);
  // One unit lower the circle would reach v = -1.0005, which is more than a touch.
  refuses([&] {
    QelPCurve* copy;
    circle->CloneAndTransform2D(&down, nullptr, copy, nullptr);
  });
  // Another support is checked as well, and 9 by 9 can't hold a radius of 20.
  QelSurface* const small = CreatePatch(0, 0, 9, 9);
  refuses([&] {
    QelPCurve* copy;
    circle->CloneAndTransform2D(&down, small, copy, nullptr);
  });
}

// As much of a turn as lies on the support, and a file keeps it.
TEST_F(QelPConicKvoTest, TheSidesOfTheSupportCutTheTurn) {
  QelSurface* const patch = CreatePatch(0, 0, 100, 60);
  QelPCircle* const circle = CreateCircle(patch, 50, 30, 20, 1.8, 1.95);
  // Only the arc in use has to stay on the support. From 1.8 to 1.95 it lies near the top of the
  // circle, so the move succeeds although the bottom now passes v = 0.
  circle->SetCenter(QelSurParam(50, 10, nullptr));
  // The circle crosses v = 0 where the sine is -0.5, at -pi / 6 and 7 * pi / 6. Times the radius
  // 20 these are -10.47 and 73.30.
  ExpectRange(circle->GetMaxLimits(), -10.471976, 73.303829);
  EXPECT_FALSE(circle->IsClosed());
  QelPEllipse* const ellipse = CreateEllipse(patch, 50, 30, 20, 10, QelPI / 6, 0.8, 1);
  ellipse->SetCenter(QelSurParam(50, 10, nullptr));
  // The upper end is the angle pi, where v = 10 - 20 * sin(pi / 6) = 0. The scale is hypot(20, 10)
  // = 22.36, and pi times that is 70.248.
  ExpectRange(ellipse->GetMaxLimits(), -38.329423, 70.248147);
  EXPECT_THROW(circle->SetLimits(QelCrvLimits(20, 90, circle->GetParamReference())), QelError);
  // Choosing another arc doesn't move the maximum, which depends on the sides; 90 was refused
  // because it lies beyond 73.30.
  circle->SetLimits(QelCrvLimits(0, 73, circle->GetParamReference()));
  ExpectRange(circle->GetMaxLimits(), -10.471976, 73.303829);

  // Inside, but near a side.
  ExpectRange(CreateEllipse(patch, 50, 33, 28, 10, 1.2, 0, 1)->GetMaxLimits(),
              (0.5 - QelPI) * std::hypot(28, 10), (0.5 + QelPI) * std::hypot(28, 10));

  // The fixed seed makes a failing case come back on the next run.
  std::mt19937 random(7);
  const auto number = [&](double low, double high) {
    return std::uniform_real_distribution<double>(low, high)(random);
  };
  for (int i = 0; i < 200; ++i) {
    // A major half axis of at most 28 fits around the middle of a patch 60 high at any offset
    // angle, so creation succeeds. The move to a random centre then brings the sides into play.
    const double major = number(5, 28), minor = number(2, major), start = number(-7, 7);
    QelPEllipse* const any = CreateEllipse(patch, 50, 30, major, minor, number(0, 6.2), start, start + 0.01);
    any->SetCenter(QelSurParam(number(0, 100), number(0, 60), nullptr));
    // A positive margin allows for rounding outside the patch, a negative one demands a distance
    // from its sides.
    const auto isInside = [&](double t, double margin) {
      const QelMathPoint2D place = PlaceAt(any, t);
      return place.GetX() >= -margin && place.GetX() <= 100 + margin && place.GetY() >= -margin &&
             place.GetY() <= 60 + margin;
    };
    const auto [low, high] = RangeOf(any->GetMaxLimits());
    const double turn = Qel2PI * std::hypot(major, minor);
    // Skips ellipses whose arc doesn't start at least 0.1 inside, since the move may have failed
    // to leave it on the patch, and whole turns, which have no cut ends to look at.
    if (!isInside(start * std::hypot(major, minor), -0.1) || high - low > 0.9999999 * turn) continue;
    for (int k = 0; k <= 50; ++k) EXPECT_TRUE(isInside(low + k * (high - low) / 50, 1e-6)) << i;
    // A step of 0.001 beyond both ends must leave the patch at one of them at least, otherwise the
    // range stopped too early.
    EXPECT_FALSE(isInside(low - 1e-3, 0) && isInside(high + 1e-3, 0)) << i;
  }
}

// Also for arcs that start in another turn, and with parameters that grow as lengths.
TEST_F(QelPConicKvoTest, SimilitudesCarryTheParameters) {
  for (const double start : {-3.0, 0.5, 9.0}) {
    // Together with the offset angles these turns reach the edges of the range: mirrored, 0.09 -
    // 0.09 gives 0, and unmirrored, 5 + 2 = 7 passes a full turn.
    for (const double turn : {0.0, 0.09, 2.0, 4.0}) {
      for (const int side : {1, -1}) {
        for (const double growth : {1.0, 0.4}) {
          const QelMathVector2D along(0.4 * std::cos(turn), 0.4 * std::sin(turn));
          const QelMathTransformation2D map(
              QelMath2x2Matrix(along, side * QelMathVector2D(-along[1], along[0])), QelMathVector2D(3, 2));
          const QelMathTransformation shrink(QelMathPoint(0, 0, 0), 0.4);
          QelTransfoManager manager(shrink, factory.get(), QelDuplicate);
          // With growth 0.4 the parameters shrink like the curve, with growth 1 they keep their
          // length although the curve gets smaller.
          manager.SetIsoSimilitudeFixed(growth != 1);
          for (QelPCurve* const curve :
               {static_cast<QelPCurve*>(CreateCircle(plane, 5, 6, 2, start, start + 2)),
                static_cast<QelPCurve*>(CreateEllipse(plane, 5, 6, 3, 1, 5, start, start + 2)),
                static_cast<QelPCurve*>(CreateEllipse(plane, 5, 6, 3, 1, 0.09, start, start + 2))}) {
            const auto [low, high] = RangeOf(curve->GetLimits());
            QelMathPoint2D images[5];
            // The images are taken first, because the curve itself is changed below.
            for (int i = 0; i < 5; ++i) images[i] = map * PlaceAt(curve, low + i * (high - low) / 4);
            QelMathTransformation1D params;
            static_cast<QelPCurveKvo&>(*curve->GetImplKvo()).ApplyTransformation2D(&manager, map, &params);
            for (int i = 0; i < 5; ++i)
              EXPECT_LE((PlaceAt(curve, params.Apply(low + i * (high - low) / 4)) - images[i]).Norm(), 1e-13);
            const auto [newLow, newHigh] = RangeOf(curve->GetLimits());
            EXPECT_NEAR(newHigh - newLow, growth * (high - low), 1e-12);
            // A mirror can make the parameters run backwards, so the new start may come from the
            // old end.
            EXPECT_NEAR(std::min(params.Apply(low), params.Apply(high)), newLow, 1e-12);
            EXPECT_TRUE(curve->GetMaxLimits().IsContaining(curve->GetLimits(), 1e-9));
          }
        }
      }
    }
  }
}

TEST_F(QelPConicKvoTest, OtherMapsChangeTheClass) {
  // Works on a clone, which is free to be of another class than its source; 0 means that it was
  // made.
  const auto imageOf = [&](const QelPCurve* curve, double alongU, double alongV) {
    QelMathTransformation2D stretch;
    stretch.SetCoef(alongU, 0, 0, alongV, 0, 0);
    QelPCurve* image = nullptr;
    EXPECT_EQ(curve->CloneAndTransform2D(&stretch, nullptr, image, nullptr), 0);
    return image;
  };
  const QelPCurve* const stretched = imageOf(CreateCircle(plane, 0, 0, 2, 0, QelPIBY2), 2, 1);
  EXPECT_TRUE(stretched->IsATypeOf(QelPEllipse::TypeCode));
  const auto [low, high] = RangeOf(stretched->GetLimits());
  // The quarter circle of radius 2 becomes a quarter ellipse with half axes 4 and 2, and its ends
  // must still bound the arc.
  EXPECT_LE((PlaceAt(stretched, low) - QelMathPoint2D(4, 0)).Norm(), 1e-14);
  EXPECT_LE((PlaceAt(stretched, high) - QelMathPoint2D(0, 2)).Norm(), 1e-14);
  // Doubling v makes both half axes 2. A point (2 * cos(t), sin(t)) goes to (2 * cos(t), 2 *
  // sin(t)), so the angles 0.3 and 1.2 remain.
  const auto* const round = QelCast<QelPCircle>(imageOf(CreateEllipse(plane, 0, 0, 2, 1, 0, 0.3, 1.2), 1, 2));
  ASSERT_NE(round, nullptr);
  EXPECT_NEAR(round->GetRadius(), 2, 1e-14);
  EXPECT_NEAR(round->GetStartAngle(), 0.3, 1e-14);
  EXPECT_NEAR(round->GetEndAngle(), 1.2, 1e-14);

  QelPCircle* const circle = CreateCircle(plane, 0, 0, 2);
  QelMathTransformation2D shear, flat;
  shear.SetCoef(1, 0, 1, 1, 0, 0);
  flat.SetCoef(1, 0, 0, 0, 0, 0);
  EXPECT_NE(
      ErrorCodeOf([&] {
        // Applied in place, the shear would need an ellipse, but an object can't change its class.
        // It has to report an error and keep the radius.
        static_cast<QelPCurveKvo&>(*circle->GetImplKvo()).ApplyTransformation2D(nullptr, shear, nullptr);
      }),
      0u);
  EXPECT_EQ(circle->GetRadius(), 2);
  QelPCurve* none = nullptr;
  // A map that flattens the circle to a line is told by the return value 2, not by an exception.
  EXPECT_EQ(circle->CloneAndTransform2D(&flat, nullptr, none, nullptr), 2);
}

TEST_F(QelPConicKvoTest, StandForConicsInSpace) {
  QelPCircle* const circle = CreateCircle(plane, 1, 2, 3, 0.5, 2);
  QelPEllipse* const ellipse = CreateEllipse(plane, 1, 2, 5, 3, 0.4, 0.5, 2);
  QelPEllipse* const upright = CreateEllipse(plane, 1, 2, 5, 3, 0.4, 0.5, 2);
  // Makes the minor axis longer than the major one, 7 against 5, which creation itself would
  // refuse. The curve in space has to cope with that order too.
  upright->SetMinorAxis(7);
  plane->ApplyTransformation(QelMathTransformation(QelMathPoint(1, 1, 1), 2));
  for (const QelPCurve* const curve : {static_cast<QelPCurve*>(circle), static_cast<QelPCurve*>(ellipse),
                                       static_cast<QelPCurve*>(upright)}) {
    const QelCurve* const inSpace = curve->CreateEquivalentCurve(factory.get());
    ASSERT_NE(inSpace, nullptr);
    // Compares at equal shares of both ranges, so the two curves needn't have the same parameter
    // values, only the same course between their ends.
    for (const double ratio : {0.0, 0.3, 1.0}) {
      QelCrvParam here, there;
      here.SetParam(ratio, curve->GetLimits());
      there.SetParam(ratio, inSpace->GetLimits());
      EXPECT_LE(curve->EvalPoint(here).DistanceTo(inSpace->EvalPoint(there)), 1e-13);
    }
  }
  // The caller owns the shape. Unlike the curves above it is compared at the same parameter, 2,
  // which lies within the arc from 0.5 * 3 to 2 * 3.
  const std::unique_ptr<QelMathCurve> shape(circle->GetMathCurve());
  ASSERT_NE(shape, nullptr);
  EXPECT_LE(static_cast<const QelMathCircle&>(*shape).EvalPoint(2).DistanceTo(
                circle->EvalPoint(circle->CreateParam(2))),
            1e-13);
}

// A copy of half the size goes around from 0.5 to 2.
TEST_F(QelPConicKvoTest, StayInPlaceOnSmallerCopiesOfClosedSurfaces) {
  QelSurface* const tube = QelCreateTestTube(*factory);
  const QelPCircle* const circle = CreateCircle(tube, 0.5, 3, 0.3);
  QelTransfoManager manager(QelMathTransformation(QelMathO, 0.5), factory.get(), QelMovedCopies);
  const auto* const copy = static_cast<QelPCircle*>(manager.ReadImage(circle));
  // Half the size brings the centre from v = 3 to 1.5.
  EXPECT_NEAR(copy->GetCenter().GetParamV(), 1.5, 1e-12);
}

// Patches that were cut off don't count any more, but an arc can still turn about a centre there.
TEST_F(QelPConicKvoTest, RecordsTellCentersBeyondTheSurface) {
  QelSurface* const patches =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {0, 40, 100}, {0, 30, 60}).Get();
  QelMathCylindricDeformationFolded roll(500);
  QelNonLinearTransfoSurface* const support =
      QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
          ->CreateNonLinearTransfoSurface(roll, patches);
  const QelPCurve* const arcs[] = {CreateCircle(support, 50, 35, 20, 2.5, 4),
                                   CreateEllipse(support, 50, 35, 20, 15, 0, 2.5, 4)};
  // The copies start near (10, 10), on the part that remains, so a correct result can only come
  // from the record.
  QelPCurve* const copies[] = {CreateCircle(support, 10, 10, 2), CreateEllipse(support, 10, 10, 2, 1, 0)};
  // Has to follow the creation of the arcs: now their centre (50, 35) lies beyond the ends at 39
  // and 29.
  support->SetMaxLimits(QelSurLimits(0, 0, 39, 29, support->GetParamReference()));
  for (const int i : {0, 1}) {
    ASSERT_NO_THROW(QelTestRecord(*arcs[i]).Read(*copies[i]));
    // On the circle these are the angles 2.5 and 3.5, on the ellipse with scale hypot(20, 15) = 25
    // they are 2 and 2.8.
    for (const double t : {50.0, 70.0})
      EXPECT_LE((PlaceAt(copies[i], t) - PlaceAt(arcs[i], t)).Norm(), 1e-13);
  }
}

TEST_F(QelPConicKvoTest, RecordsOfAllVersions) {
  const double knots[] = {0, 40, 100};
  TestPatches& patches = TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}},
                                               {knots[0], knots[1], knots[2]}, {0, 30, 60});
  struct Layout {
    int version;
    unsigned options;
    std::size_t circle, ellipse;  // length on a plane
  };
  for (const auto& [version, options, lengthOfCircle, lengthOfEllipse] :
       {Layout{1011, 0, 56, 72}, Layout{1012, 0, 64, 80}, Layout{1710, 0x2000, 49, 80}}) {
    for (QelSurface* const support : {static_cast<QelSurface*>(plane), patches.Get()}) {
      SCOPED_TRACE(std::to_string(version) + " on " + support->IsA());
      // Source and copy differ in centre, size and range, and on the patches their centres lie in
      // different ones, so reading has to replace all of it. New pairs in each round keep one
      // layout from hiding mistakes of another.
      const std::pair<QelPCurve*, QelPCurve*> pairs[] = {
          {CreateCircle(support, 50, 35, 7, 0.2, 3), CreateCircle(support, 10, 10, 2)},
          {CreateEllipse(support, 50, 35, 7, 3, 0.6, 0.2, 3), CreateEllipse(support, 10, 10, 2, 1, 0)}};
      for (const auto& [source, copy] : pairs) {
        QelKvoStream out;
        out.GetImpl()->SetVersion(version);
        out.GetImpl()->SetOptions(options);
        source->GetImplKvo()->Stream(out);
        const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
        // The lengths in the table hold for the plane alone; on patches only the content is
        // compared.
        if (support == plane) {
          EXPECT_EQ(bytes.size(), source == pairs[0].first ? lengthOfCircle : lengthOfEllipse);
        }
        QelKvoStream in(bytes.data(), bytes.size());
        // The layout depends on version and options, so the reader needs the same values as the
        // writer, set before UnStream.
        in.GetImpl()->SetVersion(version);
        in.GetImpl()->SetOptions(options);
        QelListPtrQelIKvoObject links;
        // The support isn't rebuilt from the bytes but handed over in the list of links.
        links.Append(support);
        copy->GetImplKvo()->UnStream(links, in);
        // Bytes left over would mean that reader and writer disagree about the layout.
        EXPECT_EQ(in.GetImpl()->GetNumberOfBytesToRead(), 0);
        EXPECT_EQ(RangeOf(copy->GetMaxLimits()), RangeOf(source->GetMaxLimits()));
        // Shows that the scale was read too: 9 is 9 / 7 = 1.29 on the circle of radius 7, but
        // would be 4.5 with the copy's former radius 2. Doubles come back unchanged, so the gap
        // must be exactly 0.
        for (const double t : {1.0, 9.0}) EXPECT_EQ((PlaceAt(copy, t) - PlaceAt(source, t)).Norm(), 0);
      }
    }
  }
}

}  // namespace
