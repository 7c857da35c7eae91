/*
 * Tests the ellipse as an object of the geometry factory: how its parameters relate to angles,
 * which axes it refuses, and what transformations make of it. Most tests share the fixture's half
 * ellipse with axes 4 and 3, and build others where size, thinness or the place of the start
 * matters. Moves are tried both directly on the ellipse and through the transformation manager,
 * which can copy it, change it in place or turn it into a circle.
 */
#include "platform/interfaces/QelEllipse.h"

#include <gtest/gtest.h>

#include <limits>
#include <string>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelClassTest.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

class QelEllipseKvoTest : public QelClassTest {
 protected:
  QelEllipse* const ellipse = factory->CreateEllipse(4, 3, QelMathPlane(), 0, QelPI);
};

TEST_F(QelEllipseKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& made, const QelMathPlane& plane, double size) {
    return made.CreateEllipse(size / 2, size / 5, plane, 0.3, 4);
  });
}

TEST_F(QelEllipseKvoTest, ParametersKeepTheirAngle) {
  ExpectPoint(ellipse, 0, {4, 0, 0});
  // The end angle pi has the parameter 5 pi here, so 2.5 pi stands for a quarter turn and meets
  // the minor axis.
  ExpectPoint(ellipse, 2.5 * QelPI, {0, 3, 0});
  // The eccentricity is sqrt(1 - 9 / 16) = sqrt(0.4375).
  EXPECT_NEAR(ellipse->GetEccentricity(), std::sqrt(0.4375), 1e-15);
  EXPECT_NEAR(ellipse->GetEndLimit().GetParam(), 5 * QelPI, 1e-14);

  // New axes leave the scale between parameter and angle as it was: 2.5 pi is still the quarter
  // turn, and the end angle is still pi.
  ellipse->SetMajorAxis(8);
  ellipse->SetMinorAxis(2);
  ExpectPoint(ellipse, 0, {8, 0, 0});
  ExpectPoint(ellipse, 2.5 * QelPI, {0, 2, 0});
  EXPECT_NEAR(ellipse->GetEndAngle(), QelPI, 1e-15);
}

TEST_F(QelEllipseKvoTest, RefusesWhatIsNoEllipse) {
  const double nan = std::numeric_limits<double>::quiet_NaN();
  // In turn: minor above major, zero, negative, not a number in either place, and both too short.
  // Creating and setting must refuse the same pairs.
  const double axes[][2] = {{3, 4}, {4, 0}, {4, -1}, {nan, 3}, {4, nan}, {1e-4, 1e-4}};
  for (const auto& [major, minor] : axes) {
    SCOPED_TRACE(testing::Message() << major << ", " << minor);
    EXPECT_EQ(ErrorCodeOf([&] { factory->CreateEllipse(major, minor, QelMathPlane()); }), 0x20008u);
    EXPECT_EQ(ErrorCodeOf([&] { ellipse->Set(major, minor, QelMathPlane(), 0, 1); }), 0x20008u);
  }
  for (const double minor : {5.0, 0.0, nan})
    EXPECT_EQ(ErrorCodeOf([&] { ellipse->SetMinorAxis(minor); }), 0x20008u);
  // 2 is refused because the minor axis is 3; a new axis is judged against the one that stays.
  for (const double major : {2.0, std::numeric_limits<double>::infinity(), nan})
    EXPECT_EQ(ErrorCodeOf([&] { ellipse->SetMajorAxis(major); }), 0x20008u);
  // Scaling by 1e-5 would leave axes of 4e-5 and 3e-5.
  EXPECT_EQ(ErrorCodeOf([&] { ellipse->ApplyTransformation(QelMathTransformation(QelMathO, 1e-5)); }),
            0x20008u);
  // After all the refusals the ellipse must be as it was, so a failed call may not leave one axis
  // changed.
  ExpectPoint(ellipse, 0, {4, 0, 0});
  ExpectPoint(ellipse, 2.5 * QelPI, {0, 3, 0});
}

// A small one, and one that was cut to nearly nothing, can be moved like any other.
TEST_F(QelEllipseKvoTest, MovesWhateverItsSize) {
  QelEllipse* const small = factory->CreateEllipse(0.01, 0.005, QelMathPlane());
  // This leaves a piece of 1e-5 in parameter. A move keeps lengths, so neither the short axes nor
  // the short piece may be a reason to refuse it.
  small->SetLimits(QelCrvLimits(0.0, 1e-5, small->GetParamReference()));
  small->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, 7)));
  ExpectPoint(small, 0, {0.01, 0, 7});
}

