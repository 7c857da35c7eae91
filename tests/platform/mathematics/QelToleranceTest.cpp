/*
 * Checks the tolerance values for each scale category, the margins derived from them, and what
 * happens with a category that does not exist. Tolerance objects are obtained by reference from
 * Get or as the default one. The expected values are formulas in the scale, so that one table
 * serves the three categories.
 */
#include "platform/mathematics/QelTolerance.h"

#include <gtest/gtest.h>

#include "platform/framework/QelReport.h"

TEST(QelToleranceTest, ValuesFollowTheScaleOfTheCategory) {
  const struct {
    QelScaleCategory category;
    double scale;
    short range;
  } cases[] = {{QelScaleNormal, 1, 0}, {QelScaleLarge, 100, 2}, {QelScaleSmall, 0.01, -2}};
  for (const auto& [category, s, range] : cases) {
    const QelTolerance& t = QelTolerance::Get(category);
    EXPECT_EQ(t.GetScaleCategory(), category);
    EXPECT_EQ(t.GetRange(), range);
    // Lengths grow with the scale and areas with its square, while ratios and angles stay as they
    // are. At scale 0.01 the tiny length is 1e-12, but the relative tolerance is still 1e-10.
    const double expected[] = {s,     s * s,     1e-10,         1e-20,    1e-12,        1e-8,    1e-9,
                               1e-12, 1e-10 * s, 1e-20 * s * s, 1e-3 * s, 1e-6 * s * s, 1e6 * s, 1e7 * s};
    // The order matters: GetValue(k) is compared with the entry at the same place below.
    const double read[] = {t.GetScale(),
                           t.GetSquareScale(),
                           t.GetRelative(),
                           t.GetSquareRelative(),
                           t.GetNumerical(),
                           t.GetForm(),
                           t.GetAngular(),
                           t.GetSquareThreshold(),
                           t.GetTinyLength(),
                           t.GetSquareTinyLength(),
                           t.GetLengthResolution(),
                           t.GetSquareLengthResolution(),
                           t.GetModelSize(),
                           t.GetInfinite()};
    ASSERT_EQ(t.GetNumberOfValues(), 14);
    for (int k = 0; k < 14; ++k) {
      EXPECT_DOUBLE_EQ(read[k], expected[k]) << "value " << k << " at scale " << s;
      EXPECT_EQ(t.GetValue(k), read[k]) << "value " << k;
    }
    EXPECT_DOUBLE_EQ(t.GetScalePower(2), s * s);
    EXPECT_DOUBLE_EQ(t.GetScalePower(-1), 1 / s);
  }
  // Formulas with and without the scale must agree in a normal model.
  EXPECT_EQ(QelGetDefaultTolerance().GetTinyLength(), QelGetDefaultTolerance().GetRelative());
  EXPECT_FALSE(QelTolerance_IsScaleNeeded(QelGetDefaultTolerance()));
  EXPECT_TRUE(QelTolerance_IsScaleNeeded(QelTolerance::Get(QelScaleSmall)));
}

TEST(QelToleranceTest, MarginsGrowWithTheCoordinates) {
  const QelTolerance& t = QelGetDefaultTolerance();
  // The margin is the tiny length plus the relative tolerance times the largest magnitude: 1e-10 +
  // 1e-10 * 10. At 1000 the same sum is 1.001e-7, which lies between the two shifts tried below.
  EXPECT_DOUBLE_EQ(t.Margin(0, -10), 1.1e-9);
  const QelMathPoint p(1000, 0, 0);
  EXPECT_TRUE(t.AreConfused(p, p + QelMathVector(1e-7, 0, 0)));
  EXPECT_FALSE(t.AreConfused(p, p + QelMathVector(2e-7, 0, 0)));
}

TEST(QelToleranceTest, UnknownCategoryIsReportedAtEveryRead) {
  int reports = 0;
  QelSetReportHandler(
      [](const QelReport& report, void* context) {
        *static_cast<int*>(context) += report.kind == QelReportKind::Tolerance;
      },
      &reports);
  // Getting the object reports nothing. The read does, and still returns the value of the normal
  // category.
  const QelTolerance& t = QelTolerance::Get(static_cast<QelScaleCategory>(7));
  EXPECT_EQ(reports, 0);
  EXPECT_EQ(t.GetLengthResolution(), 0.001);
  EXPECT_EQ(reports, 1);
  // The handler was given the address of a local variable, so it must be taken out before the test
  // returns.
  QelSetReportHandler(nullptr, nullptr);
}
