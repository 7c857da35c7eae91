/*
 * Tests affine maps in three, two and one dimensions: products, inverses, classification, and
 * building a map from matching points. Maps act on points from the left, so in a product the
 * factor on the right acts first. Inversion returns 0 on success and 1 for a singular map, while
 * the classifying calls return a truth value and hand out ratio, centre or angle through their
 * arguments. The shared constants at the top are simple maps whose images can be worked out by
 * hand.
 */
#include "platform/mathematics/QelMathTransformation.h"

#include <gtest/gtest.h>

#include "platform/framework/QelKvoOutput.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"

namespace {

const QelMathLine kZAxis(QelMathO, QelMathVector(0, 0, 1));
// Built from kZAxis, so it has to stay below that definition.
const QelMathTransformation kQuarterTurn(QelPIBY2, kZAxis);
const QelMathTransformation kShift(QelMathVector(1, 0, 0));
const QelMathTransformation kMirror(QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, -1}), QelMathVector());

void ExpectPoint(const QelMathPoint& p, double x, double y, double z) {
  EXPECT_NEAR(p.GetX(), x, 1e-15);
  EXPECT_NEAR(p.GetY(), y, 1e-15);
  EXPECT_NEAR(p.GetZ(), z, 1e-15);
}

}  // namespace

TEST(QelMathTransformationTest, ProductsApplyTheRightHandMapFirst) {
  // The origin is shifted to (1, 0, 0) and then turned to (0, 1, 0). In the other order the turn
  // leaves the origin in place and only the shift counts.
  ExpectPoint(kQuarterTurn * kShift * QelMathO, 0, 1, 0);
  ExpectPoint(kShift * kQuarterTurn * QelMathO, 1, 0, 0);
  double c[12];
  kQuarterTurn.GetCoef(c);
  ExpectPoint(QelMathPoint(c[0], c[1], c[2]), 0, 1, 0);  // the image of x comes first
  ExpectPoint(
      QelMathTransformation(QelPI, QelMathLine(QelMathPoint(2, 0, 0), QelMathVector(0, 0, 5))) * QelMathO, 4,
      0, 0);
}

TEST(QelMathTransformationTest, InverseUndoesTheMap) {
  const QelMathTransformation t =
      kQuarterTurn * kShift * kMirror * QelMathTransformation(QelMathPoint(1, 2, 3), 4);
  QelMathTransformation inverse;
  ASSERT_EQ(t.GetInverse(inverse), 0);
  EXPECT_TRUE((inverse * t).IsIdentity());
  const QelMathTransformation flat(QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, 0}), QelMathVector());
  EXPECT_EQ(flat.GetInverse(inverse), 1);
  // The failed call must have left the earlier inverse in place.
  EXPECT_TRUE((inverse * t).IsIdentity());
}

TEST(QelMathTransformationTest, KindsOfMaps) {
  // Scaling about a centre other than the origin also has a translation part, which the
  // classification must cope with.
  const auto scaling = [](double ratio) { return QelMathTransformation(QelMathPoint(1, 0, 0), ratio); };
  // A deviation of 1e-9 already counts as a stretch, while the 5e-11 in the table below still
  // counts as identity with ratio exactly 1.
  const QelMathTransformation stretch(QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, 1 + 1e-9}),
                                      QelMathVector());
  // Ratio 0: not of that kind.
  const struct {
    const char* name;
    QelMathTransformation t;
    bool identity, translation;
    double scaling, similitude;
    // True where the determinant is negative. Scaling by -2 flips all three axes, so it counts as
    // a similitude of ratio 2 with a reflection, not as a scaling.
    bool reflection;
  } cases[] = {{"identity", {}, true, true, 1, 1, false},
               {"translation", kShift, false, true, 0, 1, false},
               {"rotation", kQuarterTurn, false, false, 0, 1, false},
               {"scaling by 2", scaling(2), false, false, 2, 2, false},
               {"scaling by nearly 1", scaling(1 + 5e-11), true, true, 1, 1, false},
               {"scaling by -2", scaling(-2), false, false, 0, 2, true},
               {"mirror, then scaling by 3", scaling(3) * kMirror, false, false, 0, 3, true},
               {"stretch", stretch, false, false, 0, 0, false}};
  for (const auto& c : cases) {
    double ratio = 0;
    EXPECT_EQ(c.t.IsIdentity(), c.identity) << c.name;
    EXPECT_EQ(c.t.IsTranslation(), c.translation) << c.name;
    EXPECT_EQ(c.t.IsScaling(&ratio), c.scaling != 0) << c.name;
    EXPECT_EQ(ratio, c.scaling) << c.name;
    // Reset so that a ratio left over from IsScaling cannot pass for the result of IsSimilitude.
    ratio = 0;
    EXPECT_EQ(c.t.IsSimilitude(&ratio), c.similitude != 0) << c.name;
    EXPECT_EQ(ratio, c.similitude) << c.name;
    EXPECT_EQ(c.t.IsIsometry(), c.similitude == 1) << c.name;
    EXPECT_EQ(c.t.IsReflection(), c.reflection) << c.name;
  }
  QelMathPoint center;
  double ratio;
  ASSERT_TRUE(scaling(2).IsScaling(center, ratio));
  ExpectPoint(center, 1, 0, 0);
}

