#pragma once

#include "platform/objects/QelCompareResult.h"

class QelMathAttrScaleOption;
class QelMathAxis;
class QelMathInterval;
class QelMathPoint;
class QelMathPoint2D;
class QelMathSetOfPointsND;
class QelMathTransformation;
class QelMathTransformation2D;
class QelMathVector;
class QelMathVector2D;

// The comparison of the values that geometric objects are made of, coordinate by coordinate.

QEL_EXPORT bool SameData(const QelMathPoint& first, const QelMathPoint& second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathPoint2D& first, const QelMathPoint2D& second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathVector& first, const QelMathVector& second, double tolerance,
                         QelCompareResult& result);  // directions too
QEL_EXPORT bool SameData(const QelMathVector2D& first, const QelMathVector2D& second, double tolerance,
                         QelCompareResult& result);
// Optional vectors: two that are absent are the same.
QEL_EXPORT bool SameData(const QelMathVector* first, const QelMathVector* second, double tolerance,
                         QelCompareResult& result);

QEL_EXPORT bool SameData(const QelMathAxis& first, const QelMathAxis& second, double tolerance,
                         QelCompareResult& result);
// All empty intervals are the same.
QEL_EXPORT bool SameData(const QelMathInterval& first, const QelMathInterval& second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathTransformation2D& first, const QelMathTransformation2D& second,
                         double tolerance, QelCompareResult& result);
// An error when a coefficient is no good number.
QEL_EXPORT bool SameData(const QelMathTransformation& first, const QelMathTransformation& second,
                         double tolerance, QelCompareResult& result);
// The powers of the model's scale; whether somebody has reviewed them makes no difference.
QEL_EXPORT bool SameData(const QelMathAttrScaleOption& first, const QelMathAttrScaleOption& second,
                         QelCompareResult& result);
// Optional sets. Both must have the dimension and the number of points that the caller expects.
QEL_EXPORT bool SameData(const QelMathSetOfPointsND* first, const QelMathSetOfPointsND* second, int dimension,
                         int numberOfPoints, double tolerance, QelCompareResult& result);
