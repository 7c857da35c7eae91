/*
 * Checks circles from creation to copying, loading and comparison. Much of it rests on one rule: a
 * parameter is the angle times the radius at creation, so a circle made with radius 2 runs from 0
 * to 4 pi, and this factor stays when the radius is changed later. The tests make circles in the
 * factory of the fixture, act on them, and read back limits, points or error codes. Several
 * refused calls are followed by a check that the circle is as it was. The tests of loading and of
 * damaged records go through streams.
 */
#include "platform/interfaces/QelCircle.h"

#include <gtest/gtest.h>

#include <limits>
#include <memory>
#include <sstream>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB.h"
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

constexpr double kDegree = QelPI / 180;
constexpr QelMathVector kX(1, 0, 0), kY(0, 1, 0), kZ(0, 0, 1);
// Far from the origin, so that rounding of points counts. The directions are neither of unit
// length nor perpendicular, their product being -0.31, so a user of this plane can't take them as
// they are.
const QelMathPlane kTilted({900000, -700000, 400000}, QelMathVector(-0.3, 0.8, 0.5),
                           QelMathVector(0.9, 0.2, -0.4));

// The translation is zero, so the origin stays in place. A motion about another centre has to be
// wrapped in shifts.
QelMathTransformation Linear(const QelMathVector& x, const QelMathVector& y, const QelMathVector& z) {
  return {QelMath3x3Matrix(x, y, z), QelMathVector()};
}

class QelCircleKvoTest : public QelClassTest {
 protected:
  // Ties the limits to the parameter reference of the curve itself. A refused range throws from
  // SetLimits, so this is also called inside ErrorCodeOf.
  static void Trim(QelCurve* curve, double low, double high) {
    curve->SetLimits(QelCrvLimits(low, high, curve->GetParamReference()));
  }
};

TEST_F(QelCircleKvoTest, IsACurve) {
  // size is taken as the diameter, hence the half.
  QelCheckCurves([](QelGeoFactory& made, const QelMathPlane& plane, double size) {
    return made.CreateCircle(size / 2, plane);
  });
}

TEST_F(QelCircleKvoTest, ParametersKeepTheirAngle) {
  const QelMathPoint center(1, 2, 3);
  // With radius 2 a parameter is twice the angle: the end at 1.5 pi becomes 3 pi, and parameter pi
  // is a quarter turn, 2 from the centre along y.
  QelCircle* const circle = factory->CreateCircle(2, QelMathPlane(center, kX, kY), 0, 1.5 * QelPI);
  ExpectLimits(circle, 0, 3 * QelPI);
  ExpectPoint(circle, QelPI, center + QelMathVector(0, 2, 0));
  // y is 2 sin(t / 2) plus a constant, and its third derivative at 0 is -2 / 8 = -0.25.
  EXPECT_NEAR(circle->EvalThirdDeriv(circle->CreateParam(0.0)).GetY(), -0.25, 1e-15);

  // Parameter pi must stay a quarter turn, now at distance 4. A factor taken from the new radius
  // would make it an eighth of a turn and move the end angle.
  circle->SetRadius(4);
  ExpectLimits(circle, 0, 3 * QelPI);
  EXPECT_NEAR(circle->GetEndAngle(), 1.5 * QelPI, 1e-15);
  ExpectPoint(circle, QelPI, center + QelMathVector(0, 4, 0));
  circle->SetCenter(QelMathO);
  ExpectPoint(circle, QelPI, {0, 4, 0});
  // The caller owns this curve. It must take the same parameters as the circle: read as an angle,
  // pi would give (-4, 0, 0).
  const std::unique_ptr<QelMathCurve> plain(circle->GetMathCurve());
  EXPECT_LE(static_cast<QelMathCircle&>(*plain).EvalPoint(QelPI).DistanceTo({0, 4, 0}), 1e-15);

  // From 1 to 9 is more than a turn, so the start is kept and the end is cut to 1 + 2 pi.
  circle->Set(1, circle->GetPlane(), 1, 9);
  EXPECT_EQ(circle->GetStartAngle(), 1);
  EXPECT_EQ(circle->GetEndAngle(), 1 + Qel2PI);
  ExpectPoint(circle, QelPI, {0, 1, 0});
  EXPECT_EQ(circle->GetEccentricity(), 0);
}

