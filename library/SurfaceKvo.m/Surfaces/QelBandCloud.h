#pragma once

#include <functional>

#include "platform/framework/QelExport.h"

class QelMathOBBCloud;
class QelSurfaceKvo;
class QelSurLimits;

// Covers the part of a surface that some limits cut out with bands of equal widths in v, each in a box of its
// own: the tighter way where v goes around. The function tells how many bands a patch in u gets, at least 1;
// in v there is one patch. Answers 0, or -1 when there is nothing to cover or a box is refused.
QEL_EXPORT int QelCoverWithBands(const QelSurfaceKvo& surface, const QelSurLimits& limits,
                                 const std::function<int(int arcU)>& countBands, QelMathOBBCloud& cloud);