// When a whole model is copied, the error tells which object was too short.
TEST_F(QelEllipseKvoTest, NamesItselfWhenItGetsTooShort) {
  const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
  // The in-place run comes last, since it works on the fixture's own ellipse. Each run has its own
  // manager.
  for (const int type : {QelMovedCopies, QelMovedInPlace}) {
    QelTransfoManager manager(QelMathTransformation(QelMathO, 1e-5), target.get(), type);
    manager.Add(ellipse, nullptr);
    try {
      manager.Run();
      ADD_FAILURE() << "accepted";
    } catch (const QelError& error) {
      EXPECT_NE(error.GetText().find(QelKvoName(ellipse)), std::string::npos) << error.GetText();
    }
  }
}

TEST_F(QelEllipseKvoTest, ThinOnesFindTheirPoints) {
  const QelMathPlane plane({5000, -3000, 800}, QelMathVector(1, 0.3, -0.2), QelMathVector(0.1, 1, 0.7));
  const QelEllipse* const thin = factory->CreateEllipse(100, 0.01, plane);
  for (int degree = 0; degree < 360; ++degree) {
    QelCrvParam param;
    thin->GetParamFromNaturalParam(degree * QelPI / 180, param);
    const QelMathPoint point = thin->EvalPoint(param);
    // The found parameter replaces the one the point was made from, so the check below compares
    // places in space and not parameters. Near the tips of so thin an ellipse, a tiny distance is
    // a much larger step in angle.
    ASSERT_NE(thin->GetParam(point, param), QelSolutionNone);
    EXPECT_LE(thin->EvalPoint(param).DistanceTo(point), 1e-7) << degree;
  }
  QelCrvParam param;
  // Both ends of the minor axis are equally near to the centre, so there is no single answer.
  EXPECT_EQ(thin->GetParam(plane.GetOrigin(), param), QelSolutionSingular);
}

TEST_F(QelEllipseKvoTest, BecomesACircleWhenItsAxesGetEqual) {
  // Stretching y by 4/3 takes the minor axis from 3 to 4, equal to the major one.
  const QelMathTransformation widen(QelMath3x3Matrix({1, 0, 0}, {0, 4.0 / 3, 0}, {0, 0, 1}), QelMathVector());
  QelTransfoManager manager(widen, factory.get(), QelMovedCopies);
  // No Add or Run comes before; asking for the image has to be enough to make it.
  const auto* const circle = QelCast<QelCircle>(manager.ReadImage(ellipse));
  ASSERT_NE(circle, nullptr);
  EXPECT_NEAR(circle->GetRadius(), 4, 1e-15);
  EXPECT_NEAR(circle->GetEndAngle(), QelPI, 1e-15);
}

// Half a turn brings an ellipse onto itself, a quarter doesn't, though the centre and the plane stay.
TEST_F(QelEllipseKvoTest, IsConfusedAfterHalfATurn) {
  const QelMathTransformation quarter(QelMath3x3Matrix({0, 1, 0}, {-1, 0, 0}, {0, 0, 1}), QelMathVector());
  EXPECT_FALSE(ellipse->IsConfused(quarter, ellipse));
  // The fixture's arc covers the upper half and half a turn takes it to the lower one, so the
  // limits play no part in being confused.
  EXPECT_TRUE(ellipse->IsConfused(quarter * quarter, ellipse));
  // Being invariant asks for more: the ellipse covers itself, but its points have moved.
  EXPECT_FALSE(ellipse->IsInvariant(quarter * quarter));
}

// A mirror that keeps the start where it is, but not the axes.
TEST_F(QelEllipseKvoTest, IsNotInvariantWhenItsAxesTurn) {
  const QelEllipse* const skew = factory->CreateEllipse(4, 3, QelMathPlane(), 1, 1 + Qel2PI);
  // The start lies at (4 cos 1, 3 sin 1), in a direction of about 0.863. A mirror about the line
  // in direction d has the cosine and sine of 2 d in its matrix, hence the factor 2.
  const double angle = 2 * std::atan2(3 * std::sin(1.0), 4 * std::cos(1.0));
  const double c = std::cos(angle), s = std::sin(angle);
  const QelMathTransformation mirror(QelMath3x3Matrix({c, s, 0}, {s, -c, 0}, {0, 0, 1}), QelMathVector());
  const QelMathPoint start = skew->EvalPoint(skew->GetStartLimit());
  // Unless the start really stays put, the refusal below would show nothing about the axes.
  ASSERT_LE(start.DistanceTo(mirror * start), 1e-14);
  EXPECT_FALSE(skew->IsInvariant(mirror));
}

}  // namespace
