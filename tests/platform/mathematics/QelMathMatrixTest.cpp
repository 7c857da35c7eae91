/*
 * Checks inverses and eigenvectors of small matrices by multiplying the results back instead of
 * comparing them with stored matrices. GetInverse returns 0 and fills its argument, or returns 1
 * for a singular matrix and leaves the argument as it was. EigenVectors returns the number of real
 * eigenvalues, and the tests check just that many vectors.
 */
#include <gtest/gtest.h>

#include "platform/mathematics/QelMath2x2Matrix.h"
#include "platform/mathematics/QelMath3x3Matrix.h"

TEST(QelMathMatrixTest, InverseUndoesTheMapOrLeavesTheOutputAlone) {
  // The determinant is close to 16, so the matrix is well invertible, but an elimination that took
  // 1e-6 as its pivot would lose about six digits and miss the bound 1e-14.
  const QelMath3x3Matrix m({1, 2, 3}, {0, 1e-6, 4}, {5, 6, 0});
  QelMath3x3Matrix inverse;
  ASSERT_EQ(m.GetInverse(inverse), 0);
  const QelMath3x3Matrix one = m * inverse;
  for (int i = 0; i < 9; ++i) EXPECT_NEAR(one(i / 3, i % 3), i % 4 == 0, 1e-14);

  // The projection along a slanted direction is singular up to rounding.
  QelMathVector n(1, 1e-9, 0.3);
  n.Normalize();
  const QelMath3x3Matrix projection(QelMathVector(1, 0, 0) - n[0] * n, QelMathVector(0, 1, 0) - n[1] * n,
                                    QelMathVector(0, 0, 1) - n[2] * n);
  EXPECT_EQ(projection.GetInverse(inverse), 1);
  // The refused call must not have touched the inverse of m found above.
  EXPECT_NEAR((m * inverse)(0, 0), 1, 1e-14);

  const QelMath2x2Matrix m2({1, 2}, {3, 4});
  QelMath2x2Matrix inverse2;
  ASSERT_EQ(m2.GetInverse(inverse2), 0);
  const QelMath2x2Matrix one2 = m2 * inverse2;
  for (int i = 0; i < 4; ++i) EXPECT_NEAR(one2(i / 2, i % 2), i % 3 == 0, 1e-15);
  EXPECT_EQ(QelMath2x2Matrix({0.1, 0.3}, {0.2, 0.6}).GetInverse(inverse2), 1);
  EXPECT_EQ(QelMath2x2Matrix({1, 2}, {3, 4}, 1)(0, 1), 2);  // from rows
}

TEST(QelMathMatrixTest, EigenvaluesOfTheMapsOfAModeler) {
  const double c = std::cos(0.7), s = std::sin(0.7);
  const QelMath3x3Matrix turn({c, s, 0}, {-s, c, 0}, {0, 0, 1});
  const QelMath3x3Matrix tilt({1, 0, 0}, {0, c, s}, {0, -s, c});
  const QelMath3x3Matrix frame = turn * tilt;  // hides the axes
  // The frame is a rotation, so its transpose is its inverse, and frame * d * back keeps the
  // eigenvalues of d.
  const QelMath3x3Matrix back = frame.GetTransposed();
  const auto diagonal = [](double a, double b, double d) {
    return QelMath3x3Matrix({a, 0, 0}, {0, b, 0}, {0, 0, d});
  };
  const struct {
    const char* name;
    QelMath3x3Matrix m;
    int count;
    // Magnitudes in the order returned: real eigenvalues come first, falling in magnitude. With
    // count 1 the complex pair follows by its modulus, so the screw gives 0.1, 2, 2.
    double values[3];
  } cases[] = {{"identity", diagonal(1, 1, 1), 3, {1, 1, 1}},
               {"zero", diagonal(0, 0, 0), 3, {0, 0, 0}},
               {"mirror", frame * diagonal(1, -1, 1) * back, 3, {1, 1, 1}},
               {"unequal scaling", frame * diagonal(-1, 0.5, 3) * back, 3, {3, 1, 0.5}},
               {"projection", frame * diagonal(2, 2, 0) * back, 3, {2, 2, 0}},
               {"rotation scaled by 3", frame * turn * diagonal(3, 3, 3) * back, 1, {3, 3, 3}},
               {"screw with unequal scaling", frame * turn * diagonal(2, 2, 0.1) * back, 1, {0.1, 2, 2}},
               {"shear", QelMath3x3Matrix({1, 0, 0}, {5, 1, 0}, {0, 0, 1}), 3, {1, 1, 1}},
               {"triangular", QelMath3x3Matrix({1, 0, 0}, {5, 2, 0}, {-4, 7, 3}), 3, {3, 2, 1}}};
  for (const auto& [name, m, count, expected] : cases) {
    double values[3];
    QelMathVector vectors[3];
    ASSERT_EQ(m.EigenVectors(values, vectors), count) << name;
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(std::abs(values[i]), expected[i], 1e-13) << name << ' ' << i;
    for (int i = 0; i < count; ++i) {
      EXPECT_NEAR(vectors[i].Norm(), 1, 1e-15) << name << ' ' << i;
      EXPECT_NEAR((m * vectors[i] - values[i] * vectors[i]).Norm(), 0, 1e-13) << name << ' ' << i;
    }
  }
}

TEST(QelMathMatrixTest, EqualEigenvaluesStillGiveThreeAxes) {
  const QelMathVector n(2.0 / 3, -2.0 / 3, 1.0 / 3);  // mirror at the plane of this normal
  const QelMath3x3Matrix mirror(QelMathVector(1, 0, 0) - 2 * n[0] * n, QelMathVector(0, 1, 0) - 2 * n[1] * n,
                                QelMathVector(0, 0, 1) - 2 * n[2] * n);
  double values[3];
  QelMathVector v[3];
  ASSERT_EQ(mirror.EigenVectors(values, v), 3);
  // The eigenvalues are 1, 1 and -1. Three unit vectors span the volume 1 only if they are
  // mutually perpendicular, so the two vectors of the double value must not coincide.
  EXPECT_NEAR(std::abs((v[0] ^ v[1]) * v[2]), 1, 1e-14);
}