TEST_F(QelCircleKvoTest, RefusesWhatIsNoCircle) {
  QelCircle* const circle = factory->CreateCircle(2, QelMathPlane(), 0, 1);
  EXPECT_THROW(circle->Set(1, QelMathPlane(), 1, 0.5), QelGeoObInError);
  // The second direction is a multiple of the first, so the two span no plane.
  const QelMathPlane noPlane(QelMathO, kX, 2 * kX);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateCircle(1, noPlane); }), 0x20008u);
  // NaN compares false with any number, so a check for radius <= 0 would let it through.
  for (const double radius : {0.0, -1.0, std::numeric_limits<double>::quiet_NaN()}) {
    EXPECT_EQ(ErrorCodeOf([&] { circle->SetRadius(radius); }), 0x20008u);
    EXPECT_EQ(ErrorCodeOf([&] { circle->Set(radius, QelMathPlane(), 0, 1); }), 0x20008u);
  }
  EXPECT_EQ(ErrorCodeOf([&] { circle->Set(1e-4, QelMathPlane(), 0, 1); }), 0x20008u);  // too short
  // Still radius 2 and one radian of arc: a refused call must not leave part of its values behind.
  ExpectLimits(circle, 0, 2);
  ExpectPoint(circle, 0, {2, 0, 0});
}

TEST_F(QelCircleKvoTest, FindsTheParametersOfPoints) {
  QelCircle* const circle = factory->CreateCircle(2, QelMathPlane());
  QelCrvParam param = circle->CreateParam(1.0);
  // The point is on the axis, equally far from the whole circle, so no parameter is better than
  // another and param keeps its 1.
  EXPECT_EQ(circle->GetParam(QelMathPoint(0, 0, 5), param), QelSolutionSingular);
  EXPECT_EQ(param.GetParam(), 1);
  // The point needn't lie on the circle. (0, 7, 1) is nearest to (0, 2, 0), a quarter turn, which
  // is parameter pi.
  EXPECT_EQ(circle->GetParam(QelMathPoint(0, 7, 1), param), QelSolutionOne);
  EXPECT_NEAR(param.GetParam(), QelPI, 1e-15);

  const QelMathPoint seam(2, 0, 0);
  // (2, 0, 0) is both parameter 0 and parameter 4 pi, with or without limits, as the circle is
  // whole.
  EXPECT_EQ(circle->GetParam(seam, param), QelSolutionOnSeam);
  EXPECT_EQ(circle->GetParam(seam, param, circle->GetLimits()), QelSolutionOnSeam);
  Trim(circle, 2 * QelPI, 4 * QelPI);  // its second half ends at the seam
  EXPECT_EQ(circle->GetParam(seam, param, circle->GetLimits()), QelSolutionOne);
  // With the first half cut off just the end is left of the two answers. (0, 2, 0) at parameter pi
  // now lies outside the limits, so there is none for it.
  EXPECT_TRUE(param == circle->GetEndLimit());
  EXPECT_EQ(circle->GetParam(QelMathPoint(0, 2, 0), param, circle->GetLimits()), QelSolutionNone);

  // A small fillet, far away: rounding moves its ends by more than the parameters tell apart.
  const QelCircle* const fillet = factory->CreateCircle(0.05, kTilted, 0.7, 2.1);
  // Doubles near 900000 are about 1e-10 apart, far coarser than near the end parameters 0.035 and
  // 0.105. The limits therefore need some room, or an end computed from its own point could be
  // answered with none.
  for (const QelCrvParam& end : {fillet->GetStartLimit(), fillet->GetEndLimit()}) {
    EXPECT_EQ(fillet->GetParam(fillet->EvalPoint(end), param, fillet->GetLimits()), QelSolutionOne);
    EXPECT_NEAR(param.GetParam(), end.GetParam(), 1e-7);
  }
}

TEST_F(QelCircleKvoTest, CanBeWidenedAgainAfterLoading) {
  QelCircle* const circle = factory->CreateCircle(1, QelMathPlane());
  Trim(circle, 100 * kDegree, 200 * kDegree);
  // The circle was made from 0 to a full turn, and 999 and 1012 give this range back. With 1011
  // the greatest range is a full turn around the middle of the current limits: (100 + 200) / 2 -
  // 180 = -30 degrees.
  const struct {
    int version;
    double low;  // of the greatest limits; old records only know that they hold the current ones
  } cases[] = {{999, 0}, {1012, 0}, {1011, -30 * kDegree}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.version);
    std::stringstream stream;
    ASSERT_EQ(QelKvoDebug::Services()._QelSaveKvoContainer(factory.get(), stream, c.version), 0);
    const QelFactoryOwner loaded(QelKvoDebug::Services()._QelLoadKvoContainer(stream, nullptr));
    auto* const copy = QelCast<QelCircle>(loaded->FindObjectFromTag(circle->GetTag()));
    ASSERT_NE(copy, nullptr);
    ExpectLimits(copy, 100 * kDegree, 200 * kDegree);
    const double high = c.low + Qel2PI;
    // Too low, too high and reversed limits are refused with the same code, and the current ones
    // must survive.
    EXPECT_EQ(ErrorCodeOf([&] { Trim(copy, c.low - 1e-6, high); }), 0x20009u);
    EXPECT_EQ(ErrorCodeOf([&] { Trim(copy, c.low, high + 1e-6); }), 0x20009u);
    EXPECT_EQ(ErrorCodeOf([&] { Trim(copy, 2, 1.9); }), 0x20009u);
    ExpectLimits(copy, 100 * kDegree, 200 * kDegree);
    // The exact greatest range has to be accepted; an exception here fails the test.
    Trim(copy, c.low, high);
  }
}

