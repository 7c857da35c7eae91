/*
 * Checks lines of a fixed length that leave a curve between the normals of two surfaces, or at an
 * angle to the normal of one. Eval fills six numbers, the start point and then the end point, with
 * first derivatives on request, and EvalSecondDeriv gives the second ones. The tests go from
 * planes with known answers over a curve that starts at rest and the tip of a surface of
 * revolution to curved patches, where finite differences are the judge.
 */
#include "platform/interfaces/QelBissectorSampler.h"

#include <gtest/gtest.h>

#include <cmath>

#include "library/SurfaceKvo.m/QelTestProfiles.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCrvLimits.h"

namespace {

class QelBissectorSamplerTest : public testing::Test {
 protected:
  QelPCurve* MakePLine(QelSurface* surface, double u0, double v0, double u1, double v1) {
    return factory->CreatePLine(surface->CreateParam(u0, v0), surface->CreateParam(u1, v1), surface);
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelBissectorSamplerTest, HalvesTheAngleBetweenTwoSurfaces) {
  const QelMathVector x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  QelPCurve* const floor = MakePLine(factory->CreatePlane(QelMathPlane(QelMathO, x, y)), 0, 0, 100, 0);
  QelPCurve* const wall = MakePLine(factory->CreatePlane(QelMathPlane(QelMathO, z, x)), 0, 0, 0, 100);
  QelPCurve* const ceiling = MakePLine(factory->CreatePlane(QelMathPlane(QelMathO, y, x)), 0, 0, 0, 100);
  // All three curves run along the x axis; the normals are z for the floor, y for the wall and -z
  // for the ceiling. Lambda 0.5 points halfway, so floor and wall give 10 * (y + z) / sqrt(2), and
  // lambda 0 stays with the floor. The angle, in degrees, then turns about x from y towards z: 45
  // brings y + z to z, and 90 brings z to -y.
  const auto expectEnd = [&](const QelPCurve* second, double angle, double lambda, double endY, double endZ) {
    const QelBissectorSampler lines(floor, second, nullptr, angle, 10, lambda);
    double line[6];
    lines.Eval(30, line);
    const double expected[] = {30, 0, 0, 30, endY, endZ};
    for (int k = 0; k < 6; ++k) EXPECT_NEAR(line[k], expected[k], 1e-12) << k;
  };
  expectEnd(wall, 0, 0.5, std::sqrt(50), std::sqrt(50));
  expectEnd(wall, 45, 0.5, 0, 10);
  expectEnd(wall, 0, 0, 0, 10);
  expectEnd(nullptr, 90, 0, -10, 0);
  expectEnd(ceiling, 0, 0.5, 10, 0);  // opposite normals
}

// Where the curve comes from rest, lines turn about the way that it takes.
TEST_F(QelBissectorSamplerTest, LeavesACurveAtRest) {
  const double none[] = {0};
  const QelMathPolynomX v(0, none);
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  for (const int power : {2, 3}) {
    // The degree decides how many coefficients are read, so u is t^2 or t^3. Its first derivative
    // vanishes at 0, and the direction has to come from a higher one.
    const double coefficients[] = {0, 0, power == 2 ? 1. : 0., 1};
    const QelMathPolynomX u(power, coefficients);
    const QelPCurve* const curve = factory->CreatePCurveEquation(&u, &v, 0, 5, 0, 5, plane);
    for (const double angle : {0, 30}) {
      SCOPED_TRACE(testing::Message() << "power " << power << ", angle " << angle);
      const QelBissectorSampler lines(curve, nullptr, nullptr, angle, 10, 0);
      double line[6], d1[6], d2[6];
      lines.Eval(0, line, d1);
      lines.EvalSecondDeriv(0, d2);
      // The normal z turned by 30 degrees about x: -10 * sin(30) = -5 and 10 * cos(30) = sqrt(75).
      const double expected[] = {0, 0, 0, 0, angle == 0 ? 0.0 : -5.0, angle == 0 ? 10.0 : std::sqrt(75)};
      // At 0 the second derivative of t^2 is 2 and that of t^3 is 0. Both ends of the line share
      // it, since the direction of the line stays the same.
      const double bend = power == 2 ? 2 : 0, expectedD2[] = {bend, 0, 0, bend, 0, 0};
      for (int k = 0; k < 6; ++k) {
        EXPECT_NEAR(line[k], expected[k], 1e-12) << k;
        EXPECT_NEAR(d1[k], 0, 1e-12) << k;
        EXPECT_NEAR(d2[k], expectedD2[k], 1e-12) << k;
      }
    }
  }
}

// Up to a point where a whole side of the surface ends: a needle about the z axis.
TEST_F(QelBissectorSamplerTest, GoesOnToTheTipOfANeedle) {
  // One arc of degree 3 without inner knots. Its first two poles lie on the axis, so the profile
  // leaves the tip along the axis, and the derivative around the axis is zero there.
  const double knots[] = {0, 1};
  const int multiplicities[] = {4, 4};
  QelMathSetOfPoints poles(4);
  int i = 0;
  for (const auto& [x, z] : {std::pair{0, 0}, {0, 10}, {10, 20}, {20, 25}})
    poles.SetPoint(kFar + x * kU + z * kW, i++);
  QelSurface* const needle = factory->CreateRevolutionSurface(
      factory->CreateNurbsCurve(QelKnotVector(3, false, 2, knots, multiplicities), 0, poles, nullptr,
                                QelKeepKnots, 0),
      QelMathAxis(kFar, kU, kV, kW), 0, 5);
  const double tip = needle->GetLimits().GetRangeU().GetLow();
  const QelPCurve* const curve = MakePLine(needle, tip + 0.5, 0, tip, 0);
  const QelBissectorSampler lines(curve, nullptr, nullptr, 0, 10, 0);
  double line[6];
  lines.Eval(curve->GetLimits().GetHigh().GetParam(), line);
  // At the tip the surface runs along its axis, so the line must stand across it, here 10 against
  // kU.
  const QelMathVector across(line[3] - line[0], line[4] - line[1], line[5] - line[2]);
  EXPECT_LE((across + 10 * kU).Norm(), 1e-4);
}

// On curved surfaces, with a second parameter that doesn't run evenly.
TEST_F(QelBissectorSamplerTest, GivesTheDerivativesOfItsLines) {
  TestPatches& bowl = TestPatches::CreateIn(
      *factory, {{0, 1, 0, 1}, {1, 0, 1, 1}, {2, 2, 0, 0.1}, {2, 1, 2, 0.2}}, {0, 3}, {0, 3});
  TestPatches& wave = TestPatches::CreateIn(
      *factory, {{0, 1, 0, 1}, {2, 0, 1, 1}, {1, 3, 0, 0.1}, {1, 0, 2, 0.3}}, {0, 3}, {0, 3});
  const double coefficients[] = {0.2, 0.5, 0.1};
  // The second curve is read at 0.2 + 0.5 * t + 0.1 * t^2, for example at 1.019 for t = 1.3, so
  // its share of the derivatives needs the chain rule.
  const QelMathPolynomX toSecond(2, coefficients);
  const QelPCurve* const first = MakePLine(bowl.Get(), 0, 0, 3, 2);
  const QelPCurve* const second = MakePLine(wave.Get(), 0, 1, 3, 2);
  const auto check = [&](const QelBissectorSampler& lines) {
    constexpr double kStep = 1e-3;
    for (const double t : {0.5, 1.3, 2.1}) {
      double f[3][6], d1[3][6], d2[6];
      // Values at t - h, t and t + h. Central differences of the lines judge the first
      // derivatives, and those of the first derivatives judge the second; their error shrinks with
      // h^2 = 1e-6, and the bound is 1e-5.
      for (int i = 0; i < 3; ++i) lines.Eval(t + (i - 1) * kStep, f[i], d1[i]);
      lines.EvalSecondDeriv(t, d2);
      for (int k = 0; k < 6; ++k) {
        EXPECT_NEAR(d1[1][k], (f[2][k] - f[0][k]) / (2 * kStep), 1e-5) << k;
        EXPECT_NEAR(d2[k], (d1[2][k] - d1[0][k]) / (2 * kStep), 1e-5) << k;
      }
      // However the two normals are weighted, the line must keep its length of 3.
      EXPECT_NEAR(std::hypot(f[1][3] - f[1][0], f[1][4] - f[1][1], f[1][5] - f[1][2]), 3, 1e-12);
    }
  };
  check(QelBissectorSampler(first, second, &toSecond, 0, 3, 0.3));
  check(QelBissectorSampler(first, nullptr, nullptr, 25, 3, 0));
}

}  // namespace
