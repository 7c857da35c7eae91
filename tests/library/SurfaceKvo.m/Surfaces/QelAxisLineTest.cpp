/*
 * Checks when two points with directions describe the same axis line: a shift along it, the sense
 * and the length of the direction make no difference, and neither does the order of the two.
 */
#include "library/SurfaceKvo.m/Surfaces/QelAxisLine.h"

#include <gtest/gtest.h>

namespace {

TEST(QelAxisLineTest, APointCanSlideAlongTheAxisButNotAcross) {
  const QelMathPoint p(1e5, 2e5, -5e4);
  // Unit vectors at right angles, as -2 - 2 + 4 = 0.
  const QelMathVector axis = QelMathVector(-1, -2, 2) / 3, across = QelMathVector(2, 1, 2) / 3;
  const struct {
    QelMathPoint q;
    QelMathVector b;
    bool isSame;
  } rows[] = {
      {p, axis, true},
      {p + 1e-4 * axis, -2 * axis, true},
      {p + 1e6 * axis, axis, true},
      {p + 1e-3 * across, axis, false},
      {p, axis + 1e-6 * across, false},
  };
  for (const auto& row : rows) {
    EXPECT_EQ(QelIsSameAxisLine(p, axis, row.q, row.b, QelGetDefaultTolerance()), row.isSame);
    EXPECT_EQ(QelIsSameAxisLine(row.q, row.b, p, axis, QelGetDefaultTolerance()), row.isSame);
  }
}

}  // namespace
