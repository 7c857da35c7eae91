/*
 * Keeps points apart from vectors through the operators: the difference of two points is a vector,
 * and a point moved by a vector is a point. Distances are built on that difference and leave the
 * length to the vector.
 */
#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector.h"

// A point of space. Exactly three doubles: an array of points can be read as an array of coordinates.
class QEL_EXPORT QelMathPoint {
 public:
  constexpr QelMathPoint() = default;
  constexpr QelMathPoint(double x, double y, double z) : _coord{x, y, z} {}

  constexpr double GetX() const { return _coord[0]; }
  constexpr double GetY() const { return _coord[1]; }
  constexpr double GetZ() const { return _coord[2]; }
  constexpr void SetCoord(double x, double y, double z) { *this = QelMathPoint(x, y, z); }
  constexpr double operator[](int i) const { return _coord[i]; }
  constexpr double& operator[](int i) { return _coord[i]; }

  // Defined after the class, because it needs the difference of two points, which is declared
  // there.
  constexpr double SquareDistanceTo(const QelMathPoint& p) const;
  double DistanceTo(const QelMathPoint& p) const;

 private:
  // The braces make a default point the origin. A further member or a virtual function would break
  // reading an array of points as doubles.
  double _coord[3]{};
};

inline constexpr QelMathPoint QelMathO{0, 0, 0};

constexpr QelMathVector operator-(const QelMathPoint& p, const QelMathPoint& q) {
  return {p.GetX() - q.GetX(), p.GetY() - q.GetY(), p.GetZ() - q.GetZ()};
}
constexpr QelMathPoint operator+(const QelMathPoint& p, const QelMathVector& v) {
  return {p.GetX() + v.GetX(), p.GetY() + v.GetY(), p.GetZ() + v.GetZ()};
}
constexpr QelMathPoint operator-(const QelMathPoint& p, const QelMathVector& v) {
  return {p.GetX() - v.GetX(), p.GetY() - v.GetY(), p.GetZ() - v.GetZ()};
}
// Works on the coordinates, as two points have no sum here.
constexpr QelMathPoint midpoint(const QelMathPoint& p, const QelMathPoint& q) {
  return {(p.GetX() + q.GetX()) / 2, (p.GetY() + q.GetY()) / 2, (p.GetZ() + q.GetZ()) / 2};
}

constexpr double QelMathPoint::SquareDistanceTo(const QelMathPoint& p) const {
  return (*this - p).SquareNorm();
}
inline double QelMathPoint::DistanceTo(const QelMathPoint& p) const { return (*this - p).Norm(); }
