#pragma once

// Everything that a class's CompareGeometry calls.
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareDefinitions.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareEntities.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareFunctions.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareKnotVectors.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareLaws.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareLimits.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareNumbers.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareValues.h"
#include "platform/objects/QelCompareContext.h"
