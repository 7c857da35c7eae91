#include "platform/mathematics/QelMath3x3Matrix.h"

#include <algorithm>
#include <utility>

#include "platform/mathematics/QelMath2x2Matrix.h"

namespace {

double Norm(const QelMath3x3Matrix& m) {
  return std::sqrt(m.GetColumn(0).SquareNorm() + m.GetColumn(1).SquareNorm() + m.GetColumn(2).SquareNorm());
}

}  // namespace

int QelMath3x3Matrix::GetInverse(QelMath3x3Matrix& inverse) const {
  const double determinant = GetDeterminant();
  const QelMath3x3Matrix cofactors(_column[1] ^ _column[2], _column[2] ^ _column[0], _column[0] ^ _column[1]);
  // A matrix of condition 1e14 is a singular one with rounding noise: no digit of its inverse would mean
  // anything.
  if (!(std::abs(determinant) > 1e-14 * Norm(*this) * Norm(cofactors))) return 1;
  inverse = QelMath3x3Matrix(cofactors._column[0] / determinant, cofactors._column[1] / determinant,
                             cofactors._column[2] / determinant)
                .GetTransposed();
  return 0;
}

namespace {

QelMath3x3Matrix Shifted(const QelMath3x3Matrix& m, double shift) {
  QelMath3x3Matrix result = m;
  for (int i = 0; i < 3; ++i) result(i, i) -= shift;
  return result;
}

// The real root of x^3 + p x + q that lies farthest from the two others. It is a simple one unless all are 0:
// the three add up to 0.
double FarthestRoot(double p, double q) {
  const double half = std::abs(q) / 2;
  const double third = p / 3;
  const double discriminant = half * half + third * third * third;
  double root;  // for q < 0
  if (discriminant >= 0) {
    const double s = std::cbrt(half + std::sqrt(discriminant));
    root = s == 0 ? 0 : s - third / s;
  } else {
    const double radius = std::sqrt(-third);
    root = 2 * radius * std::cos(std::acos(std::min(half / (radius * radius * radius), 1.0)) / 3);
  }
  root = q > 0 ? -root : root;
  for (int i = 0; i < 3; ++i) {
    const double slope = 3 * root * root + p;
    if (slope != 0) root -= ((root * root + p) * root + q) / slope;
  }
  return root;
}

// A unit vector that a singular matrix, the difference of terms of the given norm, maps to zero: orthogonal
// to all rows.
QelMathVector NullVector(const QelMath3x3Matrix& singular, double size) {
  const QelMath3x3Matrix rows = singular.GetTransposed();
  QelMathVector longest, longestRow;
  for (int i = 0; i < 3; ++i) {
    const QelMathVector cross = rows.GetColumn(i) ^ rows.GetColumn((i + 1) % 3);
    if (cross.SquareNorm() > longest.SquareNorm()) longest = cross;
    if (rows.GetColumn(i).SquareNorm() > longestRow.SquareNorm()) longestRow = rows.GetColumn(i);
  }
  if (longest.Norm() <= 1e-15 * size * size) {  // all rows are parallel
    const int axis = std::abs(longestRow.GetX()) < std::abs(longestRow.GetY()) ? 0 : 1;
    longest = longestRow ^ QelMathVector(axis == 0, axis == 1, 0);
  }
  longest.Normalize();
  return longest;
}

// A unit vector v with m v = value v, the given one when every vector is.
QelMathVector2D EigenVector(const QelMath2x2Matrix& m, double value, double noise,
                            const QelMathVector2D& any) {
  const QelMathVector2D row1(m(0, 0) - value, m(0, 1));
  const QelMathVector2D row2(m(1, 0), m(1, 1) - value);
  const QelMathVector2D& row = row1.SquareNorm() > row2.SquareNorm() ? row1 : row2;
  if (row.Norm() <= noise) return any;
  QelMathVector2D result(-row.GetY(), row.GetX());
  result.Normalize();
  return result;
}

}  // namespace

// One root of the characteristic polynomial is always real and well apart from the others. Its eigenvector is
// split off; the rest is a problem of the plane orthogonal to it, which is solved without loss of digits even
// when the two remaining eigenvalues are equal, as for mirrors and uniform scalings.
int QelMath3x3Matrix::EigenVectors(double values[3], QelMathVector vectors[3]) const {
  const double size = Norm(*this);
  const double mean = ((*this)(0, 0) + (*this)(1, 1) + (*this)(2, 2)) / 3;
  const QelMath3x3Matrix centred = Shifted(*this, mean);  // its eigenvalues add up to 0
  const double centredSize = Norm(centred);
  if (centredSize <= 1e-15 * size) {
    for (int i = 0; i < 3; ++i) {
      values[i] = mean;
      vectors[i] = QelMathVector(i == 0, i == 1, i == 2);
    }
    return 3;
  }

  const QelMath3x3Matrix square = centred * centred;
  const double p = -(square(0, 0) + square(1, 1) + square(2, 2)) / 2;
  const double first = FarthestRoot(p, -centred.GetDeterminant());
  const QelMathVector v = NullVector(Shifted(centred, first), centredSize);

  QelMathVector e1 = v ^ (std::abs(v.GetX()) < 0.6 ? QelMathVector(1, 0, 0) : QelMathVector(0, 1, 0));
  e1.Normalize();
  const QelMathVector e2 = v ^ e1;
  const QelMathVector image1 = centred * e1;
  const QelMathVector image2 = centred * e2;
  const QelMath2x2Matrix rest({image1 * e1, image1 * e2}, {image2 * e1, image2 * e2});
  const double middle = (rest(0, 0) + rest(1, 1)) / 2;
  const double half = (rest(0, 0) - rest(1, 1)) / 2;
  const double discriminant = half * half + rest(0, 1) * rest(1, 0);
  values[0] = mean + first;
  vectors[0] = v;
  // Equal eigenvalues of a sheared plane differ by the root of the rounding noise.
  if (discriminant < -1e-15 * centredSize * centredSize) {
    values[1] = values[2] = std::hypot(mean + middle, std::sqrt(-discriminant));
    return 1;
  }

  const double root = std::sqrt(std::max(discriminant, 0.0));
  const double noise = 1e-14 * size;
  for (int i = 1; i < 3; ++i) {
    const double value = middle + (i == 1 ? root : -root);
    const QelMathVector2D w = EigenVector(rest, value, noise, {double(i == 1), double(i == 2)});
    vectors[i] = w.GetX() * e1 + w.GetY() * e2;
    // Its image leaves the plane unless a component along v makes up for it.
    const double along = (centred * vectors[i]) * v;
    if (along != 0) vectors[i] = along * v + (value - first) * vectors[i];
    vectors[i].Normalize();
    values[i] = mean + value;
  }
  for (int i : {0, 1, 0}) {
    if (std::abs(values[i]) >= std::abs(values[i + 1])) continue;
    std::swap(values[i], values[i + 1]);
    std::swap(vectors[i], vectors[i + 1]);
  }
  return 3;
}
