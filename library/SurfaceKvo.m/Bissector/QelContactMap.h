#pragma once

#include <optional>

#include "platform/mathematics/QelMathTransformation1D.h"

class QelCrvLimits;
class QelCurve;
class QelSurface;
class QelSurLimits;

// The surface's lines start on the curve, at v = 0, and are samples of it, so that its parameter t is a
// linear function of the surface's u, also after both were moved. This answers the function; none when the
// curve lies elsewhere by now. The limits on the curve tell where the lines are to be found when it passes a
// place twice.
std::optional<QelMathTransformation1D> QelFindContactMap(const QelSurface& lines, const QelCurve& curve,
                                                         const QelCrvLimits& probable);
// The part of the curve where the lines between some limits start, as far as it reaches.
std::optional<QelCrvLimits> QelFindContactLimits(const QelSurface& lines, const QelSurLimits& limits,
                                                 const QelCurve& curve, const QelCrvLimits& probable);
