/*
 * Bends a plane section onto a circle and back in closed form, for points with derivatives and for
 * boxes of intervals. The point versions fill the value, then first and second derivatives as far
 * as the order asks; second ones stand in the order xx, xz, zz. The interval versions follow the
 * same formulas in interval arithmetic. No state is kept, and the radius must not be 0, since
 * folding divides by it.
 */
#include "platform/mathematics/QelMathCylinderMap.h"

#include <cmath>

#include "platform/mathematics/QelMathArctangent.h"

// With R = 2 the point (pi, 0) turns by pi / 2 and lands at (2, -2).
QelMathPlaneMapValue QelMathCylinderMap::Fold(double radius, double x, double z, int order) {
  const double sine = std::sin(x / radius), cosine = std::cos(x / radius);
  const double height = radius + z;

  QelMathPlaneMapValue map;
  map.value[0] = height * sine;
  map.value[1] = height * cosine - radius;
  if (order >= 1) {
    const double stretch = 1.0 + z / radius;
    map.first[0][0] = stretch * cosine;
    map.first[0][1] = sine;
    map.first[1][0] = -stretch * sine;
    map.first[1][1] = cosine;
  }
  if (order >= 2) {
    // Both values are linear in z, so the zz entries aren't assigned.
    map.second[0][0] = -height * sine / (radius * radius);
    map.second[0][1] = cosine / radius;
    map.second[1][0] = -height * cosine / (radius * radius);
    map.second[1][1] = -sine / radius;
  }
  return map;
}

QelMathPlaneMapValue QelMathCylinderMap::Unfold(double radius, double x, double z, double arctanLimit,
                                                int order) {
  // With R = -2 the origin has w = -2; the sign makes that 2, so the angle is 0 and the second
  // value is -2 + 2 = 0. Without it the origin would unfold half a turn away.
  const double sign = radius < 0.0 ? -1.0 : 1.0;
  const double w = z + radius;
  const double square = x * x + w * w, distance = std::sqrt(square);

  QelMathPlaneMapValue map;
  map.value[0] = radius * QelMathArctangent(sign * x, sign * w, arctanLimit);
  map.value[1] = sign * distance - radius;
  if (distance == 0.0) return map;  // on the cylinder's axis the derivatives have no limit
  if (order >= 1) {
    map.first[0][0] = radius * w / square;
    map.first[0][1] = -radius * x / square;
    map.first[1][0] = sign * x / distance;
    map.first[1][1] = sign * w / distance;
  }
  if (order >= 2) {
    const double fourth = square * square, cube = square * distance;
    map.second[0][0] = -2.0 * radius * x * w / fourth;
    map.second[0][1] = radius * (x * x - w * w) / fourth;
    map.second[0][2] = 2.0 * radius * x * w / fourth;
    map.second[1][0] = sign * w * w / cube;
    map.second[1][1] = -sign * x * w / cube;
    map.second[1][2] = sign * x * x / cube;
  }
  return map;
}

void QelMathCylinderMap::Fold(double radius, const QelMathInterval& x, const QelMathInterval& z,
                              QelMathInterval out[2]) {
  const QelMathInterval angle = x * (1.0 / radius), height = z + radius;
  out[0] = height * sin(angle);
  out[1] = height * cos(angle) - radius;
}

// x must not refer to out[0], which is written before x is read again for the distance.
void QelMathCylinderMap::Unfold(double radius, const QelMathInterval& x, const QelMathInterval& z,
                                double arctanLimit, QelMathInterval out[2]) {
  const double sign = radius < 0.0 ? -1.0 : 1.0;
  const QelMathInterval w = z + radius;
  out[0] = radius * QelMathArctangent(sign * x, sign * w, arctanLimit);
  out[1] = sign * sqrt(square(x) + square(w)) - radius;
}

void QelMathCylinderMap::FoldSlopes(double radius, const QelMathInterval& x, const QelMathInterval& z,
                                    QelMathInterval out[2][2]) {
  const QelMathInterval angle = x * (1.0 / radius), stretch = z * (1.0 / radius) + 1.0;
  const QelMathInterval sine = sin(angle), cosine = cos(angle);
  out[0][0] = stretch * cosine;
  out[0][1] = sine;
  out[1][0] = -(stretch * sine);
  out[1][1] = cosine;
}

void QelMathCylinderMap::UnfoldSlopes(double radius, const QelMathInterval& x, const QelMathInterval& z,
                                      QelMathInterval out[2][2]) {
  const double sign = radius < 0.0 ? -1.0 : 1.0;
  const QelMathInterval w = z + radius, square = ::square(x) + ::square(w);
  // For a box that reaches the axis, square holds 0 and both quotients give the whole line.
  // Multiplying x and w by them as if independent can widen the ranges.
  const QelMathInterval ofAngle = radius * (1.0 / square), ofDistance = sign * (1.0 / sqrt(square));
  out[0][0] = w * ofAngle;
  out[0][1] = -(x * ofAngle);
  out[1][0] = x * ofDistance;
  out[1][1] = w * ofDistance;
}
