/*
 * Checks helices in both of their forms: with a constant pitch, where the parameter is a length on
 * the starting circle, and driven by three laws for radius, height and angle. A test creates its
 * helix through the fixture's factory, changes the helix or one of its laws, and compares points,
 * limits and error codes with values that can be worked out by hand. The laws are fixture members
 * that stay null until CreateWithLaws fills them, so that call has to come before Drive wherever a
 * driven helix is wanted. After several refused calls the helix is looked at again, as it has to
 * be what it was.
 */
#include "platform/interfaces/QelHelix.h"

#include <gtest/gtest.h>

#include <memory>
#include <new>
#include <sstream>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCompositeLaw.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr QelMathVector kX(1, 0, 0), kZ(0, 0, 1);
constexpr double kPi = QelPI;

// The laws are held as plain pointers and not deleted here. Several helices of one test may be
// driven by the same three, so a change to one law shows in each of those helices.
class QelHelixKvoTest : public testing::Test {
 protected:
  // About the z axis.
  QelHelix* Create(double radius, double endAngle, double pitch, int orientation = 1, double evolution = 0) {
    // The start point lies on the x axis and the start angle is 0, so angles count from x and the
    // end angle is also the whole angle swept.
    return factory->CreateHelix(QelMathLine(QelMathO, kZ), {radius, 0, 0}, 0, endAngle, pitch, orientation,
                                evolution);
  }
  // radius 10 + 0.5 t, height 2 t, angle t + 0.1 t^2, from t = 0 to 3.
  QelHelix* CreateWithLaws() {
    // The polynomial counts from the start of its piece, s = t + 1. So -0.9 + 0.8 s + 0.1 s^2
    // comes to t + 0.1 t^2, which is 0 at t = 0 and 1.1 at t = 1.
    const double params[] = {-1, 3}, angles[] = {-0.9, 0.8, 0.1};
    const QelMathPolynomX angle(2, angles);  // measured from the start
    const QelMathFunctionX* functions[] = {&angle};
    // The three domains differ on purpose: 0 to 4, 0 to 5 and -1 to 3. What they have in common, 0
    // to 3, is the most a driven helix can cover.
    radiusLaw = factory->CreateLinearLaw(0, 10, 4, 12);
    heightLaw = factory->CreateLinearLaw(0, 0, 5, 10);
    angleLaw = factory->CreateCompositeLaw(params, functions);
    // The numbers of this first shape don't matter for the result. Only its limits, 0 to 1,
    // outlast Drive, which is why they are widened to 3 afterwards.
    QelHelix* const helix = Create(1, 1, 1);
    Drive(helix);
    helix->SetLimits(QelCrvLimits(0, 3, helix->GetParamReference()));
    return helix;
  }
  // The length of u counts as well as its direction: 2 * kX doubles the distance from the axis and
  // leaves the height alone. The 0 before the orientation is the angle added to that of the law.
  // With the laws still null the call is refused with 0x20001.
  void Drive(QelHelix* helix, const QelMathVector& u = kX, int orientation = 1) {
    helix->Set(QelMathO, kZ, u, 1, 1, 1, radiusLaw, heightLaw, angleLaw, 0, orientation);
  }
  static void ExpectPoint(const QelCurve* curve, double t, const QelMathPoint& expected) {
    EXPECT_LE(curve->EvalPoint(curve->CreateParam(t)).DistanceTo(expected), 1e-9) << t;
  }
  static void ExpectEnds(const QelCrvLimits& limits, double low, double high) {
    const auto [start, end] = limits.GetExtremities();
    EXPECT_NEAR(start, low, 1e-12);
    EXPECT_NEAR(end, high, 1e-12);
  }
  // There is no result to look at when the angle can't be found: the failure passes through as an
  // error, which callers catch with ErrorCodeOf.
  static double ParamOfAngle(const QelHelix* helix, double angle) {
    QelCrvParam param;
    helix->GetParameterFromAngle(angle, param);
    return param.GetParam();
  }
  static double ParamOfHeight(const QelHelix* helix, double z) {
    QelCrvParam param;
    helix->GetParameterFromZ(z, param);
    return param.GetParam();
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  QelLinearLaw *radiusLaw = nullptr, *heightLaw = nullptr;
  QelCompositeLaw* angleLaw = nullptr;
};

TEST_F(QelHelixKvoTest, IsACurve) {
  const auto create = [](QelGeoFactory& made, const QelMathPlane& plane, double size, double pitch,
                         int orientation, double evolution) {
    QelMathVector u, v;
    plane.GetDirections(u, v);
    // The axis is given three times as long as the plane's normal, as its length must not matter.
    // From angle -1 to 20 the curve makes a little more than three turns. Lengths grow with the
    // size, angles don't.
    return made.CreateHelix(QelMathLine(plane.GetOrigin(), 3 * plane.GetNormal()),
                            plane.GetOrigin() + 0.2 * size * u, -1, 20, size * pitch, orientation,
                            size * evolution);
  };
  const auto check = [&](double pitch, int orientation, double evolution) {
    QelCheckCurves([&](QelGeoFactory& made, const QelMathPlane& plane,
                       double size) { return create(made, plane, size, pitch, orientation, evolution); },
                   {.findsParams = false});
  };
  check(0.3, 1, 0);
  check(0.3, 1, 0.1);  // conical
  check(0.3, -1, 0);   // left-handed
  QelCheckCurves(      // driven by laws
      [&](QelGeoFactory& made, const QelMathPlane& plane, double size) {
        QelHelix* const helix = create(made, plane, size, 1, 1, 0);
        // Each of the three laws is defined from 0 to size, so the limits set below cover their
        // whole domain. The inner parameter 0.4 * size gives the spline laws a bend in radius and
        // angle.
        const double params[] = {0, 0.4 * size, size}, radii[] = {0.3 * size, 0.1 * size, 0.4 * size};
        const double angles[] = {-1, 2, 12};
        QelMathVector u, v;
        plane.GetDirections(u, v);
        // The start direction is neither of unit length nor along an axis of the plane, and both
        // an added angle and a left-handed turn are used, so that a term left out of a derivative
        // would show.
        helix->Set(plane.GetOrigin(), plane.GetNormal(), 0.5 * u + 0.2 * v, 1.5, 1, 2,
                   made.CreateSplineLaw(params, radii), made.CreateLinearLaw(0, 0, size, 0.7 * size),
                   made.CreateSplineLaw(params, angles), 0.4, -1);
        helix->SetLimits(QelCrvLimits(0, size, helix->GetParamReference()));
        return helix;
      },
      {.findsParams = false});
}

TEST_F(QelHelixKvoTest, ConstantPitchFollowsTheLengthOnTheStartingCircle) {
  // The parameter is 8 times the angle, so 10 pi ends at 80 pi. At 20 pi the angle is 2.5 pi, or
  // 1.25 turns: the radius is 8 + 1.25 * 0.5 = 8.625, the height 1.25 * 3 = 3.75, and the
  // left-handed turn leads to negative y.
  QelHelix* const helix = Create(8, 10 * kPi, 3, -1, 0.5);
  ExpectEnds(helix->GetLimits(), 0, 80 * kPi);
  ExpectPoint(helix, 20 * kPi, {0, -8.625, 3.75});
  ExpectPoint(helix, 80 * kPi, {10.5, 0, 15});
  EXPECT_NEAR(ParamOfAngle(helix, 7 * kPi), 56 * kPi, 1e-12);
  EXPECT_NEAR(ParamOfHeight(helix, 7.5), 40 * kPi, 1e-12);

  // Twice the size means 16 of the parameter to a radian. The angles stay, so 40 pi is now where
  // 20 pi was.
  helix->ApplyTransformation(QelMathTransformation(QelMathO, 2));
  ExpectEnds(helix->GetLimits(), 0, 160 * kPi);
  EXPECT_NEAR(helix->GetEndAngle(), 10 * kPi, 1e-12);
  ExpectPoint(helix, 40 * kPi, {0, -17.25, 7.5});

  // Defined anew, it keeps the angle of every parameter.
  helix->Set(QelMathLine(QelMathO, kZ), {4, 0, 0}, 0, 8 * kPi, 5, 1, 0);
  // The new radius is 4, yet there are still 16 of the parameter to a radian, from the scaled
  // radius of before: 8 pi ends at 128 pi. At 40 pi the angle is again 2.5 pi, with a height of
  // 1.25 * 5 = 6.25.
  ExpectEnds(helix->GetLimits(), 0, 128 * kPi);
  ExpectPoint(helix, 40 * kPi, {0, 4, 6.25});

  // With no pitch each parameter has the height 0, so none can be singled out.
  EXPECT_EQ(ErrorCodeOf([&] { ParamOfHeight(Create(8, 1, 0), 0); }), 0x20008u);  // flat
}

TEST_F(QelHelixKvoTest, IsConfusedAfterATurnOfTheScrew) {
  const QelHelix* const helix = Create(5, 20, 3);
  QelMathTransformation1D map;
  // Moving by one pitch along the axis is the same as one turn of the screw. That is 2 pi at
  // radius 5, hence a shift of 10 pi in the parameter. The moved part reaches beyond the end of
  // the other, from which one sees that limits don't count here.
  ASSERT_TRUE(helix->IsConfused(QelMathTransformation(3 * kZ), helix, &map));
  EXPECT_NEAR(map.Apply(0), 10 * kPi, 1e-12);
  // A third of the pitch without a turn puts the points between the windings.
  EXPECT_FALSE(helix->IsConfused(QelMathTransformation(kZ), helix));
}

// Evenly spaced points of four turns lie above each other.
TEST_F(QelHelixKvoTest, IsNotConfusedWithOtherSprings) {
  // Radius and height are the same for each spring and only the angle differs. At the whole
  // parameters 0 to 4, springs of 4, 8, -4 and 0 turns all pass through the same points, so a
  // comparison that looked only there would take them for one.
  const auto create = [&](double turns) {
    QelHelix* const helix = Create(1, 1, 1);
    helix->Set(QelMathO, kZ, kX, 1, 1, 1, factory->CreateLinearLaw(0, 10, 4, 10),
               factory->CreateLinearLaw(0, 0, 4, 20), factory->CreateLinearLaw(0, 0, 4, Qel2PI * turns), 0,
               1);
    return helix;
  };
  const QelHelix* const spring = create(4);
  // The spring of 4 turns is a second object with laws of its own, so it has to be recognised by
  // its shape.
  for (const double turns : {4, 8, -4, 0})
    EXPECT_EQ(spring->IsConfused(QelMathTransformation(), create(turns)), turns == 4) << turns;
}

TEST_F(QelHelixKvoTest, LimitsLieWithinItsLaws) {
  // Called for the laws it leaves in the fixture; the helix it returns isn't needed.
  CreateWithLaws();
  // Their parameters run from 0 to 2 and from 0 to 50. Driving keeps what lies within the laws:
  // the first stays at 2, the second is cut at 3.
  QelHelix *const shorter = Create(1, 2, 1), *const longer = Create(1, 50, 1);
  Drive(shorter);
  Drive(longer);
  ExpectEnds(shorter->GetLimits(), 0, 2);
  ExpectEnds(longer->GetLimits(), 0, 3);

  // A law changed later cuts the helices it already drives, without another call to them.
  radiusLaw->SetDomain(0.5, 1);
  ExpectEnds(longer->GetLimits(), 0.5, 1);
  const QelMathPoint end = longer->EvalPoint(longer->GetEndLimit());
  EXPECT_EQ(ErrorCodeOf([&] { radiusLaw->SetDomain(7, 9); }), 0x20009u);  // nothing in common with the others
  // The law was refused as a whole, so the end is compared for exactly the same point, not for a
  // near one.
  EXPECT_EQ(longer->EvalPoint(longer->GetEndLimit()).DistanceTo(end), 0);
  // Only the fixture's pointer changes here. The helix goes on with the earlier law, which is why
  // its limits are still 0.5 to 1 after the new one is refused.
  radiusLaw = factory->CreateLinearLaw(7, 1, 9, 2);
  EXPECT_EQ(ErrorCodeOf([&] { Drive(longer); }), 0x20009u);
  ExpectEnds(longer->GetLimits(), 0.5, 1);
}

TEST_F(QelHelixKvoTest, HoldsAllLawsOrNone) {
  CreateWithLaws();
  QelHelix* const helix = Create(5, 20, 3);
  const QelMathPoint start = helix->EvalPoint(helix->GetStartLimit());
  bool isDriven = false;
  // Each round lets memory run out one allocation later, until Drive gets through. A round that
  // fails must leave none of the three laws behind, and the next one starts from the same undriven
  // helix.
  for (int n = 0; !isDriven; ++n) {
    try {
      // It is gone again at the end of the try block, so the checks below can allocate as they
      // like.
      const QelFailingAllocations failure(n);
      Drive(helix);
    } catch (const std::bad_alloc&) {
    }
    QelLaw *radius = nullptr, *height = nullptr, *angle = nullptr;
    helix->GetRadiusLaw(radius);
    helix->GetZLaw(height);
    helix->GetThetaLaw(angle);
    isDriven = radius != nullptr;
    EXPECT_EQ(height != nullptr, isDriven) << n;
    EXPECT_EQ(angle != nullptr, isDriven) << n;
    if (!isDriven) {
      EXPECT_EQ(helix->EvalPoint(helix->GetStartLimit()).DistanceTo(start), 0) << n;
    }
  }
  ExpectPoint(helix, 0, {10, 0, 0});
}

// The end itself has nearly the same angle. Where the law stands still, no parameter is the one.
TEST_F(QelHelixKvoTest, TellsTheParameterOfAnAngleNextToAFlatEnd) {
  // Radius and height share this law. It covers 0 to 100 like the angle laws below, so only those
  // decide what can be found.
  QelLaw* const rises = factory->CreateLinearLaw(0, 10, 100, 20);
  QelHelix* const helix = Create(1, 1, 1);
  const auto drive = [&](QelLaw* angles) {
    helix->Set(QelMathO, kZ, kX, 1, 1, 1, rises, rises, angles, 0, 1);
    // The helix was created with the limits 0 to 1. Without this, most of the angles asked for
    // would lie outside.
    helix->SetLimits(helix->GetMaxLimits());
  };
  QelLaw* const smooth = factory->CreateSTypeLaw(0, 0, 4, 100, 30, 4);
  drive(smooth);
  // Angles are compared, not parameters. Near a flat end a tiny change of angle is a large change
  // of parameter, so the parameter can't come back with all its digits but the angle can.
  for (const double t : {0.03, 0.3, 99.5, 99.9})
    EXPECT_NEAR(smooth->Eval(ParamOfAngle(helix, smooth->Eval(t))), smooth->Eval(t), 1e-12) << t;

  // The angle rises by 0.1 to reach 4 at 40 and then stays. The angle 3 belongs to 30 alone; the
  // angle 4 belongs to everything from 40 to 100 and is refused.
  const double params[] = {0, 40, 100};
  const QelMathLinearX rising(0, 0.1), still(4, 0);
  const QelMathFunctionX* functions[] = {&rising, &still};
  drive(factory->CreateCompositeLaw(params, functions));
  EXPECT_NEAR(ParamOfAngle(helix, 3), 30, 1e-9);
  EXPECT_EQ(ErrorCodeOf([&] { ParamOfAngle(helix, 4); }), 0x20008u);
}

TEST_F(QelHelixKvoTest, FollowsItsLaws) {
  QelHelix* const helix = CreateWithLaws();
  ExpectEnds(helix->GetMaxLimits(), 0, 3);
  const QelCrvParam one = helix->CreateParam(1.0);
  // At t = 1 the radius is 10.5, the angle 1.1 and the height 2, so x = 10.5 cos 1.1 and y = 10.5
  // sin 1.1. The derivatives take in the changes of radius, 0.5, and of angle, 1.2 with 0.2 for
  // its own change.
  ExpectPoint(helix, 1, {4.762759275, 9.357677281, 2});
  EXPECT_LE((helix->EvalSecondDeriv(one) - QelMathVector(-9.799357644, -11.978188083, 0)).Norm(), 1e-8);
  EXPECT_LE((helix->EvalThirdDeriv(one) - QelMathVector(11.493749833, -16.756504731, 0)).Norm(), 1e-8);
  EXPECT_NEAR(ParamOfAngle(helix, 1.1), 1, 1e-9);
  // At the end, t = 3, the angle has only come to 3 + 0.9 = 3.9.
  EXPECT_EQ(ErrorCodeOf([&] { ParamOfAngle(helix, 4); }), 0x20008u);  // beyond the limits
  EXPECT_NEAR(ParamOfHeight(helix, 2), 1, 1e-12);

  // Asked for before the law changes, so that a box kept from then would be noticed. The rightmost
  // point lies slightly after the start, which the tolerance of 0.1 allows for.
  const QelMathBox before = helix->GetBoundingBox();
  radiusLaw->Set(0, 20, 4, 22);
  ExpectPoint(helix, 1, {9.298720489, 18.269750881, 2});
  EXPECT_NEAR(helix->GetBoundingBox().GetHigh().GetX(), before.GetHigh().GetX() + 10, 0.1);

  // A start direction twice as long doubles x and y, and the other orientation turns y around. The
  // height of 2 stays.
  Drive(helix, 2 * kX, -1);
  ExpectPoint(helix, 1, {2 * 9.298720489, -2 * 18.269750881, 2});
}

TEST_F(QelHelixKvoTest, KeepsItsShapeWhenTheFactoryOfItsLawsIsClosed) {
  QelHelix* const helix = Create(1, 1, 1);
  {
    const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
    QelLaw* const law = other->CreateLinearLaw(0, 1, 1, 2);
    helix->Set(QelMathO, kZ, kX, 1, 1, 1, law, law, law, -1, 1);
  }
  // The law gives 1 at 0 for radius, height and angle. The added angle of -1 brings the angle back
  // to 0.
  ExpectPoint(helix, 0, {1, 0, 1});
  // Turning the start needs the law's values again after its factory has gone; a curve merely
  // remembered from before would stay at the old angle.
  helix->SetTheta0(kPi / 2 - 1);
  ExpectPoint(helix, 0, {0, 1, 1});
}

TEST_F(QelHelixKvoTest, SettersChangeTheWholeCurve) {
  // A quarter turn from x to y, over the parameters 0 to pi, with a height of 4 / 4 = 1 at its
  // end.
  QelHelix* const helix = Create(2, kPi / 2, 4);
  EXPECT_NEAR(helix->GetBoundingBox().GetLow().GetX(), 0, 0.01);
  helix->SetTheta0(kPi / 2);
  ExpectPoint(helix, 0, {0, 2, 0});
  // The box was asked for before the turn as well, so it has to be worked out anew after each
  // setter.
  EXPECT_NEAR(helix->GetBoundingBox().GetLow().GetX(), -2, 0.01);
  // The copy is made after SetTheta0 and before the orientation changes, so it must carry the
  // start angle and not only the definition given at creation.
  const QelFactoryOwner copies(QelDuplicateKvoContainer(factory.get()));
  ExpectPoint(QelCast<QelCurve>(copies->FindObjectFromTag(helix->GetTag())), kPi, {-2, 0, 1});
  helix->SetTrigonometricOrientation(-1);
  // The start stays at angle pi / 2; only the way from there is reversed, so the quarter turn now
  // ends on positive x.
  ExpectPoint(helix, kPi, {2, 0, 1});
  EXPECT_NEAR(helix->GetBoundingBox().GetHigh().GetX(), 2, 0.01);

  const QelMathLine axis(QelMathO, kZ);
  // Each of these calls has one thing wrong: an orientation other than 1 or -1, a start angle
  // beyond the end, a start point on the axis, laws that are null, or a move too far out. The last
  // line shows that none of them left a trace.
  EXPECT_EQ(ErrorCodeOf([&] { helix->SetTrigonometricOrientation(0); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { helix->Set(axis, {1, 0, 0}, 0, 1, 1, 2, 0); }), 0x20008u);
  EXPECT_THROW(helix->Set(axis, {1, 0, 0}, 2, 1, 1, 1, 0), QelGeoObInError);
  EXPECT_EQ(ErrorCodeOf([&] { helix->Set(axis, {0, 0, 1}, 0, 1, 1, 1, 0); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { Drive(helix); }), 0x20001u);  // without laws
  const QelMathTransformation tooFar(QelMathVector(1e30, 1e30, 0));
  EXPECT_EQ(ErrorCodeOf([&] { helix->ApplyTransformation(tooFar); }), 0x20008u);
  // With the laws in place, the next call can only fail because its start direction runs along the
  // axis.
  CreateWithLaws();
  EXPECT_EQ(ErrorCodeOf([&] { Drive(helix, kZ); }), 0x20008u);
  ExpectPoint(helix, kPi, {2, 0, 1});
}

TEST_F(QelHelixKvoTest, SharedLawsAreStretchedOnce) {
  // While one is stretched and the other isn't yet, they have no parameters in common.
  QelLaw* const law = factory->CreateLinearLaw(6, 7, 10, 11);
  QelLaw* const angle = factory->CreateLinearLaw(6, 7, 10, 11);
  const QelHelix* helices[2];
  for (const QelHelix*& helix : helices) {
    QelHelix* const made = Create(1, 1, 1);
    made->Set(QelMathO, kZ, kX, 1, 1, 1, law, law, angle, 0, 1);
    // The limits from creation, 0 to 1, lie outside the laws' domain of 6 to 10.
    made->SetLimits(QelCrvLimits(6, 10, made->GetParamReference()));
    helix = made;
  }
  const QelMathTransformation twice(QelMathO, 2);
  const QelMathPoint expected = twice * helices[0]->EvalPoint(helices[0]->CreateParam(8.0));
  for (const bool keepsLaw : {false, true}) {
    // One manager serves both helices, so the second comes upon laws that were already copied for
    // the first. Stretched once, 6 to 10 becomes 12 to 20; stretched again, it would end at 40.
    QelTransfoManager manager(twice, factory.get(), QelMovedCopies);
    // The law is entered as its own image and so isn't stretched. The copy then keeps the
    // parameters 6 to 10 but still has to be twice as large.
    if (keepsLaw) manager.Add(law, law);
    for (const QelHelix* const helix : helices) {
      const auto* const copy = static_cast<const QelHelix*>(manager.ReadImage(helix));
      const double factor = keepsLaw ? 1 : 2;
      ExpectEnds(copy->GetMaxLimits(), factor * 6, factor * 10);
      ExpectEnds(copy->GetLimits(), factor * 6, factor * 10);
      ExpectPoint(copy, factor * 8, expected);
    }
  }
  ExpectEnds(helices[0]->GetMaxLimits(), 6, 10);
}

TEST_F(QelHelixKvoTest, ComparesCurrentLimitsAndDirections) {
  CreateWithLaws();
  const auto make = [&](bool hasLaws, double end, const QelMathVector& u) {
    QelHelix* const helix = Create(2, 3, 4);
    if (hasLaws) Drive(helix, u);
    helix->SetLimits(QelCrvLimits(0, end, helix->GetParamReference()));
    return helix;
  };
  for (const bool hasLaws : {false, true}) {
    const QelHelix* const helix = make(hasLaws, 2, kX);
    const auto compare = [&](const QelHelix* other, bool withLimits) {
      QelCompareContext context(nullptr, 1e-12);
      context.SetCheckCurrentLimits(withLimits);
      return OutcomeOf(
          [&](QelCompareResult& result) { return CompareGeometricEntities(helix, other, context, result); });
    };
    // Outcome 1 stands for equal and 2 for different. Each partner is a new object, so equality is
    // found by value.
    EXPECT_EQ(compare(make(hasLaws, 2, kX), true), 1);
    EXPECT_EQ(compare(make(hasLaws, 1, kX), false), 1);
    EXPECT_EQ(compare(make(hasLaws, 1, kX), true), 2);
    EXPECT_EQ(compare(make(!hasLaws, 2, kX), false), 2);
    // Without laws, make doesn't use the direction, so the two helices are the same.
    EXPECT_EQ(compare(make(hasLaws, 2, 2 * kX), false), hasLaws ? 2 : 1);
  }
}

TEST_F(QelHelixKvoTest, OldVersionsHoldWhatTheyCan) {
  const auto check = [&](const QelHelix* helix, int firstVersion) {
    std::stringstream stream;
    // One version too early has to be refused instead of losing part of the helix.
    EXPECT_THROW(QelKvoDebug::Services()._QelSaveKvoContainer(factory.get(), stream, firstVersion - 1),
                 QelKvoStreamError);
    for (const int version : {firstVersion, 1007}) {
      // The refused save or the round before may have left bytes or an end-of-file state in the
      // stream.
      stream = {};
      ASSERT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(factory.get(), stream, version), 0);
      const QelFactoryOwner loaded(QelKvoDebug::Services()._QelLoadKvoContainer(stream, nullptr));
      const auto* const copy = QelCast<QelCurve>(loaded->FindObjectFromTag(helix->GetTag()));
      ASSERT_NE(copy, nullptr);
      // The copy is evaluated at its own end, so only the place has to agree, not the parameter.
      ExpectPoint(copy, copy->GetEndLimit().GetParam(), helix->EvalPoint(helix->GetEndLimit()));
    }
  };
  // The whole factory is saved each time, so the order matters: once a helix with laws exists in
  // it, version 1005 can no longer be written.
  check(Create(2, 5, 3, -1, 0.5), 1005);
  check(CreateWithLaws(), 1007);
}

TEST_F(QelHelixKvoTest, RefusesDamagedRecords) {
  CreateWithLaws();
  // Writes a record by hand and reads it into a new helix. The number of links decides the layout,
  // while the type is written as given, so the two can be made to disagree.
  const auto read = [&](int links, int type, double radius, int orientation) {
    QelKvoStream out;
    out.GetImpl()->WriteLong(type, "");
    out.GetImpl()->WritePoint(QelMathO, "");
    out.GetImpl()->WriteVector(kZ, "");
    if (links == 0) {
      out.GetImpl()->WritePoint({radius, 0, 0}, "");
      for (const double value : {1.0, 0.0, 1.0, 0.0}) out.GetImpl()->WriteDouble(value, "");
    } else {
      out.GetImpl()->WriteVector(kX, "");
      for (const double value : {1.0, 1.0, 1.0, 0.0}) out.GetImpl()->WriteDouble(value, "");
    }
    out.GetImpl()->WriteLong(orientation, "");
    for (int i = 0; i < 2 && links != 0; ++i) out.GetImpl()->WriteDouble(i, "");
    const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
    QelKvoStream in(bytes.data(), bytes.size());
    QelListPtrQelIKvoObject list;
    for (int i = 0; i < links; ++i) list.Append(radiusLaw);
    Create(1, 1, 1)->GetImplKvo()->UnStream(list, in);
  };
  // These two records are sound. They show that the refusals below come from the one value changed
  // in each: the type, a start point on the axis, the orientation, or a law missing from the list.
  read(0, 0, 2, 1);
  read(3, 1, 2, -1);
  EXPECT_THROW(read(0, 1, 2, 1), QelGeoObIntError);
  EXPECT_THROW(read(3, 0, 2, 1), QelGeoObIntError);
  EXPECT_THROW(read(0, 0, 0, 1), QelGeoObIntError);
  EXPECT_THROW(read(0, 0, 2, 0), QelGeoObIntError);
  EXPECT_EQ(ErrorCodeOf([&] { read(2, 1, 2, 1); }), 0x20008u);
}

}  // namespace