TEST(QelMathTransformationTest, BoxesAndFramesAreMoved) {
  const QelMathBox box = kQuarterTurn * QelMathBox(QelMathO, QelMathPoint(1, 1, 1));
  // The turn sends (x, y) to (-y, x), so the low corner of the new box is not the image of the old
  // low corner. The bounds have to be sorted anew.
  ExpectPoint(box.GetLow(), -1, 0, 0);
  ExpectPoint(box.GetHigh(), 0, 1, 1);
  EXPECT_TRUE((kQuarterTurn * QelMathBox()).IsEmpty());

  QelMathVector d1, d2, d3;
  (QelMathTransformation(QelMathO, 7) * kMirror * QelMathAxis()).GetDirections(d1, d2, d3);
  // The mirror makes the frame left-handed. The scaling by 7 must not reach the directions, or the
  // product would be -343.
  EXPECT_DOUBLE_EQ((d1 ^ d2) * d3, -1);
}

TEST(QelMathTransformationTest, CoefficientsAndDump) {
  // The coefficients run column by column with the translation last, while Dump prints rows; hence
  // 1, 4, 7 and 10 share a line.
  const double c[12] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12};
  QelMathTransformation t;
  t.SetCoef(c);
  QelKvoOutput text(3);
  t.Dump(text);
  EXPECT_EQ(
      text.GetText(),
      "QelMathTransformation is:\n [ 1 , 4 , 7] + [ 10 ]\n [ 2 , 5 , 8] + [ 11 ]\n [ 3 , 6 , 9] + [ 12 ]\n");

  double read[12]{};
  EXPECT_EQ(t.GetCoefficients(read), 0);
  EXPECT_EQ(read[11], 12);
  // A NaN coefficient is reported by 1, and the array keeps its former contents.
  EXPECT_EQ(QelMathTransformation(QelMathVector(0, NAN, 0)).GetCoefficients(read), 1);
  EXPECT_EQ(read[11], 12);
}

TEST(QelMathTransformation2DTest, SignedRatioIsGivenForEveryMap) {
  const struct {
    double c[6];
    bool similitude;
    // The ratio is the root of the absolute determinant with the determinant's sign: 2 * -1 = -2
    // gives -sqrt(2), and 1 * 4 - 2 * 2 gives 0. It is set even if the map is no similitude.
    double ratio;
  } cases[] = {{{1, 0, 0, -1, 0, 0}, true, -1},
               {{2, 0, 0, -1, 0, 0}, false, -QelSQRT2},
               {{0, 3, -3, 0, 8, 9}, true, 3},
               {{1, 2, 2, 4, 0, 0}, false, 0}};
  for (const auto& [c, similitude, expected] : cases) {
    QelMathTransformation2D t;
    t.SetCoef(c[0], c[1], c[2], c[3], c[4], c[5]);
    double ratio;
    int orientation;
    EXPECT_EQ(t.IsSimilitude(&ratio), similitude);
    EXPECT_DOUBLE_EQ(ratio, expected);
    EXPECT_FALSE(IsIdentity2D(t, 0, &ratio, &orientation));
    EXPECT_DOUBLE_EQ(ratio, std::abs(expected));
    // A determinant of 0 counts as orientation 1.
    EXPECT_EQ(orientation, expected < 0 ? -1 : 1);
  }
}

