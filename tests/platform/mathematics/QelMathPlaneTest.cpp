/*
 * Tests planes, lines and circles, mostly on figures whose answers can be worked out by hand.
 * Refused input is reported by a return value, and the tests check that earlier results or the
 * object itself stay as they were. Parameters count multiples of a line's direction as it was
 * given, not lengths.
 */
#include "platform/mathematics/QelMathPlane.h"

#include <gtest/gtest.h>

#include <random>

#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathLine.h"

TEST(QelMathPlaneTest, DirectionsBecomeOrthonormalAndThenStayBitForBit) {
  std::mt19937 random(1);
  std::uniform_real_distribution<double> coordinate(-1, 1);
  for (int i = 0; i < 10000; ++i) {
    const QelMathVector a(coordinate(random), coordinate(random), coordinate(random));
    QelMathVector b(coordinate(random), coordinate(random), coordinate(random));
    // The sine of the angle between a and b drops to about 1e-4. Subtracting the part along a just
    // once would leave an error near 1e-12 in u * v, far above the bound below.
    if (i % 3 == 0) b = 1000 * a + 0.1 * b;  // nearly parallel
    QelMathVector u, v, u2, v2;
    QelMathPlane(QelMathO, a, b).GetDirections(u, v);
    ASSERT_NEAR(u * v, 0, 1e-15);
    // v lies on the side of b, which fixes the sense of the normal.
    ASSERT_GT(v * b, 0);
    QelMathPlane(QelMathO, u, v).GetDirections(u2, v2);
    for (int k = 0; k < 3; ++k) {
      ASSERT_EQ(u2[k], u[k]);
      ASSERT_EQ(v2[k], v[k]);
    }
  }
}

TEST(QelMathPlaneTest, VectorsWithoutAPlaneAreRefused) {
  const QelMathVector x(1, 0, 0);
  for (const QelMathVector& other : {QelMathVector(0, 0, 0), QelMathVector(-3, 1e-8, 0)}) {
    QelMathVector u, v;
    QelMathPlane(QelMathO, x, other).GetDirections(u, v);
    EXPECT_EQ(u.Norm() + v.Norm(), 0);
    QelMathPlane plane(QelMathO, x, QelMathVector(5, 0, 2));
    EXPECT_EQ(plane.SetDirections(other, x), 1);
    // The normal is still that of x and (5, 0, 2), whose cross product (0, -2, 0) has the unit
    // vector (0, -1, 0).
    EXPECT_EQ(plane.GetNormal()[1], -1);
  }
}

TEST(QelMathPlaneTest, LinesMeetRunBesideOrLieInThePlane) {
  const QelMathPlane plane(QelMathPoint(0, 0, 2), QelMathPoint(1, 0, 2), QelMathPoint(0, 1, 2));
  EXPECT_EQ(plane.DistanceTo(QelMathPoint(7, 8, -1)), 3);
  const struct {
    QelMathPoint origin;
    QelMathVector direction;
    int count;
  } cases[] = {{{5, 5, 0}, {1, 0, 0.5}, 1}, {{5, 5, 0}, {1, 0, 1e-11}, 0}, {{5, 5, 2}, {1, 0, 1e-11}, 2}};
  for (const auto& [origin, direction, count] : cases) {
    double t = -1;
    ASSERT_EQ(plane.Intersect(QelMathLine(origin, direction), t, 1e-10), count);
    EXPECT_EQ(t, count == 1 ? 4 : -1);
  }
}

TEST(QelMathLineTest, DistanceGivesTheOtherLinesParameterFirst) {
  const QelMathLine line(QelMathPoint(0, 0, 0), QelMathVector(2, 0, 0));
  const struct {
    QelMathLine other;
    double d, tOther, tThis;
    int count;
  } cases[] = {{{QelMathPoint(6, -4, 5), QelMathVector(0, 1, 0)}, 5, 4, 3, 1},
               {{QelMathPoint(6, 3, 4), QelMathVector(-1, 0, 0)}, 5, 6, 3, 0}};
  for (const auto& c : cases) {
    double d, tOther, tThis;
    int count;
    line.DistanceTo(c.other, d, tOther, tThis, count);
    EXPECT_DOUBLE_EQ(d, c.d);
    EXPECT_DOUBLE_EQ(tOther, c.tOther);
    EXPECT_DOUBLE_EQ(tThis, c.tThis);
    EXPECT_EQ(count, c.count);
  }
  EXPECT_DOUBLE_EQ(line.DistanceTo(QelMathPoint(1, 3, 4)), 5);
  EXPECT_TRUE(line.IsATypeOf(0x3500003) && line.IsATypeOf(0x3000002) && !line.IsATypeOf(0x3310004));
}

TEST(QelMathCircleTest, ProjectionInvertsTheEvaluationButForTheAxis) {
  // The directions come with any length: only their senses count.
  const QelMathCircle circle(QelMathPoint(1, 1, 1), QelMathVector(0, 2, 0), QelMathVector(0, 0, 2), 5, -0.5,
                             0.25);
  const QelMathPoint p = circle.EvalPoint(3);
  EXPECT_DOUBLE_EQ(p.DistanceTo(circle.GetCenter()), 5);
  double t = 0;
  // The shift by 8 runs along the circle's axis, so it does not change the projection.
  ASSERT_TRUE(circle.Project(p + QelMathVector(8, 0, 0), t));
  EXPECT_DOUBLE_EQ(t, 3);
  // Only 1e-9 off the axis, no direction towards the circle can be relied on, so the call fails
  // and t keeps its 3.
  EXPECT_FALSE(circle.Project(QelMathPoint(1000, 1 + 1e-9, 1), t));
  EXPECT_DOUBLE_EQ(t, 3);
}
