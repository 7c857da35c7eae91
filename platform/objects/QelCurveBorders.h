#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

class QelCurveSource;

// The global values that cut a range of a curve into smooth pieces, from end to end: whoever samples a curve
// starts from them, since a short bulge between two knots lies in no even samples. The range can reach over
// the seam of a closed curve.
QEL_EXPORT std::vector<double> QelCurveBorders(const QelCurveSource& curve, const QelMathInterval& range);

// Sorts values, and leaves out those that lie no farther behind another one than the margin. Both ends stay.
QEL_EXPORT void QelThinOutBorders(std::vector<double>& borders, double margin);
