#pragma once

#include <vector>

#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"

class QelGeoFactory;
class QelGeometry;

// What the checks of curves and of surfaces have in common.

// Where geometry occurs in real parts: at the origin, in a tilted plane, and far away.
const std::vector<QelMathPlane>& QelGetTestPlanes();

struct QelTestMotion {
  const char* name;
  QelMathTransformation motion;
  bool paramsGrow;  // under a similitude lengths can stay parameters, or grow as such
};
// Similitudes; with stretches also a shear.
std::vector<QelTestMotion> QelGetTestMotions(bool stretches);

// The box holds the hull of samples of something of that size, and is not much larger.
void QelExpectTight(const QelMathBox& box, const QelMathBox& hull, double size);
bool QelHolds(const QelMathOBB& box, const QelMathPoint& point);

// A copy made by saving and loading is the same to the comparison, limits included, and in its dump.
void QelCheckRecordAndDump(QelGeoFactory& factory, const QelGeometry& geometry);
