/*
 * Checks the function that takes the arc cos(t) p + sin(t) q, the affine image of an arc of the
 * unit circle, and describes it by the axes of an ellipse, their direction and a range of angles.
 * Random pairs show that this description leads to the same points, a table holds pairs whose axes
 * are known, and the last tests take mirrored arcs and pairs too flat to have an image.
 */
#include "library/CurveKvo.m/Conics/QelConicAffineImage.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

QelMathVector2D Direction(double angle) { return {std::cos(angle), std::sin(angle)}; }

std::optional<QelConicImage> ImageOf(const QelMathVector2D& p, const QelMathVector2D& q, double start = 0,
                                     double end = 1) {
  return QelConicAffineImage(p, q, start, end, QelGetDefaultTolerance());
}

TEST(QelConicAffineImageTest, AnglesLeadToTheSamePoints) {
  std::mt19937 random(1);
  std::uniform_real_distribution<double> coordinate(-3, 3), place(-7, 14), share(0, 1);
  for (int i = 0; i < 1000; ++i) {
    const QelMathVector2D p(coordinate(random), coordinate(random)),
        q(coordinate(random), coordinate(random));
    // Every tenth arc is exactly one whole turn, which the random share would not give. The starts
    // reach more than a turn to either side of zero, so they have to be brought back into [0, 2
    // pi).
    const double start = place(random), width = i % 10 == 0 ? Qel2PI : Qel2PI * share(random);
    const auto image = ImageOf(p, q, start, start + width);
    ASSERT_TRUE(image);
    EXPECT_GE(image->major, image->minor);
    EXPECT_NEAR(image->end - image->start, width, 1e-14);
    EXPECT_TRUE(image->start > -1e-11 && image->start < Qel2PI) << image->start;
    EXPECT_TRUE(image->axisAngle > -1e-11 && image->axisAngle < QelPI) << image->axisAngle;
    for (const double part : {0.0, share(random), 1.0}) {
      const double angle = start + part * width, found = image->angles.Apply(angle);
      EXPECT_TRUE(found > image->start - 1e-13 && found < image->end + 1e-13) << found;
      const QelMathVector2D point = image->major * std::cos(found) * Direction(image->axisAngle) +
                                    image->minor * std::sin(found) * Direction(image->axisAngle + QelPI / 2);
      EXPECT_LE((point - (std::cos(angle) * p + std::sin(angle) * q)).Norm(), 1e-13 * image->major);
    }
  }
}

TEST(QelConicAffineImageTest, FindsTheAxes) {
  const struct {
    const char* name;
    QelMathVector2D p, q;
    // In "stretch across" the major axis lies along y, so the minor one points to (-1, 0). The arc
    // begins at (1, 0), where the sine must be -1: start is 1.5 pi.
    double major, minor, axisAngle, start;  // of the arc from 0
  } cases[] = {
      {"identity", {1, 0}, {0, 1}, 1, 1, 0, 0},
      {"scaling", {3, 0}, {0, 3}, 3, 3, 0, 0},
      {"rotation", Direction(0.4), Direction(0.4 + QelPI / 2), 1, 1, 0, 0.4},
      {"stretch across", {1, 0}, {0, 2}, 2, 1, QelPI / 2, 1.5 * QelPI},
      {"thin",
       {230.761846153846, 307.697846153846},
       {-553.849230769231, -738.459230769231},
       1000,
       0.01,
       0.927295218,
       std::atan2(12, 5)},
      {"small turn", {2, 2e-9}, {-1e-9, 1}, 2, 1, 1e-9, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    const auto image = ImageOf(c.p, c.q);
    ASSERT_TRUE(image);
    EXPECT_NEAR(image->major, c.major, 1e-12 * c.major);
    EXPECT_NEAR(image->minor, c.minor, 1e-9);
    // For "small turn" this allows about 1e-12, so an angle of 1e-9 that is rounded to 0 fails.
    EXPECT_NEAR(image->axisAngle, c.axisAngle, std::min(1e-9, 1e-14 + 1e-3 * c.axisAngle));
    EXPECT_NEAR(image->start, c.start, 1e-8);
  }
}

TEST(QelConicAffineImageTest, ReflectionsReverseTheArc) {
  const auto image = ImageOf({1, 0}, {0, -1}, 0.5, 2);
  ASSERT_TRUE(image);
  // The point at t lies at angle -t, so 0.5 to 2 becomes 2 pi - 2 to 2 pi - 0.5, and the old start
  // maps to the new end.
  EXPECT_NEAR(image->start, Qel2PI - 2, 1e-15);
  EXPECT_NEAR(image->angles.Apply(0.5), image->end, 1e-15);
}

TEST(QelConicAffineImageTest, FlatImagesHaveNone) {
  EXPECT_FALSE(ImageOf({1, 2}, {2, 4}));
  EXPECT_FALSE(ImageOf({0, 0}, {0, 0}));
  EXPECT_FALSE(ImageOf({1, 0}, {0, 1e-6}));
  EXPECT_FALSE(ImageOf({NAN, 0}, {0, 1}));
  EXPECT_TRUE(ImageOf({1, 0}, {0, 1e-4}));
}

}  // namespace
