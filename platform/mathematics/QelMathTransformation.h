#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMath3x3Matrix.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPoint.h"

class QelKvoOutput;
class QelMathBox;
class QelMathLine;

// The affine map of space p -> M * p + t with any matrix, also that of a projection. The identity by default.
//
// The twelve coefficients are the matrix column by column, then the translation.
class QEL_EXPORT QelMathTransformation {
 public:
  constexpr QelMathTransformation() = default;
  constexpr QelMathTransformation(const QelMath3x3Matrix& matrix, const QelMathVector& translation)
      : _matrix(matrix), _vector(translation) {}
  constexpr explicit QelMathTransformation(const QelMathVector& translation) : _vector(translation) {}
  QelMathTransformation(double angle,
                        const QelMathLine& axis);  // rotation, right-handed about the line's direction
  constexpr QelMathTransformation(const QelMathPoint& center, double ratio)
      : _matrix({ratio, 0, 0}, {0, ratio, 0}, {0, 0, ratio}), _vector((1 - ratio) * (center - QelMathO)) {}

  void SetCoef(const double c[12]);
  void GetCoef(double c[12]) const;
  int GetCoefficients(double c[12]) const;  // 0; 1 and nothing written when one of them is no good number
  constexpr const QelMath3x3Matrix& GetMatrix() const { return _matrix; }
  constexpr const QelMathVector& GetVector() const { return _vector; }

  constexpr QelMathPoint operator*(const QelMathPoint& p) const;
  constexpr QelMathVector operator*(const QelMathVector& v) const {
    return _matrix * v;
  }  // the linear part only
  // A direction stays a unit vector.
  constexpr QelMathDirection operator*(const QelMathDirection& d) const {
    return QelMathDirection(_matrix * d);
  }
  // The frame's handedness follows the map, its directions stay unit vectors.
  QelMathAxis operator*(const QelMathAxis& axis) const;
  // The smallest box that holds the image of a box; an empty box stays empty.
  QelMathBox operator*(const QelMathBox& box) const;
  // The right-hand map first: (M * T) * p = M * (T * p).
  constexpr QelMathTransformation operator*(const QelMathTransformation& t) const {
    return {_matrix * t._matrix, _matrix * t._vector + _vector};
  }
  int GetInverse(QelMathTransformation& inverse) const;  // 0; 1 when singular, and the output stays as it is

  // All tests allow deviations of 1e-10, relative to the map's ratio. A ratio that near to 1 is given as
  // exactly 1.0. Outputs stay as they are when the answer is false.
  bool IsIdentity() const;
  bool IsTranslation(QelMathVector* t = nullptr) const;
  // M = ratio * 1 with a positive ratio, by which lengths can be multiplied. Ratio 1.0 means the identity: a
  // translation is no scaling.
  bool IsScaling(double* ratio = nullptr) const;
  bool IsScaling(QelMathPoint& center, double& ratio) const;
  bool IsIsometry() const;  // mirrors included
  // Lengths are multiplied by the ratio, which is positive for mirrors too.
  bool IsSimilitude(double* ratio = nullptr) const;
  bool IsReflection() const { return _matrix.GetDeterminant() < 0; }

  void Dump(QelKvoOutput& output) const;

 private:
  QelMath3x3Matrix _matrix;
  QelMathVector _vector;
};

constexpr QelMathPoint QelMathTransformation::operator*(const QelMathPoint& p) const {
  return QelMathO + (_matrix * (p - QelMathO) + _vector);
}
