#pragma once

#include "platform/framework/QelExport.h"

// Polynomials from their values (p), slopes (d) and second derivatives (s) at both ends of an arc of length
// h. Coefficients come constant term first. A collapsed arc (h = 0) gives the start's Taylor polynomial.

// Four coefficients in w on [0, h].
inline void QelMathPointsToCubic(double p0, double d0, double p1, double d1, double h, double* c) {
  c[0] = p0;
  c[1] = d0;
  c[2] = c[3] = 0.0;
  if (h == 0.0) return;
  const double perLength = 1.0 / h, chord = (p1 - p0) / h;  // divided, it is exact for a straight line
  c[2] = (3.0 * chord - 2.0 * d0 - d1) * perLength;
  c[3] = (d0 + d1 - 2.0 * chord) * (perLength * perLength);
}

// Six coefficients in w on [0, h].
inline void QelMathHermiteQuintic(double p0, double d0, double s0, double p1, double d1, double s1, double h,
                                  double* c) {
  c[0] = p0;
  c[1] = d0;
  c[2] = 0.5 * s0;
  c[3] = c[4] = c[5] = 0.0;
  if (h == 0.0) return;
  // What the start's Taylor polynomial misses at the end, brought to the size of slopes.
  const double perLength = 1.0 / h, square = perLength * perLength;
  const double a = (p1 - p0) / h - d0 - 0.5 * s0 * h;
  const double b = d1 - d0 - s0 * h;
  const double s = (s1 - s0) * h;
  c[3] = (10.0 * a - 4.0 * b + 0.5 * s) * square;
  c[4] = (-15.0 * a + 7.0 * b - s) * (square * perLength);
  c[5] = (6.0 * a - 3.0 * b + 0.5 * s) * (square * square);
}

// The same polynomial in w - h / 2: better conditioned.
QEL_EXPORT void QelMathHermiteShiftedQuintic(double p0, double d0, double s0, double p1, double d1, double s1,
                                             double h, double* c);