TEST_F(QelCircleKvoTest, RefusesDamagedRecords) {
  // Writes a record by hand in the order in which UnStream reads it, so a change of that order has
  // to be made here too. Each call reads into a new circle, so a failed read can't affect the
  // next.
  const auto read = [&](double radius, double unit) {
    QelKvoStream out;
    out.GetImpl()->WritePoint(QelMathO, "");
    out.GetImpl()->WriteVector(kX, "");
    out.GetImpl()->WriteVector(kY, "");
    for (const double value : {radius, 0.0, 3.0, unit, 0.0}) out.GetImpl()->WriteDouble(value, "");
    const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
    QelKvoStream in(bytes.data(), bytes.size());
    QelListPtrQelIKvoObject links;
    QelCircle* const circle = factory->CreateCircle(1, QelMathPlane());
    circle->GetImplKvo()->UnStream(links, in);
    return circle;
  };
  ExpectPoint(read(2, 1), QelPI, {0, 2, 0});
  EXPECT_THROW(read(0, 1), QelGeoObIntError);
  EXPECT_THROW(read(-2, 1), QelGeoObIntError);
  EXPECT_THROW(read(2, 0), QelGeoObIntError);
  // 1e-320 is greater than zero, but its reciprocal overflows, so comparing the unit with zero
  // isn't enough.
  EXPECT_THROW(read(2, 1e-320), QelGeoObIntError);
}

