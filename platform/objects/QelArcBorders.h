#pragma once

#include <vector>

#include "platform/mathematics/QelMathInterval.h"

class QelCurveSource;

// The global values that cut a range of a curve into its arcs, from end to end. Searches that sample a curve
// start from them: between two of them the curve is smooth.
std::vector<double> QelArcBorders(const QelCurveSource& curve, const QelMathInterval& range);
