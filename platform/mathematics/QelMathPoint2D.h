/*
 * Gives points in two coordinates their arithmetic: subtracting points yields a vector, and adding
 * or subtracting a vector moves a point. Both distances go through the subtraction of points.
 */
#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector2D.h"

// A point of a plane or of a surface's parameter space. Exactly two doubles.
class QEL_EXPORT QelMathPoint2D {
 public:
  constexpr QelMathPoint2D() = default;
  constexpr QelMathPoint2D(double x, double y) : _coord{x, y} {}

  constexpr double GetX() const { return _coord[0]; }
  constexpr double GetY() const { return _coord[1]; }
  constexpr void SetCoord(double x, double y) { *this = QelMathPoint2D(x, y); }
  // The index is not checked; it has to be 0 or 1.
  constexpr double operator[](int i) const { return _coord[i]; }
  constexpr double& operator[](int i) { return _coord[i]; }

  constexpr double SquareDistanceTo(const QelMathPoint2D& p) const;
  double DistanceTo(const QelMathPoint2D& p) const;

 private:
  double _coord[2]{};
};

constexpr QelMathVector2D operator-(const QelMathPoint2D& p, const QelMathPoint2D& q) {
  return {p.GetX() - q.GetX(), p.GetY() - q.GetY()};
}
constexpr QelMathPoint2D operator+(const QelMathPoint2D& p, const QelMathVector2D& v) {
  return {p.GetX() + v.GetX(), p.GetY() + v.GetY()};
}
constexpr QelMathPoint2D operator-(const QelMathPoint2D& p, const QelMathVector2D& v) {
  return {p.GetX() - v.GetX(), p.GetY() - v.GetY()};
}
constexpr QelMathPoint2D midpoint(const QelMathPoint2D& p, const QelMathPoint2D& q) {
  return {(p.GetX() + q.GetX()) / 2, (p.GetY() + q.GetY()) / 2};
}

// Saves the square root where distances are only compared: for (1, 1) and (4, 5) it gives 25,
// against a distance of 5. A bound has to be squared too.
constexpr double QelMathPoint2D::SquareDistanceTo(const QelMathPoint2D& p) const {
  return (*this - p).SquareNorm();
}
inline double QelMathPoint2D::DistanceTo(const QelMathPoint2D& p) const { return (*this - p).Norm(); }
