#pragma once

#include "platform/framework/QelExport.h"

class QelCrvLimits;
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

// Limits outlive a change that makes what they lie on shorter: moves them into the range, or to its ends when
// nothing of them is left. Reversed ones stay reversed.
QEL_EXPORT void QelCutToRange(double low, double high, double& start, double& end);
// The same for a curve with these greatest limits. Empty ones cut nothing, and what reaches beyond by
// rounding stays as it was given.
QEL_EXPORT void QelCutToRange(const QelCrvLimits& greatest, QelCrvLimits& limits);
