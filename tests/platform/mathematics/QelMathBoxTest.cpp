/*
 * Tests axis-parallel boxes, oriented boxes and cones of directions with cases small enough to
 * work out by hand. Inflating an empty or undefined box must leave it so. Many steps build on the
 * state that the former ones left, so their order matters.
 */
#include "platform/mathematics/QelMathBox.h"

#include <gtest/gtest.h>

#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"

namespace {

TEST(QelMathBox, GrowsMeetsAndEmpties) {
  QelMathBox box;
  box.Inflate(1.0);
  EXPECT_TRUE(box.IsEmpty());
  QelMathBox2D flat;
  flat.Inflate(1.0);
  EXPECT_TRUE(flat.IsEmpty());
  box.AddInside(QelMathPoint(2.0, 0.0, 0.0));  // not the origin, where an unset box would start
  EXPECT_EQ(box.GetLow().GetX(), 2.0);
  box.AddInside(QelMathBox(QelMathPoint(4.0, 2.0, 0.0), QelMathPoint(3.0, 0.0, 0.0)));
  // The box is now [2, 4] x [0, 2] x {0}, as the corners' 4 and 3 are put in order. Doubled about
  // its centre (3, 1, 0) it becomes [1, 5] x [-1, 3] x {0}.
  box.LocalScale(2.0);
  const auto [xl, xh, yl, yh, zl, zh] = box.GetExtremities();
  EXPECT_EQ((std::vector{xl, xh, yl, yh, zl, zh}), (std::vector{1.0, 5.0, -1.0, 3.0, 0.0, 0.0}));

  QelMathBox common;
  EXPECT_TRUE(
      common.SetToIntersection(box, QelMathBox(QelMathPoint(5.0, 0.0, 0.0), QelMathPoint(9.0, 9.0, 9.0))));
  EXPECT_EQ(common.GetHigh().DistanceTo(QelMathPoint(5.0, 3.0, 0.0)), 0.0);
  // The target is also an operand here. It lies at x = 5 and so doesn't meet the origin.
  EXPECT_FALSE(common.SetToIntersection(common, QelMathBox(QelMathO, QelMathO)));
  EXPECT_TRUE(common.IsEmpty());
  // Unlike the corners given to the constructor, extremities aren't sorted: 3 above 2 in y makes
  // the box empty.
  box.SetExtremities(0.0, 1.0, 3.0, 2.0, 0.0, 1.0);
  EXPECT_TRUE(box.IsEmpty());
}

TEST(QelMathBox, MeetsSegments) {
  const QelMathBox box(QelMathO, QelMathPoint(1.0, 1.0, 0.0));  // flat
  const struct {
    QelMathPoint from, to;
    bool meets;
  } cases[] = {
      {{0.5, 0.5, -1.0}, {0.5, 0.5, 1.0}, true}, {{0.5, 0.5, 1.0}, {0.5, 0.5, 3.0}, false},
      {{-1.0, 0.5, 0.0}, {2.0, 0.5, 0.0}, true}, {{-1.0, 1.5, 0.0}, {1.5, 4.0, 0.0}, false},
      {{0.2, 0.2, 0.0}, {0.2, 0.2, 0.0}, true},  {{0.2, 0.2, 0.1}, {0.2, 0.2, 0.1}, false},
      {{0.0, 2.0, 0.0}, {2.0, 0.0, 0.0}, true},  // touches a corner
  };
  for (const auto& [from, to, meets] : cases)
    EXPECT_EQ(box.IsIntersecting(QelMathLine(from, to)), meets) << from.GetX() << " " << to.GetX();
}

TEST(QelMathOBB, ForcedDirectionEndsWithNewBox) {
  const double half[3] = {1.0, 2.0, 3.0};
  const QelMathOBBBase turned({0.0, 1.0, 0.0}, {-1.0, 0.0, 0.0}, {0.0, 0.0, 1.0}, half, {1.0, 1.0, 1.0});
  EXPECT_EQ(turned.Volume(), 48.0);
  // Seen from the centre (1, 1, 1) the point is (-1, 2, 0), which gives 2 along the first axis and
  // 1 along the second, (-1, 0, 0).
  const QelMathVector uvw = turned.XYZtoUVW({0.0, 3.0, 1.0});
  EXPECT_EQ((uvw - QelMathVector(2.0, 1.0, 0.0)).Norm(), 0.0);

  QelMathOBBBase shrunk = turned;
  shrunk.Inflate(-100);
  EXPECT_FALSE(shrunk.IsDefined());
  QelMathOBB box;
  box.Inflate(5.0);
  EXPECT_FALSE(box.IsDefined());
  EXPECT_EQ(box.Volume(), 0.0);
  box.ForceDirection(1);
  box.Set(turned);
  EXPECT_FALSE(box.IsDirectionForced());

  QelMathOBBCloud cloud;
  cloud.SetChildrenNoAlloc(new QelMathOBB[2], 2);
  cloud.SetChildrenNoAlloc(new QelMathOBB[3]{box, box, box}, 3);  // the former array is freed
  EXPECT_EQ(cloud.GetChild(2).Volume(), 48.0);
}

TEST(QelMathDirBox, UnionIsSmallestCone) {
  const QelMathVector x(1.0, 0.0, 0.0), y(0.0, 1.0, 0.0);
  QelMathDirBox box;
  box.AddInside(2.0 * x);
  box.AddInside(y);
  EXPECT_NEAR((box.GetAxis() - QelMathVector(1.0, 1.0, 0.0) / QelSQRT2).Norm(), 0.0, 1e-15);
  EXPECT_DOUBLE_EQ(box.GetHalfAngle(), QelPI / 4);

  QelMathDirBox wide(x, 1.0), narrow(y, 0.2);
  wide.SetToUnion(narrow);
  // The union spans 1 beyond x, pi / 2 between the axes and 0.2 beyond y; half of that is the new
  // angle.
  EXPECT_DOUBLE_EQ(wide.GetHalfAngle(), (QelPIBY2 + 1.2) / 2);
  const double half = wide.GetHalfAngle();
  EXPECT_NEAR(wide.GetAxis().GetAngleTo(x) + 1.0, half, 1e-15);
  EXPECT_NEAR(wide.GetAxis().GetAngleTo(y) + 0.2, half, 1e-15);
  narrow.SetToUnion(wide);  // held by the other
  EXPECT_EQ(narrow.GetHalfAngle(), half);

  QelMathDirBox opposite(x, 0.0);
  opposite.AddInside(-x);
  EXPECT_DOUBLE_EQ(opposite.GetHalfAngle(), QelPIBY2);
  EXPECT_NEAR(opposite.GetAxis() * x, 0.0, 1e-15);
  // An angle of 4 exceeds pi, where a cone already holds every direction, so the result is limited
  // to pi.
  opposite.SetToUnion(QelMathDirBox(opposite.GetAxis(), 4.0));
  EXPECT_EQ(opposite.GetHalfAngle(), QelPI);
}

TEST(QelMathDirBox, HoldsDirectionsThatAreOppositeUpToRounding) {
  for (const QelMathVector& d : {QelMathVector(1.0, 2.0, 3.0), QelMathVector(0.3, -0.5, 0.7),
                                 QelMathVector(-2.0, 0.1, 1.0), QelMathVector(5.0, 7.0, -1.0)}) {
    QelMathDirBox box(d, 0.0);
    // Brought to unit length, d and -3d may not cancel exactly. An axis taken from their sum would
    // then be mere rounding noise, and the cone could miss one of them.
    box.AddInside(-3.0 * d);
    EXPECT_LE(box.GetAxis().GetAngleTo(d), box.GetHalfAngle() + 1e-15);
    EXPECT_LE(box.GetAxis().GetAngleTo(-d), box.GetHalfAngle() + 1e-15);
  }
}

}  // namespace
