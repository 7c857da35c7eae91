/*
 * Checks the direction of a draft line and its derivatives against tangents with a known answer.
 * The line leans by ten degrees from straight down, in a plane that holds the tangent and touches
 * the cone of that angle. ExpectLine asks for derivatives up to the second and compares them one
 * by one with the expected vectors.
 */
#include "library/SurfaceKvo.m/Draft/QelDraftSampler.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "platform/mathematics/QelMathConstants.h"

namespace {

const QelMathVector kUp(0, 0, 1);
const double kSine = std::sin(10 * QelDegreeToRadian), kCosine = std::cos(10 * QelDegreeToRadian);

void ExpectLine(const QelMathVector* derivatives, const QelMathVector& d,
                std::initializer_list<QelMathVector> expected, double tolerance) {
  QelMathVector D[3];
  ASSERT_TRUE(QelEvalDraftLine(derivatives, d, kSine, kCosine, 2, D));
  const QelMathVector* found = D;
  for (const QelMathVector& vector : expected) EXPECT_LE((*found++ - vector).Norm(), tolerance);
}

}  // namespace

TEST(QelDraftSamplerTest, FindsLinesAlongAHelix) {
  const double c = 10 * std::cos(1), s = 10 * std::sin(1);
  const QelMathVector derivatives[] = {{-s, c, 3}, {-c, -s, 0}, {s, -c, 0}};
  ExpectLine(derivatives, kUp,
             {{0.101420616, 0.140952291, -0.984807753},
              {-0.140952291, 0.101420616, 0},
              {-0.101420616, -0.140952291, 0}},
             1e-9);
}

// Rounding puts such a line on either side of what can be reached.
TEST(QelDraftSamplerTest, FollowsALineThatLeansAsFarAsTheAngle) {
  for (int k = 0; k < 100; ++k) {
    const double turn = 0.0628 * k;
    const QelMathVector line(kSine * std::cos(turn), kSine * std::sin(turn), kCosine);
    const QelMathVector derivatives[] = {3 * line, {}, {}};
    ExpectLine(derivatives, kUp, {-1 * line, {}, {}}, 1e-7);
  }
  // Both tangents lie inside the ten degree cone, the second at atan 0.1 = 5.7 degrees, so no
  // plane through them touches it and the evaluation has to return false.
  const QelMathVector upright[] = {kUp, {}, {}}, steep[] = {{0.1, 0, 1}, {}, {}};
  QelMathVector D;
  EXPECT_FALSE(QelEvalDraftLine(upright, kUp, kSine, kCosine, 0, &D));
  EXPECT_FALSE(QelEvalDraftLine(steep, kUp, kSine, kCosine, 0, &D));
}
