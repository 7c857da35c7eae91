#pragma once

#include "platform/framework/QelExport.h"

class QelCrvLimits;
class QelCrvParam;
class QelCurve;
class QelMathPoint;

// The point of the curve that is closest to the given one, over the limits with their ends. Works on every
// curve, and always down to rounding, whatever the tolerance. Where both ends are the same place, it's found
// at the lower one. Answers 1; 0, with nothing written, for a missing curve, and for limits that are empty or
// not finite.
[[nodiscard]] QEL_EXPORT int QelProjectPointOnCurve(const QelMathPoint& point, const QelCurve* curve,
                                                    const QelCrvLimits& limits, double tolerance,
                                                    QelCrvParam& param, double& distance);
