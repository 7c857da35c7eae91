/*
 * Fixes the degree at kDegree and leaves the coefficients, origin and evaluation to
 * QelMathPolynomX.
 */
#include "platform/functions/QelMathCubicX.h"

QelMathCubicX::QelMathCubicX(const double* coefficients, double origin)
    : QelMathFunctionClass(FixedDegree{kDegree}, coefficients, origin) {}

QelMathFunctionX* QelMathCubicX::Duplicate() const { return new QelMathCubicX(*this); }
