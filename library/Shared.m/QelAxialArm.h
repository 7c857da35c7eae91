#pragma once

#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPoint.h"

// The way from a point of an axis to another point, or to all points of a box: its coordinates are numbers or
// intervals. The axis is a unit vector.
template <class Number>
struct QelAxialArm {
  const QelMathVector& z;
  const Number p[3];

  QelAxialArm(const QelMathPoint& origin, const QelMathVector& axis, const Number* point)
      : z(axis), p{point[0] - origin[0], point[1] - origin[1], point[2] - origin[2]} {}

  static double Square(double x) { return x * x; }
  static QelMathInterval Square(const QelMathInterval& x) { return square(x); }

  // Along the axis.
  Number GetHeight() const { return p[0] * z[0] + p[1] * z[1] + p[2] * z[2]; }
  // The squared distance from the axis.
  Number GetSquareRadius() const {
    return Square(p[2] * z[1] - p[1] * z[2]) + Square(p[0] * z[2] - p[2] * z[0]) +
           Square(p[1] * z[0] - p[0] * z[1]);
  }
};
