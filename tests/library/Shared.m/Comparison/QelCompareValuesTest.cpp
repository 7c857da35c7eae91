/*
 * Checks what the Compare helpers answer for numbers, arrays, geometry values, attributes, point
 * sets and tolerances. The answer is a plain int: the cases expect 1 for values that count as the
 * same, 2 for different ones, 3 or 4 where a range end lies inside or outside the other, and 6
 * where the input can't be compared. QelTestReports counts the reports that come along with bad
 * input.
 */
#include <gtest/gtest.h>

#include <limits>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelTestReports.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

constexpr double kNaN = std::numeric_limits<double>::quiet_NaN();
constexpr double kInfinity = std::numeric_limits<double>::infinity();

// Under a tolerance above zero a pair differs when its distance exceeds it, and a NaN distance
// doesn't: NaN against 1.0, or infinity minus infinity, gives 1. With tolerance 0 the values
// themselves are compared, so NaN differs even from itself, while infinity equals infinity and
// -0.0 equals 0.0.
TEST(CompareNumbers, Plain) {
  const struct {
    double first, second, tolerance;
    int outcome;
  } cases[] = {
      {1.0, 1.0 + 1e-12, 0.0, 2}, {1.0, 1.0 + 1e-12, 1e-9, 1},     {kNaN, 1.0, 1e-9, 1},
      {kNaN, kNaN, 0.0, 2},       {kInfinity, kInfinity, 1e-9, 1}, {-kInfinity, kInfinity, 1e-9, 2},
      {-0.0, 0.0, 0.0, 1},        {kInfinity, kInfinity, 0.0, 1},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Compare(c.first, c.second, c.tolerance), c.outcome) << c.first << " and " << c.second;
  }
}

// The tolerance is 0.1. A high end of 0.5 against 1.0 lies inside and gives 3, one of 1.5 lies
// outside and gives 4; for a low end the two swap. The first flag of Allowing admits 3, the second
// 4, and a result that isn't admitted turns into 2.
TEST(CompareNumbers, EndsOfRanges) {
  const struct {
    double first, second;
    QelRangeEnd end;
    QelCompareResult allowed;
    int outcome;
  } cases[] = {
      {0.5, 1.0, QelRangeEnd::High, Allowing(true, false), 3},
      {0.5, 1.0, QelRangeEnd::High, Allowing(false, true), 2},
      {0.5, 1.0, QelRangeEnd::Low, Allowing(false, true), 4},
      {1.5, 1.0, QelRangeEnd::High, AllowingAll(), 4},
      {1.5, 1.0, QelRangeEnd::Low, AllowingAll(), 3},
      {1.05, 1.0, QelRangeEnd::High, AllowingAll(), 1},
      {0.5, 1.0, QelRangeEnd::High, Allowing(false, false), 2},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(OutcomeOf([&](auto& r) { return SameData(c.first, c.second, 0.1, c.end, r); }, c.allowed),
              c.outcome)
        << c.first << " and " << c.second;
  }
}

TEST(CompareNumbers, Arrays) {
  const QelTestReports reports;
  const double a[] = {1, 2, 3}, b[] = {1, 2, 4}, c[] = {1, 2, 3};
  const double* const none = nullptr;
  EXPECT_EQ(Compare(a, c, 3, 0.0), 1);
  EXPECT_EQ(Compare(a, b, 3, 0.0), 2);
  EXPECT_EQ(Compare(a, b, 3, 2.0), 1);
  // The same pointer twice is equal whatever the count, but two different arrays with a count of 0
  // give 6.
  EXPECT_EQ(Compare(a, a, 0, 0.0), 1);
  EXPECT_EQ(Compare(a, b, 0, 0.0), 6);
  EXPECT_EQ(Compare(none, none, 3, 0.0), 1);
  EXPECT_EQ(Compare(a, none, 3, 0.0), 2);

  const unsigned char flags[] = {1, 0}, otherFlags[] = {1, 1};
  const unsigned char* const noFlags = nullptr;
  EXPECT_EQ(Compare(flags, otherFlags, 1), 1);
  EXPECT_EQ(Compare(flags, otherFlags, 2), 2);
  EXPECT_EQ(Compare(flags, otherFlags, 0), 6);
  EXPECT_EQ(reports.GetCount(), 0);
  // A null flag array gives 6 with a report; the null array of doubles above gave 2 and no report.
  EXPECT_EQ(Compare(noFlags, flags, 2), 6);
  EXPECT_EQ(reports.GetCount(), 1);
}

