/*
 * Offers one name, SameData, for comparing functions and deformations. The static type of the
 * pointers picks the overload: pointers to the base class lead to a search for the real class,
 * while pointers to a concrete class go straight to its data. The two routes meet again further
 * down, since functions held inside others are compared by this same set of overloads. A false
 * return ends the comparison, with the reason in the result.
 */
#pragma once

#include "platform/objects/QelCompareResult.h"

class QelMathAngleFromUVX;
class QelMathArctanCosX;
class QelMathCombinationX;
class QelMathConicDeformation;
class QelMathCylindricDeformation;
class QelMathCylindricDeformation2D;
class QelMathDefinitionMemoryX;
class QelMathFractionX;
class QelMathFunctionX;
class QelMathHyperbolicX;
class QelMathPeriodicX;
class QelMathPiecewiseX;
class QelMathPolynomX;
class QelMathScaleFunctionX;
class QelMathSingleMemoryX;
class QelMathTrigonometricX;

// The comparison of functions by what defines them, down to the functions that they are made of. A missing
// function is an error.

// Functions of any kind. Different kinds differ; within one kind, functions of different classes, and those
// whose definition can't be read, are not comparable.
QEL_EXPORT bool SameData(const QelMathFunctionX* first, const QelMathFunctionX* second, double tolerance,
                         QelCompareResult& result);

// From here on the overloads do not check the class: an object of a derived class is compared by
// the data of the class in the signature alone.
QEL_EXPORT bool SameData(const QelMathScaleFunctionX* first, const QelMathScaleFunctionX* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathPolynomX* first, const QelMathPolynomX* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathFractionX* first, const QelMathFractionX* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathTrigonometricX* first, const QelMathTrigonometricX* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathArctanCosX* first, const QelMathArctanCosX* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathAngleFromUVX* first, const QelMathAngleFromUVX* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathHyperbolicX* first, const QelMathHyperbolicX* second, double tolerance,
                         QelCompareResult& result);
// The order of the functions counts: a sum of f and g is not the same as a sum of g and f.
QEL_EXPORT bool SameData(const QelMathCombinationX* first, const QelMathCombinationX* second,
                         double tolerance, QelCompareResult& result);
// Two separate objects without pieces are an error, not the same.
QEL_EXPORT bool SameData(const QelMathPiecewiseX* first, const QelMathPiecewiseX* second, double tolerance,
                         QelCompareResult& result);
// Both must be made of exactly one function; another count is an error.
QEL_EXPORT bool SameData(const QelMathSingleMemoryX* first, const QelMathSingleMemoryX* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathDefinitionMemoryX* first, const QelMathDefinitionMemoryX* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathPeriodicX* first, const QelMathPeriodicX* second, double tolerance,
                         QelCompareResult& result);

// Deformations, without the affine maps before and after them.
QEL_EXPORT bool SameData(const QelMathConicDeformation* first, const QelMathConicDeformation* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathCylindricDeformation* first, const QelMathCylindricDeformation* second,
                         double tolerance, QelCompareResult& result);
// Needs two coefficients on each side, where the two overloads above need one; another number is
// an error.
QEL_EXPORT bool SameData(const QelMathCylindricDeformation2D* first,
                         const QelMathCylindricDeformation2D* second, double tolerance,
                         QelCompareResult& result);
