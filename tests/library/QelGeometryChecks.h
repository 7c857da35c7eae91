#pragma once

#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathOBB.h"

class QelGeoFactory;
class QelGeometry;

// What the checks of curves and of surfaces have in common.

// The box holds the hull of samples of something of that size, and is not much larger.
void QelExpectTight(const QelMathBox& box, const QelMathBox& hull, double size);
bool QelHolds(const QelMathOBB& box, const QelMathPoint& point);

// A copy made by saving and loading is the same to the comparison, limits included, and in its dump.
void QelCheckRecordAndDump(QelGeoFactory& factory, const QelGeometry& geometry);