TEST(CompareValues, WhatCounts) {
  const QelMathVector x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  EXPECT_EQ(
      Compare(QelMathAxis(QelMathPoint(0, 0, 0), x, y, z), QelMathAxis(QelMathPoint(0, 0, 1), x, y, z), 1e-9),
      2);
  EXPECT_EQ(
      Compare(QelMathAxis(QelMathPoint(0, 0, 0), x, y, z), QelMathAxis(QelMathPoint(0, 0, 0), x, z, y), 1e-9),
      2);
  // Both have their low end above the high one, so they are empty and equal whatever their
  // numbers. The ends aren't put in order on construction, or the next pair would be equal too.
  EXPECT_EQ(Compare(QelMathInterval(2, 1), QelMathInterval(5, 3), 0.0), 1);
  EXPECT_EQ(Compare(QelMathInterval(2, 1), QelMathInterval(1, 2), 0.0), 2);

  const QelMathVector* const none = nullptr;
  EXPECT_EQ(Compare(none, none, 0.0), 1);
  EXPECT_EQ(Compare(&x, none, 0.0), 2);

  QelMathTransformation broken;
  // A plain NaN passes under a tolerance, but a transformation that holds one gives 6.
  const double coefficients[12] = {kNaN, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0};
  broken.SetCoef(coefficients);
  EXPECT_EQ(Compare(QelMathTransformation(), broken, 1e-9), 6);

  const int powers[] = {1, 1}, otherPowers[] = {1, 0};
  QelMathAttrScaleOption option(0, nullptr, 2, powers), reviewed(option);
  reviewed.SetReview(3);
  EXPECT_EQ(Compare(option, reviewed), 1);
  EXPECT_EQ(Compare(option, QelMathAttrScaleOption(0, nullptr, 2, otherPowers)), 2);
  EXPECT_EQ(Compare(option, QelMathAttrScaleOption(0, nullptr, 1, powers)), 2);
}

TEST(CompareValues, SetsOfPointsWhateverTheirPast) {
  // Same points, but another size at construction and another place of the iteration, neither of
  // which may count.
  QelMathSetOfPointsND made(2, 100), grown(2);
  for (int i = 0; i < 100; ++i) {
    const double point[] = {i * 0.5, -i * 1.0};
    made.AddPoint(point);
    grown.AddPoint(point);
  }
  made.BeginningPoint();
  made.Next();
  EXPECT_EQ(Compare(&made, &grown, 2, 100, 0.0), 1);
  EXPECT_EQ(Compare(&made, &grown, 3, 100, 0.0), 2);
  // The last point was (49.5, -99), so it moves by 0.1, far more than the tolerance of 1e-3.
  const double moved[] = {49.5, -99.1};
  grown.ReplacePoint(99, moved);
  EXPECT_EQ(Compare(&made, &grown, 2, 100, 1e-3), 2);
  const QelMathSetOfPointsND empty(2), otherEmpty(2, 5);
  EXPECT_EQ(Compare(&empty, &otherEmpty, 2, 0, 0.0), 1);
}

TEST(CompareValues, Tolerances) {
  const QelTolerance& normal = QelTolerance::Get(QelScaleNormal);
  EXPECT_EQ(Compare(normal, normal), 1);
  EXPECT_EQ(Compare(normal, QelTolerance::Get(QelScaleLarge)), 2);
}

}  // namespace
