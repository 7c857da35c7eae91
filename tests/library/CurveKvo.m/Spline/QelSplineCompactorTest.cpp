/*
 * Packs the points and tangents of a spline with QelSplineCompactor and checks that they come back
 * exactly and that the packed size stays as listed. The bytes of one stream feed a second one, and
 * StaticUnstream fills fresh arrays from it, given the same knots, dimension and known second
 * derivatives as the writing.
 */
#include "platform/interfaces/QelSplineCompactor.h"

#include <gtest/gtest.h>

#include <vector>

#include "platform/mathematics/QelMathStreamImpl.h"
#include "platform/objects/QelKnotVector.h"

namespace {

TEST(QelSplineCompactor, GivesBackTheValues) {
  constexpr int kCount = 5;
  QelKnotVector knots(3);
  knots.SetUniformKnotVector(3, false, kCount - 1, 0, 1, 0);
  std::vector<double> points, tangents, seconds;  // (t, t^2, 0.1 - t^3)
  for (int c = 0; c < 3; ++c) {
    for (int t = 0; t < kCount; ++t) {
      points.push_back(c == 0 ? t : c == 1 ? t * t : 0.1 - t * t * t);
      tangents.push_back(c == 0 ? 1 : c == 1 ? 2 * t : -3 * t * t);
      seconds.push_back(c == 0 ? 0 : c == 1 ? 2 : -6 * t);
    }
  }
  const struct {
    short dimension;
    bool withSeconds;
    std::size_t size;  // plain values take 16 for each dimension and knot
  } cases[] = {{2, true, 77}, {2, false, 106}, {1, true, 24}, {3, true, 158}};
  for (const auto& c : cases) {
    double* const known = c.withSeconds ? seconds.data() : nullptr;
    QelMathStreamImpl out;
    QelSplineCompactor::StaticStream(&out, 999, &knots, c.dimension, points.data(), tangents.data(), known);
    EXPECT_EQ(out.GetBytes().size(), c.size);

    // The arrays hold one component after the other, so their first dimension * kCount values are
    // a full input of lower dimension: for 2 these are the 10 values of t and t^2 out of 15.
    const std::ptrdiff_t size = c.dimension * kCount;
    std::vector<double> readPoints(size), readTangents(size);
    QelMathStreamImpl in(out.GetBytes());
    QelSplineCompactor::StaticUnstream(&in, 999, &knots, c.dimension, readPoints.data(), readTangents.data(),
                                       known);
    EXPECT_EQ(readPoints, std::vector<double>(points.begin(), points.begin() + size));
    EXPECT_EQ(readTangents, std::vector<double>(tangents.begin(), tangents.begin() + size));
  }
}

TEST(QelSplineCompactor, NeedsKnotsAndArrays) {
  QelKnotVector knots(3);
  double values[2] = {1, 2};
  QelMathStreamImpl out;
  // Each call lacks one thing: the knots, a dimension, the tangents. They share a stream, so a
  // byte from any of them fails the check.
  QelSplineCompactor::StaticStream(&out, 999, nullptr, 1, values, values, nullptr);
  QelSplineCompactor::StaticStream(&out, 999, &knots, 0, values, values, nullptr);
  QelSplineCompactor::StaticStream(&out, 999, &knots, 1, values, nullptr, nullptr);
  EXPECT_TRUE(out.GetBytes().empty());
}

}  // namespace
