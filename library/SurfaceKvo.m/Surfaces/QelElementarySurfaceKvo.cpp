/*
 * Answers queries on a surface with a single patch by passing them on to the methods that know the
 * answer, with (1, 1) where a patch number is needed.
 */
#include "library/SurfaceKvo.m/Surfaces/QelElementarySurfaceKvo.h"

#include "platform/objects/QelIsoParameter.h"

void QelElementarySurfaceKvo::GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                                const QelMathFunctionXY*& z) const {
  GetEquation(1, 1, x, y, z);
}

QelSurLimits QelElementarySurfaceKvo::GetStoredLimits() const {
  QelSurLimits limits;
  // The qualified call goes past overrides that may cut the limits.
  QelSurfaceKvo::GetLimits(limits);
  return limits;
}

bool QelElementarySurfaceKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam&) const {
  return iso == QelIsoParameterU || iso == QelIsoParameterV;
}

void QelElementarySurfaceKvo::GetInternalDirBox(int i, int j, QelMathDirBox& box) const {
  CheckPatch(i, j);
  GetDirBox(box);
}
