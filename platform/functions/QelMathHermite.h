#pragma once

#include "platform/framework/QelExport.h"

// Polynomials from their values (p), slopes (d) and second derivatives (s) at both ends of an arc of length
// h. Coefficients come constant term first. A collapsed arc (h = 0) gives the start's Taylor polynomial.

// Four coefficients in w on [0, h].
QEL_EXPORT void QelMathPointsToCubic(double p0, double d0, double p1, double d1, double h, double* c);
// Six coefficients in w on [0, h].
QEL_EXPORT void QelMathHermiteQuintic(double p0, double d0, double s0, double p1, double d1, double s1,
                                      double h, double* c);
// The same polynomial in w - h / 2: better conditioned.
QEL_EXPORT void QelMathHermiteShiftedQuintic(double p0, double d0, double s0, double p1, double d1, double s1,
                                             double h, double* c);
