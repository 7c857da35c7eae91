/*
 * Checks surface parameters and parameter rectangles against values worked out by hand, mostly
 * over one shared grid of three by three patches. The tests cover the change between global values
 * and patch numbers, the order of the bounds, growing and cutting a rectangle, and transforming
 * it.
 */
#include "platform/objects/QelSurLimits.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelSurParamRefMonoPatch.h"
#include "platform/objects/QelTestSupport.h"

namespace {

// Knots 0, 1, 2, 4 in both directions.
const SurfaceReferenceOnKnots patches([] {
  const double knots[] = {0, 1, 2, 4};
  return QelKnotVector(false, 4, knots, 2, 0, QelGetDefaultTolerance());
}());

void ExpectRectangle(const QelSurLimits& limits, double u0, double v0, double u1, double v1) {
  EXPECT_FALSE(limits.IsEmpty());
  EXPECT_NEAR(limits.GetRangeU().GetLow(), u0, 1e-15);
  EXPECT_NEAR(limits.GetRangeV().GetLow(), v0, 1e-15);
  EXPECT_NEAR(limits.GetRangeU().GetHigh(), u1, 1e-15);
  EXPECT_NEAR(limits.GetRangeV().GetHigh(), v1, 1e-15);
}

// A local parameter is the distance from the start of its patch, and patches count from 1. Adding
// (1, 1.5) to (0.5, 1.5) gives (1.5, 3), which is 0.5 into patch 2 and 1 into patch 3, as that one
// starts at 2.
TEST(QelSurParam, ArithmeticCrossesPatches) {
  QelSurParam p(0.5, 1.5, &patches);
  EXPECT_EQ(p, QelSurParam(0.5, 1, 0.5, 2, &patches));
  p += QelMathVector2D(1, 1.5);
  EXPECT_EQ(p, QelSurParam(0.5, 2, 1, 3, &patches));
  const QelMathVector2D difference = p - QelSurParam(1.0, 1.0, nullptr);
  EXPECT_EQ(difference.GetX(), 0.5);
  EXPECT_EQ(difference.GetY(), 2);
  QelMathTransformation2D exchange;
  exchange.SetCoef(0, 1, 1, 0, 0, 0);
  EXPECT_EQ(exchange * p, QelSurParam(1, 3, 0.5, 2, &patches));
}

TEST(QelSurParam, RelativePositionKeepsTheEndsExactly) {
  const QelSurLimits limits(0, 1, 2, 4, &patches);
  QelSurParam p;
  // In doubles 49 * (1.0 / 49) falls just short of 1, yet u must land on the end of patch 2.
  // Halfway from 1 to 4 is 2.5, or 0.5 into patch 3.
  p.SetParam(49 * (1.0 / 49), 0.5, limits);
  EXPECT_EQ(p, QelSurParam(1, 2, 0.5, 3, &patches));
  p.SetParam(0, 1, limits);
  EXPECT_EQ(p, QelSurParam(0, 1, 2, 3, &patches));
}

// The value 1 ends patch 1 and starts patch 2; as the low end of the range 1 to 2 it must be given
// to patch 2.
TEST(QelSurLimits, ARangeOfOnePatchNamesOnePatch) {
  double u0, v0, u1, v1;
  int pu0, pv0, pu1, pv1;
  QelSurLimits(1, 0, 2, 1, &patches).GetLocalExtremities(u0, v0, u1, v1, pu0, pv0, pu1, pv1);
  EXPECT_EQ(pu0, 2);
  EXPECT_EQ(pu1, 2);
  EXPECT_EQ(u1, 1);
  EXPECT_EQ(pv0, 1);
  EXPECT_EQ(pv1, 1);
}

TEST(QelSurLimits, ModeOneOrdersEachDirection) {
  ExpectRectangle(QelSurLimits(2, 0, 1, 5, nullptr, 1), 1, 0, 2, 5);
  ExpectRectangle(QelSurLimits(2, 0, 1, 5, nullptr, 0), 2, 0, 1, 5);
  EXPECT_TRUE(QelSurLimits(0, 0, 1, std::nan(""), nullptr, 1).IsEmpty());
}

TEST(QelSurLimits, UnionAndIntersection) {
  QelSurLimits box(0, 0, 9, 9, &patches);
  box.SetState(1);  // starts anew
  box.AddInside(QelSurLimits(1, 1, 2, 2, nullptr));
  box.AddInside(QelSurParam(0.5, 3.0, nullptr));
  ExpectRectangle(box, 0.5, 1, 2, 3);
  EXPECT_EQ(box.GetParamReference(), &patches);
  EXPECT_TRUE(box.IsContaining(QelSurLimits(0.5, 1, 1, 3, nullptr)));
  // 3.1 lies 0.1 above the high end, twice the tolerance.
  EXPECT_FALSE(box.IsContaining(QelSurParam(1.0, 3.1, nullptr), 0.05));
  EXPECT_FALSE(box.IsContaining(QelSurLimits()));

  // In u, 0.5 to 2 and 2 to 4 share only the value 2; such a rectangle without width still does
  // not count as empty.
  box.SetToIntersection(QelSurLimits(2, 0, 4, 2, nullptr));
  ExpectRectangle(box, 2, 1, 2, 2);
  box.SetToIntersection(QelSurLimits(0, 5, 4, 6, nullptr));
  EXPECT_TRUE(box.IsEmpty());
}

TEST(QelSurLimits, TransformationGivesTheRectangleAroundTheCorners) {
  const double r = std::sqrt(0.5);
  QelMathTransformation2D turn;  // by 45 degrees
  turn.SetCoef(r, r, -r, r, 1, 0);
  QelSurLimits limits(0, 0, 1, 1, &patches);
  limits.ApplyTransformation2D(turn, limits);
  // The corners go to (1, 0), (1 + r, r), (1, 2r) and (1 - r, r). Source and result are the same
  // object here.
  ExpectRectangle(limits, 1 - r, 0, 1 + r, 2 * r);
  QelSurLimits empty;
  // The argument receives the result, so the empty source empties limits.
  empty.ApplyTransformation2D(turn, limits);
  EXPECT_TRUE(limits.IsEmpty());
}

}  // namespace
