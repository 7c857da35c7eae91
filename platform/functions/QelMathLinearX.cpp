/*
 * Builds a straight line as a polynomial of degree 1, with coefficients in rising powers.
 */
#include "platform/functions/QelMathLinearX.h"

QelMathLinearX::QelMathLinearX(double constant, double slope)
    : QelMathFunctionClass(FixedDegree{kDegree}, nullptr, 0.0) {
  const double coefficients[] = {constant, slope};
  SetCoefficients(coefficients);
}

// Evaluates, where GetScale reads a coefficient.
double QelMathLinearX::GetShift() const { return Eval(0.0); }

QelMathFunctionX* QelMathLinearX::Duplicate() const { return new QelMathLinearX(*this); }
