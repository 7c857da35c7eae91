#pragma once

#include "platform/objects/QelCompareResult.h"

class QelCrvLimits;
class QelCrvParam;
class QelCurveSource;
class QelSurfaceSource;
class QelSurLimits;
class QelSurParam;

// The comparison of parameters and of ranges. The references that they belong to make no difference: every
// object has its own.

// Parameters on other arcs differ, whatever their place.
QEL_EXPORT bool SameData(const QelCrvParam& first, const QelCrvParam& second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelSurParam& first, const QelSurParam& second, double tolerance,
                         QelCompareResult& result);

// A range that reaches beyond the other one, and nowhere falls short of it, is larger. All empty limits are
// the same.
QEL_EXPORT bool SameData(const QelCrvLimits& first, const QelCrvLimits& second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelSurLimits& first, const QelSurLimits& second, double tolerance,
                         QelCompareResult& result);

// The same for the greatest limits that two curves or surfaces can take. A missing object is an error.
QEL_EXPORT bool SameMaximumLimits(const QelCurveSource* first, const QelCurveSource* second, double tolerance,
                                  QelCompareResult& result);
QEL_EXPORT bool SameMaximumLimits(const QelSurfaceSource* first, const QelSurfaceSource* second,
                                  double tolerance, QelCompareResult& result);
