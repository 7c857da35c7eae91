#pragma once

#include "platform/framework/QelExport.h"

// Puts the gap that the switch "QelEdgeCurveTol" allows in the place of the one that a check was given.
// Without the switch that one stays.
QEL_EXPORT void QelEdgeCurveTolOverride(double& tolerance);
