/*
 * Checks interval arithmetic, the exact ranges of sine and cosine, and the handling of periodic
 * parameters against values worked out by hand.
 */
#include "platform/mathematics/QelMathInterval.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/mathematics/QelKvoComputeAngle.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

void ExpectInterval(const QelMathInterval& actual, double low, double high) {
  // The tolerance is relative, so an expected end of 0 must be met exactly.
  EXPECT_NEAR(actual.GetLow(), low, 1e-15 * std::abs(low));
  EXPECT_NEAR(actual.GetHigh(), high, 1e-15 * std::abs(high));
}

TEST(QelMathInterval, Arithmetic) {
  const QelMathInterval a(-1.0, 2.0), b(3.0, 4.0), empty;
  ExpectInterval(a - b, -5.0, -1.0);
  ExpectInterval(a * b, -4.0, 8.0);
  ExpectInterval(a * -2.0, -4.0, 2.0);
  // Both factors are the same number, so the result starts at 0, while a * a as a product of ends
  // would reach down to -2.
  ExpectInterval(square(a), 0.0, 4.0);
  ExpectInterval(sqrt(QelMathInterval(-3.0, 4.0)), 0.0, 2.0);
  ExpectInterval(1.0 / b, 0.25, 1.0 / 3.0);
  // Products of the ends that underflow don't hide the zero between them.
  ExpectInterval(1.0 / QelMathInterval(-1e-200, 1e-200), -QelMathInfinite, QelMathInfinite);
  ExpectInterval(1.0 / QelMathInterval(0.0, 1.0), -QelMathInfinite, QelMathInfinite);
  for (const QelMathInterval& result :
       {a + empty, empty - a, a * empty, square(empty), cos(empty), 1.0 / empty, empty * -1.0})
    EXPECT_TRUE(result.IsEmpty());
}

TEST(QelMathInterval, RangesOfWavesAreExact) {
  ExpectInterval(cos(QelMathInterval(-1.0, 0.5)), std::cos(1.0), 1.0);
  ExpectInterval(cos(QelMathInterval(3.0, 6.0)), -1.0, std::cos(6.0));
  // Holds the minimum at 3 pi / 2, about 4.71, and the maximum at 5 pi / 2, about 7.85.
  ExpectInterval(sin(QelMathInterval(4.0, 8.0)), -1.0, 1.0);
  ExpectInterval(sin(QelMathInterval(2.0, 3.0)), std::sin(3.0), std::sin(2.0));
  ExpectInterval(ACosPlusBSin(QelMathInterval(0.0, QelPIBY2), 1.0, 1.0), 1.0, QelSQRT2);
  ExpectInterval(ACosPlusBSin(QelMathInterval(1.0, 2.0), 0.0, 0.0), 0.0, 0.0);
  // 3 cos x + 4 sin x is 5 cos(x - 0.927), so its lowest value -5 lies at about 4.07, within [3,
  // 5]. The next range, [1.5, 2], lies on the falling side, so the values at its ends swap.
  ExpectInterval(ACosPlusBSin(QelMathInterval(3.0, 5.0), 3.0, 4.0), -5.0, 3 * std::cos(3) + 4 * std::sin(3));
  ExpectInterval(ACosPlusBSin(QelMathInterval(1.5, 2.0), 3.0, 4.0), 3 * std::cos(2) + 4 * std::sin(2),
                 3 * std::cos(1.5) + 4 * std::sin(1.5));
  ExpectInterval(ACosPlusBSin(QelMathInterval(0.0, 0.0), 2.0, 0.0), 2.0, 2.0);
  EXPECT_TRUE(ACosPlusBSin(QelMathInterval(), 3.0, 4.0).IsEmpty());
  // Ends that carry no angle any more give the full range, at once.
  for (const double end : {1e30, HUGE_VAL, std::nan("")})
    ExpectInterval(sin(QelMathInterval(end, end)), -1.0, 1.0);
}

TEST(QelMathInterval, Periods) {
  EXPECT_DOUBLE_EQ(QelMathInterval(-QelPI, QelPI).PeriodicResidue(7.0), 7.0 - Qel2PI);
  EXPECT_EQ(QelMathInterval(1.0, 2.0).PeriodicResidue(-11.0, 4.0), 1.0);

  const QelMathInterval eighth(0.0, QelPI / 4);
  double x = QelPI;
  // pi is 3 pi / 4 away from the upper end and pi away from the next copy of the lower end. The
  // smaller distance is returned, and x becomes that end.
  EXPECT_DOUBLE_EQ(eighth.ClosestPeriodicEndpoint(x, Qel2PI), 3 * QelPI / 4);
  EXPECT_EQ(x, QelPI / 4);
  x = QelPI / 8 + QelPI;  // as far from both ends
  eighth.ClosestPeriodicEndpoint(x, Qel2PI);
  // A tie goes to the lower end.
  EXPECT_EQ(x, 0.0);

  EXPECT_TRUE(eighth.InPeriodicTrim(Qel2PI - 1e-10, Qel2PI, 1e-9));
  EXPECT_TRUE(eighth.InPeriodicTrim(QelPI / 4 + 1e-10 - Qel2PI, Qel2PI, 1e-9));
  EXPECT_FALSE(eighth.InPeriodicTrim(Qel2PI - 1e-8, Qel2PI, 1e-9));
  EXPECT_FALSE(eighth.InPeriodicTrim(5, 0, 1e-9));
}

TEST(QelKvoComputeAngle, SeamHasOneParameter) {
  const QelTolerance& tolerance = QelGetDefaultTolerance();
  double out = 0.0;
  QelKvoComputeAngleScaleSafe(tolerance, 0.0, QelPI, Qel2PI, out);
  EXPECT_DOUBLE_EQ(out, Qel2PI);
  // One period back this is pi less 1e-12, within tolerance of the seam, and comes out as pi
  // itself.
  QelKvoComputeAngleScaleSafe(tolerance, 3 * QelPI - 1e-12, QelPI, Qel2PI, out);
  EXPECT_EQ(out, QelPI);
}

TEST(QelKvoComputeAngle, FullPeriodLeavesRoomAtBothEnds) {
  const QelTolerance& tolerance = QelGetDefaultTolerance();
  double low = 0.0, high = 0.0;
  // [pi, 2 pi] leaves a gap of pi in the period, and half of it is added at each end. The full
  // range [0, 2 pi] below has no gap and stays as it is.
  QelKvoComputeMaxAnglesScaleSafe(tolerance, QelPI, Qel2PI, Qel2PI, low, high);
  EXPECT_DOUBLE_EQ(low, QelPIBY2);
  EXPECT_DOUBLE_EQ(high, 5 * QelPIBY2);
  QelKvoComputeMaxAnglesScaleSafe(tolerance, 0.0, Qel2PI, Qel2PI, low, high);
  EXPECT_EQ(low, 0.0);
  EXPECT_EQ(high, Qel2PI);
}

}  // namespace
