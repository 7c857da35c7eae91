#pragma once

class QelMathFunctionX;

// Sums and compositions that are polynomials or trigonometric functions again: new functions that refer to
// nothing, or null when there is no closed form.

// Polynomials of one origin, those of degree 1 and less having any; or trigonometric functions of one
// frequency together with constants.
QelMathFunctionX* QelMathClosedCombination(int n, const QelMathFunctionX* const* functions,
                                           const double* coefficients, double constant);
// A polynomial or a trigonometric function of a polynomial of degree 1 and less.
QelMathFunctionX* QelMathClosedComposition(const QelMathFunctionX& outer, const QelMathFunctionX& inner);
