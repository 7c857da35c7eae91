#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathAttrList;
class QelMathAttrScaleOption;
class QelMathFunctionX;
class QelMathSetOfPointsND;
class QelSoftwareConfiguration;
class QelTolerance;

// Image, roots and extremes of functions of one variable.
//
// Attributes of the solvers, found by name: the tolerance object (QelMathAttrTolObject) and the powers of
// the model's scale for values and variable (QelMathAttrScaleOption, 1 and 1 without it). Values are equal
// within 1e-9, abscissae within 1e-3, each times its power of the scale.
//
// The output set has dimension 1. It is emptied and filled in increasing order.
//
// Options and configurations are accepted, without effect: the newest behaviour always holds.

enum QelMathDiagnostic : int {
  QelMathSolved = 0,               // the search was carried out; it may have found nothing
  QelMathInfinityOfSolutions = 2,  // the function is constant (for the solver: zero)
  QelMathNoSolution = 8            // missing function, unusable domain or values, or too much work
};

// The range of the function over an interval: it holds every value, up to rounding, and is exact for
// polynomials, trigonometric functions and piecewise and periodic functions of such. Otherwise each end is
// too wide by at most 0.1 % of the width or the length resolution, or by more where the search would take
// long or one function stands in another. Only the range of a function without interval value is an estimate.
QEL_EXPORT QelMathInterval ComputeOptimalImageFunctionX(const QelMathFunctionX* function,
                                                        const QelMathInterval& x,
                                                        const QelTolerance& tolerance,
                                                        const QelMathAttrScaleOption* scale, int option,
                                                        QelSoftwareConfiguration* configuration);

// The roots on a closed domain, which may be infinite for a polynomial. A point where the function touches
// zero is one root.
QEL_EXPORT QelMathDiagnostic SolveFunctionX(const QelMathFunctionX* function, const QelMathInterval& domain,
                                            QelMathSetOfPointsND& solutions,
                                            const QelMathAttrList* attributes, int option,
                                            QelSoftwareConfiguration* configuration);

// The local minima (maxima) on a closed domain, its ends included. A constant function answers the middle.
// Further attributes: "AbsoluteExtremum" (string) for the lowest point alone, "InteriorExtremum" (string) to
// leave out the ends, "LimitValue" (double) for minima with a value below it (maxima above it).
QEL_EXPORT QelMathDiagnostic MinimizeFunctionX(const QelMathFunctionX* function,
                                               const QelMathInterval& domain, QelMathSetOfPointsND& points,
                                               const QelMathAttrList* attributes,
                                               QelSoftwareConfiguration* configuration);
QEL_EXPORT QelMathDiagnostic MaximizeFunctionX(const QelMathFunctionX* function,
                                               const QelMathInterval& domain, QelMathSetOfPointsND& points,
                                               const QelMathAttrList* attributes,
                                               QelSoftwareConfiguration* configuration);
