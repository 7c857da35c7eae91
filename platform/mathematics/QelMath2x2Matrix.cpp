#include "platform/mathematics/QelMath2x2Matrix.h"

int QelMath2x2Matrix::GetInverse(QelMath2x2Matrix& inverse) const {
  const double determinant = GetDeterminant();
  // A matrix of condition 1e14 is a singular one with rounding noise: no digit of its inverse would mean
  // anything.
  if (!(std::abs(determinant) > 1e-14 * (_column[0].SquareNorm() + _column[1].SquareNorm()))) return 1;
  const QelMathVector2D row1 = QelMathVector2D(_column[1].GetY(), -_column[1].GetX()) / determinant;
  const QelMathVector2D row2 = QelMathVector2D(-_column[0].GetY(), _column[0].GetX()) / determinant;
  inverse = QelMath2x2Matrix(row1, row2, 1);
  return 0;
}
