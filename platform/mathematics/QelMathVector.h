#pragma once

#include <cmath>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathConstants.h"

// A vector of space. Exactly three doubles: an array of vectors can be read as an array of coordinates.
class QEL_EXPORT QelMathVector {
 public:
  constexpr QelMathVector() = default;
  constexpr QelMathVector(double x, double y, double z) : _coord{x, y, z} {}

  constexpr double GetX() const { return _coord[0]; }
  constexpr double GetY() const { return _coord[1]; }
  constexpr double GetZ() const { return _coord[2]; }
  constexpr void SetCoord(double x, double y, double z) { *this = QelMathVector(x, y, z); }
  constexpr double operator[](int i) const { return _coord[i]; }
  constexpr double& operator[](int i) { return _coord[i]; }

  constexpr QelMathVector& operator+=(const QelMathVector& v);
  constexpr QelMathVector& operator-=(const QelMathVector& v);
  constexpr QelMathVector& operator*=(double factor);
  constexpr QelMathVector& operator/=(double divisor);

  constexpr double SquareNorm() const {
    return _coord[0] * _coord[0] + _coord[1] * _coord[1] + _coord[2] * _coord[2];
  }
  double Norm() const { return std::sqrt(SquareNorm()); }

  // The unit-vector rule of the whole library: a vector whose squared norm is exactly 1 stays as it is, a
  // zero vector becomes (1, 0, 0), any other is divided by its norm.
  constexpr void Normalize();

  // The sine, respectively the cosine, of the angle between the two is at most 1e-8, whatever their senses. A
  // zero vector is parallel and orthogonal to everything.
  constexpr bool IsParallel(const QelMathVector& v) const;
  constexpr bool IsOrthogonal(const QelMathVector& v) const;

  // Exact for small angles too; 0 when one of the vectors is zero.
  double GetAngleTo(const QelMathVector& v) const;  // in [0, pi]
  double GetAngleTo(const QelMathVector& v,
                    const QelMathVector& about) const;  // positive about the axis, in [0, 2 pi)

  // Splits the vector into its component along a direction of any length and the rest, which is orthogonal to
  // it.
  void OrthoComponents(const QelMathVector& dir, QelMathVector& along, QelMathVector& rest) const;

 private:
  double _coord[3]{};
};

constexpr QelMathVector operator+(const QelMathVector& a, const QelMathVector& b) {
  return {a.GetX() + b.GetX(), a.GetY() + b.GetY(), a.GetZ() + b.GetZ()};
}
constexpr QelMathVector operator-(const QelMathVector& a, const QelMathVector& b) {
  return {a.GetX() - b.GetX(), a.GetY() - b.GetY(), a.GetZ() - b.GetZ()};
}
constexpr QelMathVector operator-(const QelMathVector& v) { return {-v.GetX(), -v.GetY(), -v.GetZ()}; }
constexpr QelMathVector operator*(const QelMathVector& v, double factor) {
  return {v.GetX() * factor, v.GetY() * factor, v.GetZ() * factor};
}
constexpr QelMathVector operator*(double factor, const QelMathVector& v) { return v * factor; }
constexpr QelMathVector operator/(const QelMathVector& v, double divisor) {
  return {v.GetX() / divisor, v.GetY() / divisor, v.GetZ() / divisor};
}

// Dot product.
constexpr double operator*(const QelMathVector& a, const QelMathVector& b) {
  return a.GetX() * b.GetX() + a.GetY() * b.GetY() + a.GetZ() * b.GetZ();
}

// Cross product. It binds weaker than every other arithmetic operator: put it in parentheses.
constexpr QelMathVector operator^(const QelMathVector& a, const QelMathVector& b) {
  return {a.GetY() * b.GetZ() - a.GetZ() * b.GetY(), a.GetZ() * b.GetX() - a.GetX() * b.GetZ(),
          a.GetX() * b.GetY() - a.GetY() * b.GetX()};
}

constexpr QelMathVector& QelMathVector::operator+=(const QelMathVector& v) { return *this = *this + v; }
constexpr QelMathVector& QelMathVector::operator-=(const QelMathVector& v) { return *this = *this - v; }
constexpr QelMathVector& QelMathVector::operator*=(double factor) { return *this = *this * factor; }
constexpr QelMathVector& QelMathVector::operator/=(double divisor) { return *this = *this / divisor; }

constexpr void QelMathVector::Normalize() {
  const double square = SquareNorm();
  if (square == 1.0) return;
  if (square == 0.0)
    *this = QelMathVector(1, 0, 0);
  else
    *this /= std::sqrt(square);
}

constexpr bool QelMathVector::IsParallel(const QelMathVector& v) const {
  return (*this ^ v).SquareNorm() <= 1e-16 * SquareNorm() * v.SquareNorm();
}

constexpr bool QelMathVector::IsOrthogonal(const QelMathVector& v) const {
  const double dot = *this * v;
  return dot * dot <= 1e-16 * SquareNorm() * v.SquareNorm();
}

inline double QelMathVector::GetAngleTo(const QelMathVector& v) const {
  return std::atan2((*this ^ v).Norm(), *this * v + 0.0);  // -0.0 would be a half turn
}

inline double QelMathVector::GetAngleTo(const QelMathVector& v, const QelMathVector& about) const {
  const double angle = GetAngleTo(v);
  if (!((*this ^ v) * about < 0)) return angle;
  const double complement = Qel2PI - angle;
  return complement >= Qel2PI ? 0 : complement;
}

inline void QelMathVector::OrthoComponents(const QelMathVector& dir, QelMathVector& along,
                                           QelMathVector& rest) const {
  const QelMathVector vector = *this;  // the outputs may be this vector
  QelMathVector unit = dir;
  unit.Normalize();
  along = (vector * unit) * unit;
  rest = vector - along;
}
