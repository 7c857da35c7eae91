#pragma once

#include "library/CurveKvo.m/Curves/QelMonoArc.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"

// A p-curve with one arc: p-line, conics, and p-curves given by two functions.
using QelMonoArcPCurveKvo = QelMonoArc<QelPCurveKvo>;
