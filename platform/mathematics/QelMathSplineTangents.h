#pragma once

#include "platform/framework/QelExport.h"

// The tangents, at n increasing parameters, of the twice continuously differentiable cubic spline through the
// values of one coordinate. Given end tangents are kept; where one is missing (null) the second derivative
// vanishes. A periodic spline ends with the value, tangent and second derivative that it starts with.
QEL_EXPORT void QelMathSplineTangents(int n, const double* parameters, const double* values,
                                      const double* firstTangent, const double* lastTangent, bool periodic,
                                      double* tangents);