TEST_F(QelCircleKvoTest, ScaledCopiesKeepOrScaleTheirParameters) {
  const QelMathTransformation mirrored = Linear(-3 * kX, 3 * kY, 3 * kZ);
  const QelCircle* const circle = factory->CreateCircle(2, QelMathPlane(), 30 * kDegree, 300 * kDegree);
  // The radius grows from 2 to 6 in both cases. Either the parameters stay, or they grow by 3 as
  // well; the limits 30 and 300 degrees are 60 and 600 as parameters before that.
  for (const bool paramsGrow : {false, true}) {
    QelTransfoManager manager(mirrored, factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(paramsGrow);
    const auto* const copy = static_cast<const QelCircle*>(manager.ReadImage(circle));
    const double factor = paramsGrow ? 3 : 1;
    ExpectLimits(copy, factor * 60 * kDegree, factor * 600 * kDegree);
    // A full turn is 720 degrees in parameters here, laid around the middle of the current limits:
    // 330 - 360 = -30 and 330 + 360 = 690.
    ExpectEnds(copy->GetMaxLimits(), factor * -30 * kDegree, factor * 690 * kDegree);
    ExpectPoint(copy, factor * QelPI, {0, 6, 0});
    EXPECT_EQ(copy->GetRadius(), 6);
  }
}

TEST_F(QelCircleKvoTest, BecomesAnEllipseWhenItIsStretched) {
  // The shear stretches by s in one direction and by 1 / s in another, where s - 1 / s = 0.75.
  // This gives s = 1.4430, and with radius 5 the axes 7.2150 and 3.4650.
  const QelMathTransformation shear = Linear(kX, 0.75 * kX + kY, kZ);
  const QelMathTransformation stretch = Linear(2 * kX, kY, kZ);
  QelCircle* const circle = factory->CreateCircle(5, QelMathPlane(), 30 * kDegree, 200 * kDegree);
  const auto imageOf = [&](const QelCircle* source, const QelMathTransformation& motion) {
    return QelTransfoManager(motion, factory.get(), QelMovedCopies).ReadImage(source);
  };
  const auto* ellipse = QelCast<QelEllipse>(imageOf(circle, shear));
  ASSERT_NE(ellipse, nullptr);
  EXPECT_NEAR(ellipse->GetMajorAxis(), 7.2150023408, 1e-10);
  EXPECT_NEAR(ellipse->GetMinorAxis(), 3.4650023408, 1e-10);

  ellipse = QelCast<QelEllipse>(imageOf(circle, stretch));
  ASSERT_NE(ellipse, nullptr);
  EXPECT_EQ(ellipse->GetMajorAxis(), 10);
  EXPECT_EQ(ellipse->GetMinorAxis(), 5);
  // The stretch is along the axes of the circle, so the directions must come out exactly, without
  // rounding.
  QelMathVector u, v;
  ellipse->GetPlane().GetDirections(u, v);
  EXPECT_EQ((u - QelMathVector(1, 0, 0)).Norm() + (v - QelMathVector(0, 1, 0)).Norm(), 0);

  // A part away from the seam. The greatest limits of the image must still begin where those of
  // the circle did, at angle 0, which the stretch moves to (10, 0, 0).
  QelCircle* const cut = factory->CreateCircle(5, QelMathPlane());
  cut->SetLimits(Limits(cut, 20, 30));
  ellipse = QelCast<QelEllipse>(imageOf(cut, stretch));
  ASSERT_NE(ellipse, nullptr);
  EXPECT_LT(ellipse->EvalPoint(ellipse->GetMaxLimits().GetLow()).DistanceTo({10, 0, 0}), 1e-12);

  // Lies in the plane of y and z, which a stretch in x doesn't change, so the image has to stay a
  // circle.
  const QelCircle* const across = factory->CreateCircle(5, QelMathPlane(QelMathO, kY, kZ));
  const auto* const untouched = QelCast<QelCircle>(imageOf(across, stretch));
  ASSERT_NE(untouched, nullptr);
  EXPECT_EQ(untouched->GetRadius(), 5);

  // Two axes fall together, which would flatten the circle to a segment, so no image is made.
  EXPECT_EQ(ErrorCodeOf([&] { imageOf(circle, Linear(kX, kX, kZ)); }), 0x20008u);
  // In place an object can't turn into one of another class, so the shear that gave an ellipse
  // above is refused. Parameter 2.5 pi over radius 5 is a quarter turn, still at (0, 5, 0).
  EXPECT_EQ(ErrorCodeOf([&] { circle->ApplyTransformation(shear); }), 0x20008u);
  ExpectPoint(circle, 2.5 * QelPI, {0, 5, 0});
}

TEST_F(QelCircleKvoTest, ComparesWhatTheContextAsksFor) {
  // With radius 1 parameters are angles, so a different start moves the seam and the greatest
  // limits, while the part from 2 to 3 stays the same.
  const auto make = [&](double startAngle) {
    QelCircle* const circle = factory->CreateCircle(1, QelMathPlane(), startAngle, startAngle + Qel2PI);
    Trim(circle, 2, 3);
    return circle;
  };
  const QelCircle* const circle = make(0);
  QelCircle* const otherPart = make(0);
  Trim(otherPart, 2, 4);
  QelCircle* const otherRadius = make(0);
  otherRadius->SetRadius(1 + 1e-6);
  // Outcome 1 stands for equal and 2 for different. The other part shows up just when current
  // limits are asked for, the other seam just with one of the greatest limits, and the other
  // radius in all four, as 1e-6 exceeds the tolerance 1e-12.
  const struct {
    const char* name;
    const QelCircle* other;
    int outcome, withCurrentLimits, withCircleMaxLimits, withMaxLimits;
  } cases[] = {
      {"equal", make(0), 1, 1, 1, 1},
      {"other part", otherPart, 1, 2, 1, 1},
      {"other seam", make(1), 1, 1, 2, 2},
      {"other radius", otherRadius, 2, 2, 2, 2},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    // A new context for each question keeps the flags from adding up. A null pointer asks for no
    // limits at all.
    const auto compare = [&](void (QelCompareContext::*ask)(unsigned char)) {
      QelCompareContext context(nullptr, 1e-12);
      if (ask) (context.*ask)(1);
      return OutcomeOf([&](QelCompareResult& result) {
        return CompareGeometricEntities(circle, c.other, context, result);
      });
    };
    EXPECT_EQ(compare(nullptr), c.outcome);
    EXPECT_EQ(compare(&QelCompareContext::SetCheckCurrentLimits), c.withCurrentLimits);
    EXPECT_EQ(compare(&QelCompareContext::SetCheckCircleMaxLimits), c.withCircleMaxLimits);
    EXPECT_EQ(compare(&QelCompareContext::SetCheckMaximumLimits), c.withMaxLimits);
  }
}

TEST_F(QelCircleKvoTest, IsInvariantWhenItsStartStaysInPlace) {
  const QelMathPoint center(100, 200, 300);
  const QelCircle* const circle = factory->CreateCircle(2, QelMathPlane(center, kZ, kX));
  const QelMathVector toCenter = center - QelMathO;
  // Shifts the centre to the origin, applies the motion and shifts back, so the centre stays
  // fixed.
  const auto about = [&](const QelMathTransformation& motion) {
    return QelMathTransformation(toCenter) * motion * QelMathTransformation(-toCenter);
  };
  QelMathTransformation1D map;
  // Reads the map that the last call filled in, so it must follow that call directly.
  const auto expectMap = [&](double factor, double offset) {
    double a, b;
    map.GetCoef(a, b);
    EXPECT_EQ(a, factor);
    EXPECT_NEAR(b, offset, 1e-13);
  };
  // The circle lies in the plane of z and x and starts on z. Mirroring y leaves each of its points
  // in place, so the map is the identity.
  ASSERT_TRUE(circle->IsInvariant(about(Linear(kX, -kY, kZ)), &map));
  expectMap(1, 0);
  // Mirroring x keeps the start but reverses the sense, so t goes to -t.
  ASSERT_TRUE(circle->IsInvariant(about(Linear(-kX, kY, kZ)), &map));
  expectMap(-1, 0);
  // Mirroring z covers the same circle but takes the start to the opposite side, so it doesn't
  // count as invariant.
  EXPECT_FALSE(circle->IsInvariant(about(Linear(kX, kY, -kZ))));
  EXPECT_FALSE(circle->IsInvariant(about(Linear(2 * kX, 2 * kY, 2 * kZ))));
  EXPECT_FALSE(circle->IsInvariant(QelMathTransformation(QelMathVector(0, 1e-5, 0))));

  // Turned about its axis it lies on itself, and every point keeps its place also across the seam.
  const QelMathTransformation turn(100 * kDegree, QelMathLine(center, QelMathVector(0, 1, 0)));
  EXPECT_FALSE(circle->IsInvariant(turn));
  ASSERT_TRUE(circle->IsConfused(turn, circle, &map));
  // The turn of 100 degrees is about 3.49 in parameters, on a range of 4 pi or 12.57. So t = 10
  // and 11 pass the seam, and CreateParam has to bring them back into the range.
  for (double t = 0; t < 12; ++t) {
    QelCrvParam image;
    circle->CreateParam(map.Apply(t), image);
    const QelMathPoint moved = turn * circle->EvalPoint(circle->CreateParam(t));
    EXPECT_LE(moved.DistanceTo(circle->EvalPoint(image)), 1e-12) << t;
  }
}

TEST_F(QelCircleKvoTest, BoxesAreTight) {
  const QelCircle* circle = factory->CreateCircle(5, QelMathPlane({1000, 2000, 3000}, kX, kY));
  QelMathBox box;
  // The arc goes from 30 to 120 degrees. Its ends give the lowest x, -2.5, the highest x,
  // 4.330127, and the lowest y, 2.5. The highest y, 5, is reached at 90 degrees inside the arc, so
  // a box of the two ends would be too small.
  circle->GetBox(QelCrvLimits(5 * 30 * kDegree, 5 * 120 * kDegree, circle->GetParamReference()), box);
  EXPECT_LE(box.GetLow().DistanceTo({997.5, 2002.5, 3000}), 1e-5);
  EXPECT_LE(box.GetHigh().DistanceTo({1004.330127, 2005, 3000}), 1e-5);

  // For a quarter of radius 10 half the chord is 10 sin(45 degrees) = 7.071068 and half the height
  // of the arc is (10 - 7.071068) / 2 = 1.464466. The box adds 0.001 on each side, which is also
  // its whole half thickness.
  const struct {
    double angle, half[3];
  } cases[] = {{QelPI / 2, {7.072068, 1.465466, 0.001}}, {Qel2PI, {10.001, 10.001, 0.001}}};
  for (const auto& c : cases) {
    circle = factory->CreateCircle(10, QelMathPlane({1, 2, 3}, kX + kY, kY + 2 * kZ), 0.3, 0.3 + c.angle);
    QelMathOBB oriented;
    ASSERT_EQ(circle->GetAdvancedBoundingBox(oriented), 0);
    for (int k = 0; k < 3; ++k) EXPECT_NEAR(oriented.GetBox().GetHalfLength(k), c.half[k], 1e-6);
  }
}

}  // namespace
