/*
 * Checks geometric services on shapes whose answers can be worked out by hand: the nearest point
 * on a curve, the box around part of a surface, a tolerance in parameter space, and the
 * periodicity kept for a surface. The harder curves are lambdas that give a point and its first
 * two derivatives, so a difficult shape can be written down exactly. The projection returns 1 when
 * it finds a point and 0 when there is nothing to search, and writes the parameter and the
 * distance to its last two arguments. Periodicity data comes from a service object that is
 * registered for as long as it lives.
 */
#include <gtest/gtest.h>

#include <memory>

#include "platform/framework/QelKvoOutput.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/objects/QelComputeSurfaceBox.h"
#include "platform/objects/QelComputeUVTolerance.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelTestGeometry.h"

namespace {

TEST(QelProjectPointOnCurve, FindsTheNearestPointOfAnyCurve) {
  const auto line = TestCurve::Line({0, 0, 0}, {2, 0, 0}, {0, 1, 2});
  const auto circle = TestCurve::Circle({0, 1, Qel2PI});
  const auto helix = TestCurve::Circle({0, 100 * Qel2PI}, 0.1);  // a hundred turns on one arc
  // The line runs as x = 2t, so (1, 3, 0) falls on t = 0.5 at distance 3, while (9, 0, 0) lies
  // beyond the limit 1 and gets the end x = 2 at distance 7. In the fourth case the limits cut off
  // the nearest direction, 0.25 pi, so an end must win: 1.75 pi with sqrt(19) against pi with
  // sqrt(25).
  const struct {
    const TestCurve& curve;
    double low, high;
    QelMathPoint point;
    double parameter, distance;
  } cases[] = {{*line, 0, 2, {1, 3, 0}, 0.5, 3},
               {*line, 0, 1, {9, 0, 0}, 1, 7},
               {*circle, 0, Qel2PI, {-3, 3, 0}, 0.75 * QelPI, std::sqrt(18.0) - 1},
               {*circle, QelPI, 1.75 * QelPI, {3, 3, 0}, 1.75 * QelPI, std::sqrt(19.0)},
               {*helix, 0, 100 * Qel2PI, {1, 0, 0.1 * 50 * Qel2PI}, 50 * Qel2PI, 0}};
  for (const auto& test : cases) {
    const QelCrvLimits limits(test.low, test.high, test.curve.GetParamReference());
    QelCrvParam param;
    double distance;
    ASSERT_EQ(QelProjectPointOnCurve(test.point, test.curve.Get(), limits, 1e-3, param, distance), 1);
    EXPECT_NEAR(param.GetParam(), test.parameter, 1e-9);
    EXPECT_NEAR(distance, test.distance, 1e-12);
  }
  // An end on a knot stays on the arc before it.
  const QelCrvLimits limits(0, 1, line->GetParamReference());
  QelCrvParam param;
  double distance;
  EXPECT_EQ(QelProjectPointOnCurve({9, 0, 0}, line->Get(), limits, 1e-3, param, distance), 1);
  EXPECT_EQ(param.GetArcNumber(), 1);
  // Default limits and a null curve are answered with 0, not with an error.
  EXPECT_EQ(QelProjectPointOnCurve({9, 0, 0}, line->Get(), QelCrvLimits(), 1e-3, param, distance), 0);
  EXPECT_EQ(QelProjectPointOnCurve({9, 0, 0}, nullptr, limits, 1e-3, param, distance), 0);
}

// Places that sampling and slopes alone miss: ends at rest, where the slope is 0, and narrow tips.
TEST(QelProjectPointOnCurve, FindsEveryPointOfTheCurveItself) {
  // At t = 0 the first derivative 6t(1 - t) along + 4t^3 across vanishes, so the slope of the
  // distance is 0 there whatever the point is. The t^4 term bends the curve out of a straight
  // line.
  const TestCurve atRest(
      [](double t, QelMathPoint& c, QelMathVector& d1, QelMathVector& d2) {
        const QelMathVector along(100, 20, 0), across(0, 0, 30);
        c = QelMathPoint(1000, 0, 0) + t * t * (3 - 2 * t) * along + t * t * t * t * across;
        d1 = 6 * t * (1 - t) * along + 4 * t * t * t * across;
        d2 = (6 - 12 * t) * along + 12 * t * t * across;
      },
      {0, 1});
  // Here the first and the second derivative both vanish at t = 0. At t = 0.001 the curve has
  // moved by only 1e-9 of "along", so parameters well apart give almost the same point.
  const TestCurve longAtRest(  // like t^3
      [](double t, QelMathPoint& c, QelMathVector& d1, QelMathVector& d2) {
        const QelMathVector along(100, 20, 0), across(0, 0, 30);
        c = QelMathPoint(1000, 0, 0) + t * t * t * (along + t * across);
        d1 = t * t * (3 * along + 4 * t * across);
        d2 = t * (6 * along + 12 * t * across);
      },
      {0, 1});
  // Half axes of 100 and 5 give tips with a radius of curvature of 5 * 5 / 100 = 0.25. Starting at
  // 0.2 puts both tips, at pi and 2 pi, inside the range and not on its ends.
  const TestCurve ellipse(
      [](double t, QelMathPoint& c, QelMathVector& d1, QelMathVector& d2) {
        c = {100 * std::cos(t), 5 * std::sin(t), 0};
        d1 = {-100 * std::sin(t), 5 * std::cos(t), 0};
        d2 = {-100 * std::cos(t), -5 * std::sin(t), 0};
      },
      {0.2, 0.2 + Qel2PI});
  for (const TestCurve* const curve : {&atRest, &longAtRest, &ellipse}) {
    QelCrvLimits limits;
    curve->GetMaxLimits(limits);
    for (int i = 0; i <= 1000; ++i) {
      QelCrvParam param(QelMathSample(limits.GetLow().GetParam(), limits.GetHigh().GetParam(), i, 1001),
                        curve->GetParamReference());
      QelMathPoint point;
      curve->Eval(param, QelCrvEvalCommand::EvalPoint, &point, nullptr, nullptr, nullptr);
      // Starts at 1 so that a call that leaves it untouched fails the bound below.
      double distance = 1;
      EXPECT_EQ(QelProjectPointOnCurve(point, curve->Get(), limits, 0, param, distance), 1);
      EXPECT_LT(distance, 1e-9) << i;
    }
  }
  // Beside a tip, the two sides are far closer to each other than to the tip's own course.
  QelCrvLimits limits;
  ellipse.GetMaxLimits(limits);
  QelCrvParam param;
  double distance = 0;
  EXPECT_EQ(QelProjectPointOnCurve({100.09, 0, 0}, ellipse.Get(), limits, 0, param, distance), 1);
  EXPECT_NEAR(distance, 0.09, 1e-9);
}

// The curve is nearly straight, and convex at both ends as seen from the point, but winds in between.
TEST(QelProjectPointOnCurve, FindsShallowBendsFromFarAway) {
  // Here y = 2t^2 + 4t^3 - 3t^4 - 7t^5. Its second derivative goes from 4 at t = 0 to -148 at t =
  // 1, while x covers 100 units.
  const TestCurve winding(
      [](double t, QelMathPoint& c, QelMathVector& d1, QelMathVector& d2) {
        c = {100 * t, t * t * (2 + t * (4 - t * (3 + 7 * t))), 0};
        d1 = {100, t * (4 + t * (12 - t * (12 + 35 * t))), 0};
        d2 = {0, 4 + t * (24 - t * (36 + 140 * t)), 0};
      },
      {0, 1});
  // Seen from here the start of the curve is a local minimum at distance 1900: half the second
  // derivative of the squared distance is 100 * 100 - 1900 * 4 = 2400 there, which is positive. A
  // search that settles for the ends would stop at it.
  const QelMathPoint point(0, 1900, 0);
  QelCrvLimits limits;
  winding.GetMaxLimits(limits);
  QelCrvParam param;
  double distance = 0;
  EXPECT_EQ(QelProjectPointOnCurve(point, winding.Get(), limits, 0, param, distance), 1);
  QelMathPoint inside;
  // At t = 0.345 y is about 0.326, which brings the curve about 0.012 closer than its start. The
  // check is one-sided because the true minimum may be closer still.
  winding.Eval(QelCrvParam(0.345, winding.GetParamReference()), QelCrvEvalCommand::EvalPoint, &inside,
               nullptr, nullptr, nullptr);
  EXPECT_LE(distance, point.DistanceTo(inside));
}

// Between 0 and 2 it runs round the unit circle without end, and at 1 it is nowhere.
TEST(QelProjectPointOnCurve, ComesToAnEnd) {
  const TestCurve endless(
      [](double t, QelMathPoint& c, QelMathVector& d1, QelMathVector& d2) {
        // The derivative of the angle is its own square, so it grows without bound towards t = 1.
        // The nearest point (1, 0, 0) is passed at each multiple of 2 pi, first at t = 1 - 1 / (2
        // pi), about 0.84. There are endlessly many equal minima, and a search that wanted them
        // all would not stop.
        const double angle = 1 / (1 - t), speed = angle * angle;
        const QelMathVector out(std::cos(angle), std::sin(angle), 0),
            along(-std::sin(angle), std::cos(angle), 0);
        c = QelMathPoint() + out;
        d1 = speed * along;
        d2 = 2 * speed * angle * along - speed * speed * out;
      },
      {0, 2});
  QelCrvLimits limits;
  endless.GetMaxLimits(limits);
  QelCrvParam param;
  double distance = 0;
  EXPECT_EQ(QelProjectPointOnCurve({3, 0, 0}, endless.Get(), limits, 0, param, distance), 1);
  EXPECT_NEAR(distance, 2, 1e-9);
}

TEST(QelComputeSurfaceBox, HoldsThePartAskedForAndNoMore) {
  const TestSurface surface(2, {0, 1, 4});  // z = 2 (u - v)^2
  QelMathBox box;
  ComputeSurfaceBox(surface.Get(), QelSurLimits(0.5, 0, 3, 0.5, nullptr), box);
  // The smallest z is 0 at u = v = 0.5, and the largest is 2 * 3 * 3 = 18 at u = 3, v = 0.
  const double expected[] = {0.5, 3, 0, 0.5, 0, 18};
  const auto sides = box.GetExtremities();
  for (int i = 0; i < 6; ++i) {
    EXPECT_NEAR(sides[i], expected[i], 1e-4) << i;
    // Low and high sides alternate. A low side may err only downwards and a high side only
    // upwards, so the box cuts nothing off, while the check before this one keeps the excess under
    // 1e-4.
    EXPECT_TRUE(i % 2 == 0 ? sides[i] <= expected[i] : sides[i] >= expected[i]) << i;
  }
  // The locks taken on the surface have to be given back by the time the call returns.
  EXPECT_EQ(surface.GetLockCount(), 0);
}

TEST(QelComputeUVTolerance, MovesNoPointFartherThanTheLength) {
  const TestSurface surface(1, {0, 4});
  // At (2, 1): Su = (1, 0, 2), Sv = (0, 1, -2); the largest singular value is 3, along u = -v.
  const std::unique_ptr<QelComputeUVTolerance> tolerance(
      QelCreateComputeUVTolerance(nullptr, nullptr, surface.Get(), QelSurParam(2, 1, nullptr), 0.3));
  tolerance->Run();
  // 0.3 / 3 = 0.1: a step of that length in the steepest direction moves the point by 0.3, to
  // first order.
  EXPECT_DOUBLE_EQ(tolerance->GetUVTolerance(), 0.1);
}

// The library's service, with one surface that is periodic in V.
class PeriodicityService final : public QelKvoDebug {
 public:
  using QelKvoDebug::_QelKvoPeriodicityManager_GetInfo;
  using QelKvoDebug::_QelKvoPeriodicityManager_SetInfo;
  // Registers the object as the one that answers periodicity calls. The destructor withdraws it,
  // so that no pointer to a dead service stays behind.
  PeriodicityService() { SetKvoImplement(this); }
  ~PeriodicityService() override { SetKvoImplement(nullptr); }
  // Direction 1 never has data, and any other direction reads inV. The surface is ignored, so all
  // surfaces share that one entry. The answer follows what is stored, which makes it false after a
  // reset.
  bool _QelKvoPeriodicityManager_GetInfo(const QelSurface*, unsigned char direction,
                                         QelKvoPeriodicityInfo& info) override {
    info = direction == 1 ? QelKvoPeriodicityInfo() : inV;
    return info.IsPresent();
  }
  // Data for direction 1 is dropped without an error.
  void _QelKvoPeriodicityManager_SetInfo(QelSurface*, unsigned char direction,
                                         const QelKvoPeriodicityInfo& info) override {
    if (direction != 1) inV = info;
  }
  QelKvoPeriodicityInfo inV{1, 2};
};

TEST(QelKvoPeriodicityManager, KeeperOutlivesAReset) {
  const TestSurface surface;
  EXPECT_FALSE(QelKvoPeriodicityManager::HasInfo(surface.Get()));  // without the library
  PeriodicityService service;
  {
    // The keeper takes the data before the reset and puts it back when this block ends. That has
    // to happen while the service is still registered, so the service is declared outside the
    // block.
    const QelKvoPeriodicityKeeper keeper(surface.Get());
    QelKvoPeriodicityManager::ResetInfo(surface.Get());
    EXPECT_FALSE(QelKvoPeriodicityManager::HasInfo(surface.Get()));
  }
  QelKvoPeriodicityInfo info;
  EXPECT_FALSE(QelKvoPeriodicityManager::GetInfo(surface.Get(), 1, info));
  EXPECT_TRUE(QelKvoPeriodicityManager::GetInfo(surface.Get(), 2, info));
  EXPECT_EQ(info.Continuity, 2);
  QelKvoOutput output(3);
  QelKvoPeriodicityManager::Dump(surface.Get(), output);
  // U has no data and leaves no line of its own.
  EXPECT_EQ(output.GetText(), "        Periodic in V, continuity 2\n");
}

}  // namespace
