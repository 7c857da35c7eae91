#pragma once

#include <vector>

#include "platform/framework/QelExport.h"

// B-spline mathematics on plain arrays. Flat knots are listed as often as their multiplicity; pole i of a
// curve of degree d belongs to the flat knots i … i + d + 1, so there are d + 1 more flat knots than poles.

// The d + 1 basis functions that are not zero on the arc [flatKnots[span], flatKnots[span + 1]], as
// polynomials in t = u − flatKnots[span]: row r holds the d + 1 coefficients, constant first, of the function
// of pole span − d + r. The arc must not be empty. Only the knots span − d + 1 … span + d are read.
QEL_EXPORT void ArcBasis(int degree, const double* flatKnots, int span, double* coefficients);

// The coefficients of the powers of u − at, up to the degree, of the polynomial with these Bezier ordinates
// over [0, 1]. They keep their digits for evaluation near `at`, the better the closer: an error of an
// ordinate grows to (1 + 2 |u − at|)^degree times its size.
QEL_EXPORT void BezierToTaylor(int degree, const double* ordinates, double at, double* coefficients);

// The same curve on [a, b] alone, clamped at both ends; a < b must overlap the curve's range, beyond which
// its first and last polynomial go on. A pole has `dimension` coordinates. For a surface take the poles
// across the direction together as one point: restrict the rows first, then the columns. Interior knots and
// the poles that only depend on them stay bit for bit.
QEL_EXPORT void Restrict(int degree, int dimension, const std::vector<double>& flatKnots,
                         const std::vector<double>& poles, double a, double b,
                         std::vector<double>& newFlatKnots, std::vector<double>& newPoles);

// The poles of the same arc alone, as a Bezier curve. Given are the degree + 1 poles that shape it and the
// 2 * degree flat knots around it, the inner two being its ends.
QEL_EXPORT std::vector<double> ArcToBezier(int degree, int dimension, const double* knots,
                                           const std::vector<double>& poles);
// The coefficients of the powers of u − m, constant first, m being the middle of the arc. They keep their
// digits on an arc of any length, also between knots that nearly meet.
QEL_EXPORT std::vector<double> ArcToPowers(int degree, int dimension, const double* knots,
                                           const std::vector<double>& poles);
