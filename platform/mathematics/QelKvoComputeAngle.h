#pragma once

#include "platform/framework/QelExport.h"

class QelTolerance;

// Moves a value by whole periods into the half-open window [low, low + period). What lies within rounding of
// the window's upper end becomes low, so that a point on the seam always gets the same parameter.
QEL_EXPORT void QelKvoComputeAngleScaleSafe(const QelTolerance& tolerance, double value, double low,
                                            double period, double& out);
// The same for values that are angles: the model's scale does not enter the rounding.
QEL_EXPORT void QelKvoComputeAngleScaleOff(const QelTolerance& tolerance, double value, double low,
                                           double period, double& out);

// The full period [low, high] that holds the limits [start, end] of a periodic curve: centred on their
// middle, so that an arc can grow at both ends. When the limits span a period or more, low is exactly start.
QEL_EXPORT void QelKvoComputeMaxAnglesScaleSafe(const QelTolerance& tolerance, double start, double end,
                                                double period, double& low, double& high);
QEL_EXPORT void QelKvoComputeMaxAnglesScaleOff(const QelTolerance& tolerance, double start, double end,
                                               double period, double& low, double& high);
QEL_EXPORT void QelKvoComputeMaxAnglesDeprecated(const QelTolerance& tolerance, double start, double end,
                                                 double period, double& low, double& high);
