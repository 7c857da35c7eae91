#pragma once

#include "library/SurfaceKvo.m/Elementary/QelAngleSinCos.h"

// The circle that a torus is turned from: its distance r from the axis and its height h, with their
// derivatives up to the order, at the angle speed * v.
//   r = major + minor * cos(speed * v),    h = minor * sin(speed * v)
inline void QelEvalTorusSection(double major, double minor, double speed, double v, int order, double* r,
                                double* h) {
  const QelAngleSinCos angle(speed * v);
  double x = minor * angle.cosine, y = minor * angle.sine;
  for (int i = 0; i <= order; ++i) {
    r[i] = i == 0 ? major + x : x;
    h[i] = y;
    const double derivative = -speed * y;
    y = speed * x;
    x = derivative;
  }
}
