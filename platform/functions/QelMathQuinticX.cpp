/*
 * Sets up polynomials of degree 5, with the degree fixed by the first constructor, through which
 * the other one goes too.
 */
#include "platform/functions/QelMathQuinticX.h"

#include "platform/functions/QelMathHermite.h"

QelMathQuinticX::QelMathQuinticX(const double* coefficients, double origin)
    : QelMathFunctionClass(FixedDegree{kDegree}, coefficients, origin) {}

QelMathQuinticX::QelMathQuinticX(double v0, double d0, double s0, double v1, double d1, double s1, double h)
    : QelMathQuinticX(nullptr, 0.5 * h) {
  // The coefficients belong to powers of x - h / 2, so h = 4 needs the origin 2 set above.
  double coefficients[kDegree + 1];
  QelMathHermiteShiftedQuintic(v0, d0, s0, v1, d1, s1, h, coefficients);
  SetCoefficients(coefficients);
}

QelMathFunctionX* QelMathQuinticX::Duplicate() const { return new QelMathQuinticX(*this); }
