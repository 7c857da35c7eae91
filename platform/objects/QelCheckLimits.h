#pragma once

#include "platform/framework/QelExport.h"

class QelCrvLimits;
class QelSurLimits;
class QelTolerance;

// What every SetLimits tests first: empty limits, or an end that is not finite, are internal error 0x2000A.
QEL_EXPORT void QelCheckLimits(const QelCrvLimits& limits);
QEL_EXPORT void QelCheckLimits(const QelSurLimits& limits);

// Tests start in [low, high] and end in [start, high], each widened by the margin of low and high; otherwise
// input error 0x20009 with the name of the value at fault and these two bounds.
QEL_EXPORT void QelCheckRange(const char* startName, const char* endName, double start, double end,
                              double low, double high, const QelTolerance& tolerance);
// Both for the limits of a surface that reaches as far as the greatest ones. A NaN is refused.
QEL_EXPORT void QelCheckLimits(const QelSurLimits& limits, const QelSurLimits& greatest,
                               const QelTolerance& tolerance);
