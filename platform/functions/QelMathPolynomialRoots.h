#pragma once

// The places in [low, high] where the polynomial with the coefficients c (constant first, degree up to 255)
// changes its sign or is exactly zero, in increasing order; returns their number, at most the degree. `roots`
// has room for degree + 1 numbers. A constant polynomial has none.
int QelMathPolynomialRoots(int degree, const double* c, double low, double high, double* roots);
