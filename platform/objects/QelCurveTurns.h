#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathTurns.h"

class QelCurve;
class QelCurveSource;

// How a curve goes around: closed ones, and those that only end where they began, like a line around a
// cylinder. An open curve of several arcs has no parameters beyond its ends, even when these meet.
QEL_EXPORT QelMathTurns QelTurnsOf(const QelCurveSource& curve);
// A removed curve, or none, doesn't come back.
QEL_EXPORT QelMathTurns QelTurnsOf(const QelCurve* curve);
