/*
 * Tests point sets of any dimension: growth and iteration, recognition of lines and circles,
 * copies, and tangents of interpolating cubic splines. Make builds the 3D sets that the
 * recognition tests share, and kXYZ names the coordinates to be looked at. Recognition and tangent
 * calls write their results only on success, which the tests check with values set beforehand. The
 * spline tests work on the tangents alone and derive the second derivatives from them with
 * Seconds.
 */
#include "platform/mathematics/QelMathSetOfPointsND.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>

#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSplineTangents.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

const QelTolerance& kTolerance = QelGetDefaultTolerance();
constexpr int kXYZ[] = {0, 1, 2};

// The class is a parameter so that a set with end tangents can be filled the same way and still be
// given its tangents afterwards. Each temporary array lives only until AddPoint returns.
template <class Set = QelMathSetOfPointsND>
Set Make(std::initializer_list<QelMathPoint> points) {
  Set set(3);
  for (const QelMathPoint& p : points) set.AddPoint(std::vector{p[0], p[1], p[2]}.data());
  return set;
}

TEST(QelMathSetOfPointsND, WalksAndAdds) {
  QelMathSetOfPointsND set(2, 1);
  for (int i = 0; i < 40; ++i) {
    const double point[] = {1.0 * i, 0.5};
    EXPECT_EQ(set.AddNewPoint(point, 1e-9), 1);
  }
  // Lies 1e-10 from point 3, within the tolerance 1e-9, so nothing is added and the result is 0.
  EXPECT_EQ(set.AddNewPoint(std::vector{3.0, 0.5 + 1e-10}.data(), 1e-9), 0);
  while (set.GetNumberOfPoints() < set.GetMaxNumberOfPoints()) set.AddPoint(set.GetPoint(7));
  // The set is full here, so the coordinates must be taken over before the old array is released.
  set.AddPoint(set.GetPoint(7));  // moves the array that the point stands in
  EXPECT_EQ(set.GetPoint(set.GetNumberOfPoints() - 1)[0], 7.0);

  double point[2], sum = 0.0;
  int count = 0;
  // BeginningPoint stands before the first point, so Next has to run once before GetPoint.
  for (set.BeginningPoint(); set.Next(); ++count) {
    set.GetPoint(point);
    // The points after the fortieth are copies of point 7 and are left out; 0 + 1 + ... + 39 =
    // 780.
    if (count < 40) sum += point[0];
  }
  EXPECT_EQ(count, set.GetNumberOfPoints());
  EXPECT_EQ(sum, 780.0);
  EXPECT_EQ(set.GetPoint(count), nullptr);

  set.AddPoint(nullptr);
  set.ReplacePoint(0, nullptr);
  EXPECT_EQ(set.AddNewPoint(nullptr, 1e-9), 0);
  EXPECT_EQ(set.GetNumberOfPoints(), count);
  EXPECT_EQ(set.GetPoint(0)[1], 0.5);
}

TEST(QelMathSetOfPointsND, Lines) {
  EXPECT_TRUE(Make({{0, 0, 0}, {1, 1, 1}}).IsLinear(3, kXYZ, 0.0, kTolerance));
  EXPECT_TRUE(Make({{2, 0, 0}, {2, 0, 0}, {2, 0, 0}}).IsLinear(3, kXYZ, 0.0, kTolerance));
  // The path returns to its start, so the first and last points give no direction and the line
  // must be found from other points.
  EXPECT_TRUE(
      Make({{0, 0, 0}, {500, 500, 9e-8}, {1000, 1000, 0}, {0, 0, 0}}).IsLinear(3, kXYZ, 0.0, kTolerance));
  const QelMathSetOfPointsND bent{{0, 0, 0}, {500, 500, 2e-7}, {1000, 1000, 0}};
  EXPECT_FALSE(bent.IsLinear(3, kXYZ, 0.0, kTolerance));
  EXPECT_TRUE(bent.IsLinear(2, kXYZ, 0.0, kTolerance));  // seen from above
}

