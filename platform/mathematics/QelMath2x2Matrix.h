#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector2D.h"

// A linear map of the plane, kept as the images of the two unit vectors (its columns). The identity by
// default.
class QEL_EXPORT QelMath2x2Matrix {
 public:
  constexpr QelMath2x2Matrix() = default;
  // From its columns, or from its rows when transposed is not 0.
  constexpr QelMath2x2Matrix(const QelMathVector2D& c1, const QelMathVector2D& c2, int transposed = 0)
      : _column{c1, c2} {
    if (transposed) *this = GetTransposed();
  }

  constexpr double operator()(int row, int column) const { return _column[column][row]; }
  constexpr double& operator()(int row, int column) { return _column[column][row]; }
  constexpr const QelMathVector2D& GetColumn(int column) const { return _column[column]; }

  constexpr QelMathVector2D operator*(const QelMathVector2D& v) const {
    return _column[0] * v.GetX() + _column[1] * v.GetY();
  }
  constexpr QelMath2x2Matrix operator*(const QelMath2x2Matrix& m) const {
    return {*this * m._column[0], *this * m._column[1]};
  }

  constexpr QelMath2x2Matrix GetTransposed() const {
    return {{_column[0].GetX(), _column[1].GetX()}, {_column[0].GetY(), _column[1].GetY()}};
  }
  constexpr double GetDeterminant() const { return _column[0] ^ _column[1]; }
  int GetInverse(QelMath2x2Matrix& inverse) const;  // 0; 1 when singular, and the output stays as it is

 private:
  QelMathVector2D _column[2]{{1, 0}, {0, 1}};
};
