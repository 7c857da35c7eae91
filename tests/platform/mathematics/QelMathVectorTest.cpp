/*
 * Pins down the memory layout of the basic mathematical types at compile time, and the edge cases
 * of sampling, rounding margins, angles and vector decomposition at run time. Most tests walk
 * through a table of inputs and expected results. The inputs are chosen where a simple formula
 * breaks down: zero vectors, tiny angles, opposite directions and full turns.
 */
#include "platform/mathematics/QelMathVector.h"

#include <gtest/gtest.h>

#include <type_traits>

#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"

// Values are passed, copied and stored by the million; arrays of points are read as arrays of coordinates.
template <class T>
constexpr bool kIsPlain = std::is_trivially_copyable_v<T>&& std::is_standard_layout_v<T>;
static_assert(kIsPlain<QelMathPoint> && sizeof(QelMathPoint) == 3 * sizeof(double));
static_assert(kIsPlain<QelMathVector> && sizeof(QelMathVector) == 3 * sizeof(double));
static_assert(kIsPlain<QelMathDirection> && sizeof(QelMathDirection) == 3 * sizeof(double));
static_assert(kIsPlain<QelMathPoint2D> && sizeof(QelMathPoint2D) == 2 * sizeof(double));
static_assert(kIsPlain<QelMathTransformation> && sizeof(QelMathTransformation) == 12 * sizeof(double));
static_assert(kIsPlain<QelMathTransformation2D> && kIsPlain<QelMathTransformation1D>);
static_assert(kIsPlain<QelMathAxis> && kIsPlain<QelMathAxis2D> && kIsPlain<QelMathPlane>);
static_assert(kIsPlain<QelMathInterval> && kIsPlain<QelMathBox> && kIsPlain<QelMathBox2D>);

TEST(QelMathConstantsTest, SamplesEndExactlyAtTheHighEnd) {
  // The last sample has to equal 0.7 bit for bit, which stepping by a rounded 0.3 from 0.1 need
  // not give. A single sample lies at the low end, without a division by the zero number of steps.
  EXPECT_EQ(QelMathSample(0.1, 0.7, 2, 3), 0.7);
  EXPECT_DOUBLE_EQ(QelMathSample(0.1, 0.7, 1, 3), 0.4);
  EXPECT_EQ(QelMathSample(0.1, 0.7, 0, 1), 0.1);
}

TEST(QelMathConstantsTest, TolerancesReachFourRoundingUnits) {
  // Four rounding units at 1000 are about 8.9e-13, so the given 1e-10 wins. At 1e7 they are about
  // 8.9e-9 and replace it. The sign of the coordinate plays no part.
  EXPECT_EQ(QelMathAtLeastRounding(1e-10, -1000), 1e-10);
  EXPECT_NEAR(QelMathAtLeastRounding(1e-10, -1e7), 8.9e-9, 1e-10);
}

TEST(QelMathVectorTest, NormalizeKeepsUnitVectorsAndTurnsZeroIntoX) {
  const double third = 1.0 / 3;
  const struct {
    QelMathVector given, expected;
  } cases[] = {
      {{0, 0, 0}, {1, 0, 0}}, {{0, 0, -1}, {0, 0, -1}}, {{2, -4, 4}, {third, -2 * third, 2 * third}}};
  for (const auto& [given, expected] : cases) {
    const QelMathDirection unit(given);
    for (int i = 0; i < 3; ++i) EXPECT_DOUBLE_EQ(unit[i], expected[i]);
  }
}

