#pragma once

#include "platform/mathematics/QelMathInterval.h"

class QelMathAttrScaleOption;
class QelMathFunctionX;
class QelTolerance;

// The tight range of a function that has no closed form for it, by halving the parts of the domain whose
// interval values stick out most.
QelMathInterval QelMathRefinedImage(const QelMathFunctionX& function, const QelMathInterval& x,
                                    const QelTolerance& tolerance, const QelMathAttrScaleOption* scale);
