#pragma once

#include "platform/framework/QelExport.h"

class QelCrvLimits;
class QelCrvParam;
class QelPCurve;
class QelSurLimits;

// The true extent of a p-curve in its parameter plane over limits, without any margin. The box keeps its
// reference; the optional outputs receive where each side is reached. Empty limits give an empty box.
QEL_EXPORT void QelExactUVBox(const QelPCurve* curve, const QelCrvLimits& limits, QelSurLimits& box,
                              QelCrvParam* lowU = nullptr, QelCrvParam* lowV = nullptr,
                              QelCrvParam* highU = nullptr, QelCrvParam* highV = nullptr);
