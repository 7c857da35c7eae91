#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Curves/QelMonoArc.h"

// A curve in space with one arc: line, circle, ellipse, helix.
using QelMonoArcCurveKvo = QelMonoArc<QelCurveKvo>;
