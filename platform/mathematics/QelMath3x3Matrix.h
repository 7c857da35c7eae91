#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector.h"

// A linear map of space, kept as the images of the three unit vectors (its columns). The identity by default.
class QEL_EXPORT QelMath3x3Matrix {
 public:
  constexpr QelMath3x3Matrix() = default;
  constexpr QelMath3x3Matrix(const QelMathVector& c1, const QelMathVector& c2, const QelMathVector& c3)
      : _column{c1, c2, c3} {}

  constexpr double operator()(int row, int column) const { return _column[column][row]; }
  constexpr double& operator()(int row, int column) { return _column[column][row]; }
  constexpr const QelMathVector& GetColumn(int column) const { return _column[column]; }

  constexpr QelMathVector operator*(const QelMathVector& v) const {
    return _column[0] * v.GetX() + _column[1] * v.GetY() + _column[2] * v.GetZ();
  }
  constexpr QelMath3x3Matrix operator*(const QelMath3x3Matrix& m) const {
    return {*this * m._column[0], *this * m._column[1], *this * m._column[2]};
  }

  constexpr QelMath3x3Matrix GetTransposed() const {
    return {{_column[0].GetX(), _column[1].GetX(), _column[2].GetX()},
            {_column[0].GetY(), _column[1].GetY(), _column[2].GetY()},
            {_column[0].GetZ(), _column[1].GetZ(), _column[2].GetZ()}};
  }
  constexpr double GetDeterminant() const { return (_column[0] ^ _column[1]) * _column[2]; }
  int GetInverse(QelMath3x3Matrix& inverse) const;  // 0; 1 when singular, and the output stays as it is

  // The number of real eigenvalues. 3: all of them with unit vectors, the largest absolute value first. 1:
  // the real one and its vector come first; the two other values hold the modulus of the complex pair, and
  // the two other vectors stay as they are.
  int EigenVectors(double values[3], QelMathVector vectors[3]) const;

 private:
  QelMathVector _column[3]{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
};
