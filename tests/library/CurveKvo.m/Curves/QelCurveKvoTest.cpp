/*
 * Tests what curves have in common: how parameters belong to arcs, how long equation functions
 * live, boxes, the comparison of curves, and use from several threads. The first fixture builds
 * curves from numbered cubic arcs, so that a value read back tells which arc it came from, and
 * some tests redefine these arcs under a lock. The second adds circles, where parameters can run
 * past the seam. At the end, curves and a surface are scaled from a small model into a normal one.
 */
#include <gtest/gtest.h>

#include <string>
#include <thread>
#include <vector>

#include "library/CurveKvo.m/Curves/QelTestCubics.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeometricObjects.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

using Cubic = TestCubics::Cubic;

// An arc that is told from every other by its number.
Cubic ArcNumber(double n) {
  return {QelMathVector(n, 2 * n, 0), QelMathVector(1, 0.1 * n, 1), QelMathVector(0, 0.2, 0.1 * n),
          QelMathVector(0.01 * n, 0, 0.03)};
}

class QelCurveKvoTest : public testing::Test {
 protected:
  // Arc i lies between knots i - 1 and i, so n knots give n - 1 arcs, counted from 1.
  QelCurve* Create(const std::vector<double>& knots) {
    std::vector<Cubic> arcs;
    for (std::size_t i = 1; i < knots.size(); ++i) arcs.push_back(ArcNumber(static_cast<double>(i)));
    return TestCubics::Create(*factory, knots, arcs);
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelCurveKvoTest, LimitsOnKnotsBelongToTheArcsBetween) {
  QelCurve* const curve = Create({0, 0.1, 0.3, 0.7});
  // The expected places are written as a local parameter and an arc number; {0.2, 2} is the end of
  // the arc from 0.1 to 0.3.
  const auto expectArcs = [&](double from, double to, QelParamData low, QelParamData high) {
    const QelCrvLimits limits(from, to, curve->GetParamReference());
    EXPECT_EQ(limits.GetLow().GetArcNumber(), low.ArcNumber);
    EXPECT_NEAR(limits.GetLow().GetLocalParam(), low.LocalValue, 1e-15);
    EXPECT_EQ(limits.GetHigh().GetArcNumber(), high.ArcNumber);
    EXPECT_NEAR(limits.GetHigh().GetLocalParam(), high.LocalValue, 1e-15);
  };
  expectArcs(0.1, 0.1 + 0.2, {0, 2}, {0.2, 2});  // the sum is one rounding step above the knot
  // The knot 0.3 is taken as the end of arc 2, not as the start of arc 3, because the limits come
  // to it from below.
  expectArcs(0, 0.3, {0, 1}, {0.2, 2});
  // Limits given backwards are not swapped. Each end then falls on the arc that starts at its
  // knot.
  expectArcs(0.3, 0.1, {0, 3}, {0, 2});
}

TEST_F(QelCurveKvoTest, FunctionsLiveUntilTheLastUnlock) {
  QelCurve* const curve = Create({0, 1, 2});
  const QelMathFunctionX *x, *y, *z, *again;
  curve->Lock();
  curve->GetEquation(1, x, y, z);
  EXPECT_EQ(x->Eval(0), 1);
  // The curve changes while it is locked. Functions handed out before must stay alive and keep
  // their old values, while new requests see the new arcs.
  TestCubics::Of(curve).Define({0, 1, 2}, {ArcNumber(7), ArcNumber(8)});
  TestCubics::Of(curve).IsModified();
  EXPECT_EQ(x->Eval(0), 1);
  // For arc 1, z at t = 1 is 1 + 0.1 + 0.03.
  EXPECT_EQ(z->Eval(1), 1.13);
  curve->GetEquation(1, again, y, z);
  EXPECT_EQ(again->Eval(0), 7);

  std::vector<std::string> reports;
  // The handler writes into a local vector, so it has to be taken away again before this test
  // ends.
  QelSetReportHandler([](const QelReport& report,
                         void* all) { static_cast<std::vector<std::string>*>(all)->push_back(report.text); },
                      &reports);
  curve->Unlock();
  // One unlock too many. It must be reported once and may not upset the count, or the next lock
  // would not hold the functions.
  curve->Unlock();
  curve->Lock();
  QelSetReportHandler(nullptr, nullptr);
  EXPECT_EQ(reports, std::vector<std::string>{"TooMuch_Unlock"});
  curve->GetEquation(2, x, y, z);
  EXPECT_EQ(x->Eval(0), 8);
  // There are just two arcs, so the third is refused.
  EXPECT_EQ(ErrorCodeOf([&] { curve->GetEquation(3, x, y, z); }), 0x20006u);
  curve->Unlock();
}

// The same functions follow the curve when arcs come and go at its ends.
TEST_F(QelCurveKvoTest, EquationsFollowTheEnds) {
  QelCurve* const curve = Create({0, 2, 5});
  TestCubics& implementation = TestCubics::Of(curve);
  const QelMathFunctionX *x, *y, *z, *x1, *x1Again;
  // The lock spans all the changes below, since the same function pointers are read after each of
  // them.
  QelEquationLock lock(curve);
  curve->GetGlobalEquation(x, y, z);
  curve->GetEquation(1, x1, y, z);
  QelMathBox before, after;
  curve->GetInternalMaxBoundingBox(1, before);
  // x is captured by reference, so the check follows whichever function x points to at the time.
  // It must give the curve's own points, and the curve must hand out the very same function again.
  const auto expectFollowed = [&](std::initializer_list<double> values) {
    implementation.UpdateArcRange();
    for (const double value : values)
      EXPECT_NEAR(x->Eval(value), curve->EvalPoint(curve->CreateParam(value)).GetX(), 1e-12) << value;
    const QelMathFunctionX* global;
    curve->GetGlobalEquation(global, y, z);
    EXPECT_EQ(global, x);
  };

  const Cubic a = ArcNumber(1), b = ArcNumber(2), c = ArcNumber(3), d = ArcNumber(4), e = ArcNumber(5);
  // The last argument tells how many arcs come before number 1. With 1, the new arc from -3 to 0
  // gets number 0, and the arc from 0 to 2 stays number 1.
  implementation.Define({-3, 0, 2, 5, 6, 8}, {c, a, b, d, e}, 1);
  expectFollowed({-2.5, 0, 1, 5, 5.5, 7.9});
  curve->GetEquation(1, x1Again, y, z);
  EXPECT_EQ(x1Again, x1);
  curve->GetInternalMaxBoundingBox(1, after);
  // The box kept for arc 1 may not change when arcs are added around it.
  EXPECT_EQ(after.GetHigh().DistanceTo(before.GetHigh()), 0);

  // The arcs are the same but counted from the first, so the arc from 0 to 2 is now number 2. Its
  // function must be the one that was handed out as number 1.
  implementation.Define({-3, 0, 2, 5, 6, 8}, {c, a, b, d, e}, 0);  // renumbered
  expectFollowed({-2.5, 0, 1, 5, 5.5, 7.9});
  curve->GetEquation(2, x1Again, y, z);
  EXPECT_EQ(x1Again, x1);

  implementation.Define({0, 2, 5, 5.5}, {a, b, d}, 0);  // cut, also within an arc
  expectFollowed({0.5, 3, 5.4});
  // Only the arc from 2 to 5 is as before. At 1.5 the old function must already give the new arc
  // e.
  implementation.Define({1, 2, 5, 7}, {e, b, c}, 0);  // nothing but the middle is left
  expectFollowed({1.5, 3});
  implementation.Define({10, 11, 12}, {a, b}, 0);  // another curve
  implementation.UpdateArcRange();
  // Nothing is shared with the old arcs, so the function is fetched anew before the check compares
  // against it.
  curve->GetGlobalEquation(x, y, z);
  expectFollowed({10.5, 11.5});
}

TEST_F(QelCurveKvoTest, BoxesCoverThePiecesOfArcs) {
  QelCurve* const curve = Create({0, 1, 2, 3, 4});
  QelMathOBBCloud cloud;
  QelCrvParam low, high;
  curve->CreateParam(1, low);
  curve->CreateParam(3, high);  // on the arc that starts there
  ASSERT_EQ(curve->GetAdvancedBox(QelCrvLimits(low, high), cloud), 0);
  // The limits touch arc 4 at its start alone, so just arcs 2 and 3 get a box.
  EXPECT_EQ(cloud.GetNumberOfChildren(), 2);

  // The end of arc 1 and the start of arc 2 have the same parameter, 1, so the range has no
  // length. It still needs one box.
  const QelCrvLimits atKnot({1, 1}, {0, 2}, curve->GetParamReference());  // from arc to arc, a single point
  ASSERT_EQ(curve->GetAdvancedBox(atKnot, cloud), 0);
  EXPECT_EQ(cloud.GetNumberOfChildren(), 1);

  QelMathOBB box;
  // Empty limits are no error: the call succeeds and leaves the box undefined.
  EXPECT_EQ(curve->GetAdvancedBox(QelCrvLimits(), box), 0);
  EXPECT_FALSE(box.IsDefined());
  const double half[3] = {0, 0, 0};
  box.Set(QelMathOBBBase({0, 0, 2}, {1, 0, 0}, {0, 1, 0}, half, QelMathO));
  // The first axis is given as (0, 0, 2) and read back with length 1. A forced direction must
  // outlast both the filling of the box and the empty limits that undo it.
  box.ForceDirection(1);
  EXPECT_EQ(curve->GetAdvancedBoundingBox(box), 0);
  EXPECT_TRUE(box.IsDirectionForced());
  EXPECT_EQ(box.GetBox().GetAxis(0).GetZ(), 1);
  EXPECT_EQ(curve->GetAdvancedBox(QelCrvLimits(), box), 0);
  EXPECT_FALSE(box.IsDefined());
  EXPECT_EQ(box.GetBox().GetAxis(0).GetZ(), 1);

  QelMathBox point;
  curve->GetBox(QelCrvLimits(low, low), point);
  // A single point gets a box with a margin of 0.001 on either side.
  EXPECT_NEAR(point.GetHigh().GetX() - point.GetLow().GetX(), 0.002, 1e-12);
  EXPECT_TRUE(point.IsIntersecting(QelMathBox(curve->EvalPoint(low), curve->EvalPoint(low))));
}

// A curve that starts at rest, its moved copy, and the same points run through backwards.
TEST_F(QelCurveKvoTest, ConfusedCurvesHaveAMap) {
  const double length = 3;
  const Cubic forth{QelMathVector(1, 2, 3), QelMathVector(), QelMathVector(1, 0, 0.5),
                    QelMathVector(0, 1, 0)};
  // These are the factors of the same cubic with t replaced by length - t. The terms of forth[1]
  // are left out because it is zero, so a start with some speed would need them added.
  Cubic back{forth[0] + length * length * forth[2] + length * length * length * forth[3],
             -2 * length * forth[2] - 3 * length * length * forth[3], forth[2] + 3 * length * forth[3],
             -forth[3]};
  QelCurve* const curve = TestCubics::Create(*factory, {0, length}, {forth});
  QelCurve* const reversed = TestCubics::Create(*factory, {0, length}, {back});
  Cubic shifted = forth;
  shifted[0] += QelMathVector(5, 0, 0);
  QelCurve* const moved = TestCubics::Create(*factory, {0, length}, {shifted});

  const QelMathTransformation identity, shift(QelMathVector(5, 0, 0));
  const auto expectMap = [&](const QelMathTransformation& motion, const QelCurve* other, double a, double b) {
    // The map starts with values that no case expects, so one that is left unfilled is noticed.
    QelMathTransformation1D map(7, 7);
    ASSERT_TRUE(curve->IsConfused(motion, other, &map));
    double factor, offset;
    map.GetCoef(factor, offset);
    EXPECT_NEAR(factor, a, 1e-15);
    EXPECT_NEAR(offset, b, 1e-15);
  };
  expectMap(shift, moved, 1, 0);
  // Backwards, t becomes 3 - t: the start at 0 maps to 3, and the other way round.
  expectMap(identity, reversed, -1, length);
  expectMap(identity, curve, 1, 0);
  EXPECT_FALSE(curve->IsConfused(shift, curve));
  EXPECT_FALSE(curve->IsConfused(identity, moved));
  EXPECT_FALSE(curve->IsInvariant(shift));
}

TEST_F(QelCurveKvoTest, ThreadsShareACurve) {
  QelCurve* const curve = Create({0, 1, 2, 3, 4});
  // The expected box comes from a second curve. Asking the shared one here would have its box
  // ready before the threads start, and they could no longer meet while it is being made.
  const QelMathBox expected = Create({0, 1, 2, 3, 4})->GetBoundingBox();
  const auto ask = [&] {
    for (int i = 0; i < 100; ++i) {
      const QelMathBox box = curve->GetBoundingBox();
      EXPECT_EQ(box.GetHigh().DistanceTo(expected.GetHigh()), 0);
      QelMathBox part;
      curve->GetBox(QelCrvLimits(0.5, 1.5 + 0.01 * i, curve->GetParamReference()), part);
      EXPECT_TRUE(box.IsIntersecting(part));
      QelEquationLock lock(curve);
      const QelMathFunctionX *x, *y, *z;
      curve->GetEquation(1 + i % 4, x, y, z);
      EXPECT_EQ(x->Eval(0), 1 + i % 4);
      curve->GetGlobalEquation(x, y, z);
      // At the knot 3 the value is the start of arc 4, which is 4; the end of arc 3 would give
      // 4.03.
      EXPECT_EQ(x->Eval(3), 4);
    }
  };
  std::vector<std::thread> threads;
  for (int i = 0; i < 4; ++i) threads.emplace_back(ask);
  for (std::thread& thread : threads) thread.join();
}

class QelClosedCurveTest : public QelCurveKvoTest {
 protected:
  // The box must contain the given corners and may exceed them by 1e-5 at most, so one that is too
  // small fails as well as one that is too wide.
  static void ExpectBox(const QelMathBox& box, const QelMathPoint& low, const QelMathPoint& high) {
    for (int k = 0; k < 3; ++k) {
      EXPECT_LE(box.GetLow()[k], low[k]);
      EXPECT_GE(box.GetLow()[k], low[k] - 1e-5);
      EXPECT_GE(box.GetHigh()[k], high[k]);
      EXPECT_LE(box.GetHigh()[k], high[k] + 1e-5);
    }
  }
};

TEST_F(QelClosedCurveTest, BoxesAreTight) {
  const QelMathPlane plane(QelMathPoint(1000, 2000, 3000), QelMathVector(1, 0, 0), QelMathVector(0, 1, 0));
  const QelCircle* const circle = factory->CreateCircle(5, plane, 0, Qel2PI);
  const auto boxBetween = [&](double from, double to) {
    QelMathBox box;
    // The circle's parameter is radius times angle, hence the factor 5.
    circle->GetBox(QelCrvLimits(5 * from, 5 * to, circle->GetParamReference()), box);
    return box;
  };
  // From 30 to 120 degrees, x runs from 5 cos 120 = -2.5 to 5 cos 30 = 4.330127 about the centre.
  // The highest y is reached inside the arc, at 90 degrees, so a box around the two ends would be
  // too low.
  ExpectBox(boxBetween(QelPI / 6, 2 * QelPI / 3), {997.5, 2002.5, 3000}, {1004.330127, 2005, 3000});
  // Over the seam.
  ExpectBox(boxBetween(1.5 * QelPI, 2.5 * QelPI), {1000, 1995, 3000}, {1005, 2005, 3000});

  const QelMathPlane tilted(QelMathPoint(10, -20, 30), QelMathVector(1, 2, -0.5), QelMathVector(0.3, 0.1, 1));
  const auto expectOriented = [&](double turns, double first, double second) {
    QelMathOBB box;
    EXPECT_EQ(factory->CreateCircle(10, tilted, 0.4, 0.4 + turns * Qel2PI)->GetAdvancedBoundingBox(box), 0);
    EXPECT_NEAR(box.GetBox().GetHalfLength(0), first, 1e-6);
    EXPECT_NEAR(box.GetBox().GetHalfLength(1), second, 1e-6);
    EXPECT_NEAR(box.GetBox().GetHalfLength(2), 0.001, 1e-6);
  };
  // A quarter of the circle has half a chord of 10 sin 45 = 7.071068 and half a height of 5 (1 -
  // cos 45) = 1.464466. Each half length is 0.001 larger, and that margin is all that is left
  // across the plane.
  expectOriented(0.25, 7.072068, 1.465466);
  expectOriented(1, 10.001, 10.001);
}

TEST_F(QelClosedCurveTest, HasOneArcOnly) {
  const QelCircle* const circle = factory->CreateCircle(1, QelMathPlane(), 0, Qel2PI);
  EXPECT_TRUE(circle->GetInternalLimits(1) == circle->GetLimits());
  // Arcs are counted from 1, so both 0 and 2 are refused.
  EXPECT_EQ(ErrorCodeOf([&] { circle->GetInternalLimits(2); }), 0x20006u);
  EXPECT_EQ(ErrorCodeOf([&] { circle->GetInternalBoundingBox(2); }), 0x20006u);
  EXPECT_EQ(ErrorCodeOf([&] { circle->GetInternalMaxBoundingBox(0); }), 0x20006u);
}

TEST_F(QelClosedCurveTest, ParamsAreFoldedOnlyWhenAskedFor) {
  const QelCircle* const circle = factory->CreateCircle(1, QelMathPlane(), 0, Qel2PI);
  QelCrvParam param;
  // Given just a value, this form brings it back into the first turn. With an arc number, or where
  // the parameter is returned, the value stays as it is, so that ranges across the seam can be
  // written.
  circle->CreateParam(Qel2PI + 0.5, param);
  EXPECT_NEAR(param.GetParam(), 0.5, 1e-15);
  circle->CreateParam(Qel2PI, 1, param);
  EXPECT_EQ(param.GetParam(), Qel2PI);
  EXPECT_EQ(circle->CreateParam(Qel2PI + 0.5).GetParam(), Qel2PI + 0.5);
}

TEST_F(QelClosedCurveTest, FindsPointsWithinLimitsOnAnyTurn) {
  const QelCircle* const circle = factory->CreateCircle(1, QelMathPlane(), 0, Qel2PI);
  for (const int turns : {0, 1, 3, -4}) {
    const QelCrvLimits limits(turns * Qel2PI - 1, turns * Qel2PI + 1, circle->GetParamReference());
    QelCrvParam param;
    EXPECT_EQ(circle->GetParam({std::cos(0.3), std::sin(0.3), 0}, param, limits), QelSolutionOne);
    // The point is the same each time; the limits decide which turn its parameter is on, also for
    // turns below zero.
    EXPECT_NEAR(param.GetParam(), turns * Qel2PI + 0.3, 1e-12);
  }
}

// Turned about its axis, a circle covers itself. The map holds across the seam too.
TEST_F(QelClosedCurveTest, TurnedCirclesAreConfused) {
  const QelMathTransformation turn(100 * QelPI / 180,
                                   QelMathLine(QelMathPoint(3, 4, 0), QelMathVector(0, 0, 1)));
  const QelMathPlane plane(QelMathPoint(3, 4, 5), QelMathVector(1, 0, 0), QelMathVector(0, 1, 0));
  const QelCircle* const circle = factory->CreateCircle(2, plane, 0, Qel2PI);
  QelMathTransformation1D map;
  ASSERT_TRUE(circle->IsConfused(turn, circle, &map));
  // With radius 2, a whole turn is 4 pi long in parameter. The later values of t are thus mapped
  // beyond the seam, where the points must still agree.
  for (double t = 0; t < 4 * QelPI; t += 0.1) {
    const QelMathPoint expected = turn * circle->EvalPoint(circle->CreateParam(t));
    EXPECT_LE(expected.DistanceTo(circle->EvalPoint(circle->CreateParam(map.Apply(t)))), 1e-13) << t;
  }
}

// Seen from a small model, the scaled objects that these stand on are far larger than it is.
TEST(QelCurvesOfAnotherModel, KeepTheirEndsWhenScaled) {
  const QelFactoryOwner small(QelCreateKvoContainer(QelScaleSmall, 1.0));
  const QelFactoryOwner normal(QelCreateKvoContainer(QelScaleNormal, 1.0));
  QelPlane* const plane = small->CreatePlane(QelMathPlane());
  QelLine* const line = small->CreateLine(QelMathPoint(-3000, 0, 0), QelMathPoint(3000, 0, 0));
  QelCurve* const onPlane =
      small->CreatePLine(QelSurParam(-3000, 0, nullptr), QelSurParam(3000, 0, nullptr), plane);
  // The limits are handed on by address below, so they need variables of their own.
  QelCrvLimits whole = line->GetLimits(), wholeOnPlane = onPlane->GetLimits();
  QelCurve* const curves[] = {onPlane,
                              small->CreateSimCurve({line, onPlane}, {&whole, &wholeOnPlane}, {1, 1}, 0),
                              QelGeoFactoryProtected::GetFactoryProtectedInterface(small.get())
                                  ->CreateProcCurve(new QelProcLinearTransfoDef(line))};
  QelSurface* const wall = small->CreateTabulatedCylinder(line, QelMathDirection(0, 0, 1), 0, 10);

  // The factor 100 takes the ends from 3000 to 3e5. The boxes of the images would show an end that
  // was cut short on the way into the other model.
  QelTransfoManager manager(QelMathTransformation(QelMathO, 100), normal.get(), QelMovedCopies);
  for (const QelCurve* curve : curves) manager.Add(curve, nullptr);
  manager.Add(wall, nullptr);
  manager.Run();
  const auto expectEnds = [](const QelMathBox& box) {
    EXPECT_NEAR(box.GetLow().GetX(), -3e5, 1);
    EXPECT_NEAR(box.GetHigh().GetX(), 3e5, 1);
  };
  for (const QelCurve* curve : curves) {
    SCOPED_TRACE(curve->IsA());
    expectEnds(static_cast<QelCurve*>(manager.ReadImage(curve))->GetBoundingBox());
  }
  expectEnds(static_cast<QelSurface*>(manager.ReadImage(wall))->GetBoundingBox());
}

}  // namespace
