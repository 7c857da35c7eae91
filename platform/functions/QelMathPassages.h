#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathFunctionX;

// Adds the places inside a domain at which a function passes a level, also where it comes back at once. The
// levels increase, and are repeated by whole periods unless the period is 0. A level that the function only
// touches can be left out.
QEL_EXPORT void QelMathAddPassages(const QelMathFunctionX& f, const QelMathInterval& domain,
                                   const std::vector<double>& levels, double period,
                                   std::vector<double>& places);