TEST(QelMathSetOfPointsND, Circles) {
  // Two points do not fix a circle, but the tangents at both ends do: here they describe a quarter
  // turn about the origin.
  auto ended = Make<QelMathSetOfPointsNDTwoTangents>({{2, 0, 0}, {0, 2, 0}});
  ended.SetFirstTangent(std::vector{0.0, 1.0, 0.0}.data());
  ended.SetLastTangent(std::vector{-1.0, 0.0, 0.0}.data());
  const QelMathSetOfPointsND half = Make({{2, 0, 0}, {0, 2, 0}, {-2, 0, 0}});
  const QelMathSetOfPointsND closed = Make({{2, 0, 0}, {0, 2, 0}, {-2, 0, 0}, {0, -2, 0}, {2, 0, 0}});
  for (const QelMathSetOfPointsND* set :
       std::initializer_list<const QelMathSetOfPointsND*>{&half, &ended, &closed}) {
    double radius = 0.0;
    QelMathPoint centre;
    QelMathVector a1, a2;
    ASSERT_TRUE(set->FindCircle(kXYZ, radius, centre, a1, a2, 0.0, 0.0, kTolerance));
    EXPECT_NEAR(radius, 2.0, 1e-15);
    EXPECT_NEAR(centre.DistanceTo(QelMathO), 0.0, 1e-15);
    // a1 points from the centre to the first point, and a2 is perpendicular to it in the sense of
    // travel.
    EXPECT_NEAR((a1 - QelMathVector(1, 0, 0)).Norm(), 0.0, 1e-15);
    EXPECT_NEAR((a2 - QelMathVector(0, 1, 0)).Norm(), 0.0, 1e-15);
    // The last number before the tolerance caps the radius, and 2 exceeds 1.9. The 0.0 above sets
    // no such cap.
    EXPECT_FALSE(set->FindCircle(kXYZ, radius, centre, a1, a2, 0.0, 1.9, kTolerance));
  }

  // Tilts the end tangent so that it no longer fits the circle through both points. This has to
  // follow the loop above, which needs the exact tangent.
  ended.SetLastTangent(std::vector{-1.0, 1e-5, 0.0}.data());
  const QelMathSetOfPointsND line = Make({{0, 0, 0}, {1, 0, 0}, {2, 0, 0}});
  const QelMathSetOfPointsND offCircle = Make({{2, 0, 0}, {0, 2, 0}, {-2, 0, 0}, {0, -2, 1e-6}});
  for (const QelMathSetOfPointsND* set :
       std::initializer_list<const QelMathSetOfPointsND*>{&line, &ended, &offCircle}) {
    double radius = 7.0;
    QelMathPoint centre;
    QelMathVector a1, a2;
    EXPECT_FALSE(set->FindCircle(kXYZ, radius, centre, a1, a2, 0.0, 0.0, kTolerance));
    EXPECT_EQ(radius, 7.0);
  }
}

TEST(QelMathSetOfPointsND, CopiesKeepTheirClass) {
  QelMathSetOfPointsNDWithVectors set(1);
  set.AddPoint(std::vector{1.0}.data(), std::vector{5.0}.data());
  set.AddPoint(std::vector{2.0}.data());
  // The copy is asked for through the base class, so keeping the vectors depends on the object's
  // real class.
  const std::unique_ptr<QelMathSetOfPointsND> copy(static_cast<const QelMathSetOfPointsND&>(set).Duplicate());
  const auto* const same = dynamic_cast<const QelMathSetOfPointsNDWithVectors*>(copy.get());
  ASSERT_TRUE(same);
  EXPECT_EQ(same->GetVector(0)[0], 5.0);
  // A point added without a vector gets a zero vector.
  EXPECT_EQ(same->GetVector(1)[0], 0.0);
}

TEST(QelMathSplineTangents, ReproducesCubic) {
  QelMathSetOfPointsNDTwoTangents set(2);
  const double t[] = {0.0, 1.0, 3.0};
  for (const double x : t) set.AddPoint(std::vector{x * x * x, x}.data());
  set.SetFirstTangent(std::vector{0.0, 1.0}.data());
  set.SetLastTangent(std::vector{27.0, 1.0}.data());
  double tangents[6];
  ASSERT_EQ(set.ComputeTangents(t, tangents), 0);
  // The curve is (t^3, t), with tangents (3 t^2, 1). The results are grouped by coordinate, first
  // 0, 3, 27 for all points and then 1, 1, 1, whereas the points go in one by one.
  const double expected[] = {0.0, 3.0, 27.0, 1.0, 1.0, 1.0};
  for (int i = 0; i < 6; ++i) EXPECT_NEAR(tangents[i], expected[i], 1e-14) << i;

  tangents[0] = 8.0;
  // Two equal parameters leave an interval of length 0, over which no slope exists.
  EXPECT_EQ(set.ComputeTangents(std::vector{0.0, 1.0, 1.0}.data(), tangents), 1);
  EXPECT_EQ(tangents[0], 8.0);
}

// The second derivative of the cubic with these ends, at its start and at its end.
std::pair<double, double> Seconds(double h, double v0, double v1, double m0, double m1) {
  const double slope = (v1 - v0) / h;
  return {(6 * slope - 4 * m0 - 2 * m1) / h, (-6 * slope + 2 * m0 + 4 * m1) / h};
}

TEST(QelMathSplineTangents, SecondDerivativeIsContinuous) {
  const double t[] = {0.0, 1.0, 1.5, 4.0, 6.0}, v[] = {1.0, 3.0, -2.0, 0.0, 1.0};
  for (const int n : {2, 3, 5})
    for (const bool periodic : {false, true}) {
      double values[5], m[5];
      std::copy_n(v, n, values);
      // A periodic curve must end at the value it started from.
      if (periodic) values[n - 1] = values[0];
      QelMathSplineTangents(n, t, values, nullptr, nullptr, periodic, m);
      const auto seconds = [&](int i) {
        return Seconds(t[i + 1] - t[i], values[i], values[i + 1], m[i], m[i + 1]);
      };
      for (int i = 1; i < n - 1; ++i) EXPECT_NEAR(seconds(i - 1).second, seconds(i).first, 1e-12);
      const double start = seconds(0).first, end = seconds(n - 2).second;
      // Without end tangents the curve ends with second derivative 0; a periodic one must join
      // itself smoothly instead.
      EXPECT_NEAR(start, periodic ? end : 0.0, 1e-12);
      if (periodic)
        EXPECT_EQ(m[0], m[n - 1]);
      else
        EXPECT_NEAR(end, 0.0, 1e-12);
    }
}

}  // namespace
