#pragma once

#include <cmath>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathConstants.h"

// A vector of a plane or of a surface's parameter space. Exactly two doubles.
class QEL_EXPORT QelMathVector2D {
 public:
  constexpr QelMathVector2D() = default;
  constexpr QelMathVector2D(double x, double y) : _coord{x, y} {}

  constexpr double GetX() const { return _coord[0]; }
  constexpr double GetY() const { return _coord[1]; }
  constexpr void SetCoord(double x, double y) { *this = QelMathVector2D(x, y); }
  constexpr double operator[](int i) const { return _coord[i]; }
  constexpr double& operator[](int i) { return _coord[i]; }

  constexpr QelMathVector2D& operator+=(const QelMathVector2D& v);
  constexpr QelMathVector2D& operator-=(const QelMathVector2D& v);
  constexpr QelMathVector2D& operator*=(double factor);
  constexpr QelMathVector2D& operator/=(double divisor);

  constexpr double SquareNorm() const { return _coord[0] * _coord[0] + _coord[1] * _coord[1]; }
  double Norm() const { return std::sqrt(SquareNorm()); }

  // As for vectors of space; a zero vector becomes (1, 0).
  constexpr void Normalize();
  constexpr bool IsParallel(const QelMathVector2D& v) const;
  constexpr bool IsOrthogonal(const QelMathVector2D& v) const;

  double GetAngleTo(const QelMathVector2D& v) const;          // in [0, pi]
  double GetOrientedAngleTo(const QelMathVector2D& v) const;  // counted from x towards y, in [0, 2 pi)

  void OrthoComponents(const QelMathVector2D& dir, QelMathVector2D& along, QelMathVector2D& rest) const;

 private:
  double _coord[2]{};
};

// The arc that runs from the direction of a through that of m to that of b: sense 1 when it turns from x
// towards y, -1 when it turns the other way, 0 when m is zero or points along b. Its sector is always given
// as start <= end, in radians from the x axis, with start in [0, 2 pi): an arc of sense -1 starts at b.
QEL_EXPORT void QelMathVectorsToAngles(const QelMathVector2D& a, const QelMathVector2D& m,
                                       const QelMathVector2D& b, double& start, double& end, int& sense);

constexpr QelMathVector2D operator+(const QelMathVector2D& a, const QelMathVector2D& b) {
  return {a.GetX() + b.GetX(), a.GetY() + b.GetY()};
}
constexpr QelMathVector2D operator-(const QelMathVector2D& a, const QelMathVector2D& b) {
  return {a.GetX() - b.GetX(), a.GetY() - b.GetY()};
}
constexpr QelMathVector2D operator-(const QelMathVector2D& v) { return {-v.GetX(), -v.GetY()}; }
constexpr QelMathVector2D operator*(const QelMathVector2D& v, double factor) {
  return {v.GetX() * factor, v.GetY() * factor};
}
constexpr QelMathVector2D operator*(double factor, const QelMathVector2D& v) { return v * factor; }
constexpr QelMathVector2D operator/(const QelMathVector2D& v, double divisor) {
  return {v.GetX() / divisor, v.GetY() / divisor};
}

// Dot product.
constexpr double operator*(const QelMathVector2D& a, const QelMathVector2D& b) {
  return a.GetX() * b.GetX() + a.GetY() * b.GetY();
}

// Cross product: positive when b lies on the side to which x turns towards y.
constexpr double operator^(const QelMathVector2D& a, const QelMathVector2D& b) {
  return a.GetX() * b.GetY() - a.GetY() * b.GetX();
}

constexpr QelMathVector2D& QelMathVector2D::operator+=(const QelMathVector2D& v) { return *this = *this + v; }
constexpr QelMathVector2D& QelMathVector2D::operator-=(const QelMathVector2D& v) { return *this = *this - v; }
constexpr QelMathVector2D& QelMathVector2D::operator*=(double factor) { return *this = *this * factor; }
constexpr QelMathVector2D& QelMathVector2D::operator/=(double divisor) { return *this = *this / divisor; }

constexpr void QelMathVector2D::Normalize() {
  const double square = SquareNorm();
  if (square == 1.0) return;
  if (square == 0.0)
    *this = QelMathVector2D(1, 0);
  else
    *this /= std::sqrt(square);
}

constexpr bool QelMathVector2D::IsParallel(const QelMathVector2D& v) const {
  const double cross = *this ^ v;
  return cross * cross <= 1e-16 * SquareNorm() * v.SquareNorm();
}

constexpr bool QelMathVector2D::IsOrthogonal(const QelMathVector2D& v) const {
  const double dot = *this * v;
  return dot * dot <= 1e-16 * SquareNorm() * v.SquareNorm();
}

inline double QelMathVector2D::GetAngleTo(const QelMathVector2D& v) const {
  return std::atan2(std::abs(*this ^ v), *this * v + 0.0);  // -0.0 would be a half turn
}

inline double QelMathVector2D::GetOrientedAngleTo(const QelMathVector2D& v) const {
  const double angle = GetAngleTo(v);
  if (!((*this ^ v) < 0)) return angle;
  const double complement = Qel2PI - angle;
  return complement >= Qel2PI ? 0 : complement;
}

inline void QelMathVector2D::OrthoComponents(const QelMathVector2D& dir, QelMathVector2D& along,
                                             QelMathVector2D& rest) const {
  const QelMathVector2D vector = *this;  // the outputs may be this vector
  QelMathVector2D unit = dir;
  unit.Normalize();
  along = (vector * unit) * unit;
  rest = vector - along;
}