TEST(QelMathVectorTest, AnglesAreExactWhenSmallAndCountAboutAnAxis) {
  const QelMathVector x(1, 0, 0), z(0, 0, 1);
  // An angle of 1e-9 has a cosine that rounds to 1, so an arc cosine would give 0 for it. About an
  // axis the angle counts from 0 up to a full turn: {0, -3, 0} is three quarters about z and one
  // quarter about -z.
  const struct {
    QelMathVector to;
    double free, aboutZ, aboutMinusZ;
  } cases[] = {{{1, 1e-9, 0}, 1e-9, 1e-9, Qel2PI - 1e-9},
               {{1, -1e-20, 0}, 1e-20, 0, 1e-20},  // a full turn is none
               {{0, -3, 0}, QelPIBY2, 3 * QelPIBY2, QelPIBY2},
               {{-2, 0, 0}, QelPI, QelPI, QelPI},
               {{0, 0, 0}, 0, 0, 0}};
  for (const auto& c : cases) {
    EXPECT_DOUBLE_EQ(x.GetAngleTo(c.to), c.free);
    EXPECT_DOUBLE_EQ(x.GetAngleTo(c.to, z), c.aboutZ);
    EXPECT_DOUBLE_EQ(x.GetAngleTo(c.to, -z), c.aboutMinusZ);
  }
  // With negative components the products with zero are negative zeros, and atan2(0, -0.0) is pi.
  // The angle to a zero vector must still be 0.
  EXPECT_EQ(QelMathVector(-1, -2, -3).GetAngleTo(QelMathVector()), 0);
  EXPECT_EQ(QelMathVector2D(-1, -2).GetAngleTo(QelMathVector2D()), 0);
}

TEST(QelMathVectorTest, ParallelAndOrthogonalAllowASineOfOneInAHundredMillion) {
  const QelMathVector x(5, 0, 0);
  // The sine is what counts, not the component: 1e-8 beside a length of 2 is a sine of 5e-9 and
  // passes, 4e-8 gives 2e-8 and fails. Opposite directions are parallel, and the zero vector is
  // both parallel and orthogonal.
  const struct {
    QelMathVector v;
    bool parallel, orthogonal;
  } cases[] = {{{-2, 1e-8, 0}, true, false},
               {{-2, 4e-8, 0}, false, false},
               {{1e-8, 0, 2}, false, true},
               {{4e-8, 0, 2}, false, false},
               {{0, 0, 0}, true, true}};
  for (const auto& [v, parallel, orthogonal] : cases) {
    EXPECT_EQ(x.IsParallel(v), parallel) << v[0] << ' ' << v[1] << ' ' << v[2];
    EXPECT_EQ(x.IsOrthogonal(v), orthogonal) << v[0] << ' ' << v[1] << ' ' << v[2];
  }
}

TEST(QelMathVectorTest, OrthoComponentsAddUpToTheVector) {
  QelMathVector rest(3, 4, 5), along;
  // The vector that is split is also the output for the remainder, so its old components must be
  // used before they are overwritten.
  rest.OrthoComponents(QelMathVector(0, 7, 0), along, rest);
  EXPECT_EQ(along[1], 4);
  EXPECT_EQ(rest[0], 3);
  EXPECT_EQ(rest[1], 0);
  EXPECT_EQ(rest[2], 5);
}

TEST(QelMathVector2DTest, ArcsThroughThreeDirections) {
  // The end is kept above the start, even past a full turn: from 3/2 pi through 0 to 1/2 pi
  // becomes 3/2 pi to 5/2 pi. A clockwise arc has its ends exchanged and the sense -1. A zero
  // middle vector decides no sense and gives 0.
  const struct {
    QelMathVector2D a, m, b;
    double start, end;
    int sense;
  } cases[] = {{{1, 0}, {0, -1}, {-1, 0}, QelPI, Qel2PI, -1},
               {{1, 0}, {0, 2}, {-1, 0}, 0, QelPI, 1},
               {{0, -1}, {1, 0}, {0, 1}, 3 * QelPIBY2, 5 * QelPIBY2, 1},
               {{0, 1}, {0, 0}, {-1, 0}, QelPIBY2, QelPI, 0}};
  for (const auto& c : cases) {
    double start, end;
    int sense;
    QelMathVectorsToAngles(c.a, c.m, c.b, start, end, sense);
    EXPECT_DOUBLE_EQ(start, c.start);
    EXPECT_DOUBLE_EQ(end, c.end);
    EXPECT_EQ(sense, c.sense);
  }
}