TEST(QelMathTransformation2DTest, ThreePairsOfPointsGiveTheMap) {
  QelMathTransformation2D t;
  t.SetCoef(1, 2, -3, 0.5, 10, -20);
  const QelMathPoint2D from[3] = {{1, 1}, {4, 2}, {0, 5}};
  const QelMathPoint2D to[3] = {t * from[0], t * from[1], t * from[2]};
  QelMathTransformation2D inverse;
  ASSERT_EQ(t.GetInverse(inverse), 0);
  EXPECT_TRUE(IsIdentity2D(inverse * QelMathTransformation2D(from, to), 1));

  // Points on one line do not determine an affine map, so the constructor falls back to the
  // translation that takes the first point to its image. The final true below lets that
  // translation pass as identity.
  const QelMathPoint2D line[3] = {{1, 1}, {2, 2}, {3, 3}};
  const QelMathTransformation2D shift(line, to);
  EXPECT_TRUE(IsIdentity2D(shift, 1, nullptr, nullptr, true));
  EXPECT_EQ((shift * line[0]).DistanceTo(to[0]), 0);
}

TEST(QelMathTransformation2DTest, RotationsAndScalingsHaveACentre) {
  QelMathTransformation2D t;
  QelMathPoint2D center;
  double value = 0;
  t.SetCoef(0, -1, 1, 0, 2, 4);  // a quarter turn clockwise
  ASSERT_TRUE(t.IsRotation(center, value));
  EXPECT_TRUE(t.IsIsometry());
  EXPECT_DOUBLE_EQ(value, -QelPIBY2);
  // The map is x' = y + 2, y' = 4 - x, which leaves (3, 1) fixed.
  EXPECT_NEAR((t * center).DistanceTo(center), 0, 1e-15);
  // A pure translation has no fixed point and thus no centre to return.
  EXPECT_FALSE(QelMathTransformation2D(QelMathVector2D(1, 0)).IsRotation(center, value));
  EXPECT_FALSE(QelMathTransformation2D(QelMathVector2D(1, 0)).IsScaling(center, value));
  t.SetCoef(2, 0, 0, 2, -1, 0);
  ASSERT_TRUE(t.IsScaling(center, value));
  EXPECT_FALSE(t.IsIsometry());
  EXPECT_EQ(value, 2);
  // The centre solves 2 x - 1 = x.
  EXPECT_EQ(center.GetX(), 1);
}

TEST(QelMathTransformation1DTest, TwoPairsOfValuesGiveTheMap) {
  // The pairs 1 to 5 and 3 to -5 give the slope -10 / 2 = -5 and the offset 10.
  const QelMathTransformation1D t(1, 3, 5, -5);
  EXPECT_EQ(t.Apply(1), 5);
  EXPECT_EQ(t.Apply(3), -5);
  // Both source values are 2, so no slope can be found; the map becomes the shift 7 - 2 = 5 taken
  // from the first pair.
  EXPECT_EQ(QelMathTransformation1D(2, 2, 7, 9).Apply(0), 5);
  QelMathTransformation1D inverse;
  ASSERT_EQ(t.GetInverse(inverse), 0);
  EXPECT_TRUE((inverse * t).IsIdentity());
  // The right factor acts first: 0 goes to 3, then to 6. The other order would give 3.
  EXPECT_EQ((QelMathTransformation1D(2, 0) * QelMathTransformation1D(1, 3)).Apply(0), 6);
  EXPECT_EQ(QelMathTransformation1D(0, 1).GetInverse(inverse), 1);
}
