#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMath2x2Matrix.h"
#include "platform/mathematics/QelMathPoint2D.h"

class QelKvoOutput;

// The affine map of a plane or of a surface's parameters u' = c0 u + c2 v + c4, v' = c1 u + c3 v + c5. The
// identity by default.
class QEL_EXPORT QelMathTransformation2D {
 public:
  constexpr QelMathTransformation2D() = default;
  constexpr QelMathTransformation2D(const QelMath2x2Matrix& matrix, const QelMathVector2D& translation)
      : _matrix(matrix), _vector(translation) {}
  constexpr explicit QelMathTransformation2D(const QelMathVector2D& translation) : _vector(translation) {}
  // The map that takes three points to three others. Points on one line define none: the result is the
  // translation that takes the first one to its image.
  QelMathTransformation2D(const QelMathPoint2D from[3], const QelMathPoint2D to[3]);

  constexpr void SetCoef(double c0, double c1, double c2, double c3, double c4, double c5) {
    *this = QelMathTransformation2D({{c0, c1}, {c2, c3}}, {c4, c5});
  }
  void GetCoef(double c[6]) const;
  constexpr const QelMath2x2Matrix& GetMatrix() const { return _matrix; }
  constexpr const QelMathVector2D& GetVector() const { return _vector; }
  constexpr void SetVector(const QelMathVector2D& translation) { _vector = translation; }

  constexpr QelMathPoint2D operator*(const QelMathPoint2D& p) const {
    return QelMathPoint2D() + (_matrix * (p - QelMathPoint2D()) + _vector);
  }
  constexpr QelMathVector2D operator*(const QelMathVector2D& v) const {
    return _matrix * v;
  }  // the linear part only
  // The right-hand map first.
  constexpr QelMathTransformation2D operator*(const QelMathTransformation2D& t) const {
    return {_matrix * t._matrix, _matrix * t._vector + _vector};
  }
  int GetInverse(
      QelMathTransformation2D& inverse) const;  // 0; 1 when singular, and the output stays as it is

  // All tests allow deviations of 1e-10, relative to the map's ratio. A ratio that near to 1 is given as
  // exactly 1.0.

  // The signed ratio is written whatever the answer: the root of the area ratio, negative when the map
  // reverses the orientation, 0 when it is singular.
  bool IsSimilitude(double* signedRatio = nullptr) const;
  // The matrix is a positive ratio times 1. Ratio 1.0 means the identity: a translation is no scaling. On
  // false the outputs stay as they are.
  bool IsScaling(QelMathPoint2D& center, double& ratio) const;
  bool IsIsometry() const;  // mirrors included
  // About one centre: neither the identity nor a translation. The angle, from u towards v, lies in [-pi, pi].
  bool IsRotation(QelMathPoint2D& center, double& angle) const;

  void Dump(QelKvoOutput& output) const;

 private:
  QelMath2x2Matrix _matrix;
  QelMathVector2D _vector;
};

// The identity, or with linearOnly a translation. Tolerances of the matrix and the translation: 1e-12 and
// 1e-10, or 1e-10 and 1e-8 when precise is 0. Whatever the answer, ratio is the root of the area ratio and
// orientation 1 or -1.
QEL_EXPORT bool IsIdentity2D(const QelMathTransformation2D& t, int precise, double* ratio = nullptr,
                             int* orientation = nullptr, bool linearOnly = false);
