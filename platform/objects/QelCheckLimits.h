#pragma once

#include "platform/framework/QelExport.h"

class QelCrvLimits;
class QelMathInterval;
class QelSurLimits;
class QelTolerance;

// What every SetLimits tests first: empty limits, or an end that is not finite, are internal error
// QelErrorNoLimits.
QEL_EXPORT void QelCheckLimits(const QelCrvLimits& limits);
QEL_EXPORT void QelCheckLimits(const QelSurLimits& limits);

// Tests start in [low, high] and end in [start, high], each widened by the margin of low and high; otherwise
// input error QelErrorOutOfRange with the name of the value at fault and these two bounds.
QEL_EXPORT void QelCheckRange(const char* startName, const char* endName, double start, double end,
                              double low, double high, const QelTolerance& tolerance);
// Both for the limits of a surface that reaches as far as the greatest ones. A NaN is refused.
QEL_EXPORT void QelCheckLimits(const QelSurLimits& limits, const QelSurLimits& greatest,
                               const QelTolerance& tolerance);

// What is left of limits on something that has become shorter: all who stand on it ask this. The range is
// what there is for them now, see GetMaxLimitsAround. They are moved into it, or to its ends when nothing is
// left but what rounding makes. Reversed ones stay reversed.
QEL_EXPORT void QelCutToRange(const QelMathInterval& left, double& start, double& end);
// The same for a curve with these greatest limits. Empty ones cut nothing, and what reaches beyond by
// rounding stays as it was given.
QEL_EXPORT void QelCutToRange(const QelCrvLimits& greatest, QelCrvLimits& limits);
