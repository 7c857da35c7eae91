#pragma once

// Everything that a class's CompareGeometry calls.
#include "library/Shared.m/Comparison/QelCompareDefinitions.h"
#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/Shared.m/Comparison/QelCompareFunctions.h"
#include "library/Shared.m/Comparison/QelCompareKnotVectors.h"
#include "library/Shared.m/Comparison/QelCompareLimits.h"
#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "library/Shared.m/Comparison/QelCompareValues.h"
#include "platform/objects/QelCompareContext.h"
