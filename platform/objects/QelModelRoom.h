#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

class QelCloneManager;

// What a model has room for, and what becomes of it in a model of another size. All numbers are lengths, or
// parameters that count lengths along a straight line.

// How far something straight can go: as far from its own origin, 0, as the model reaches, and from the place
// that is nearest to the origin of space.
inline QelMathInterval QelModelRoom(double nearest, double reach) {
  return {(nearest < 0 ? nearest : 0) - reach, (nearest > 0 ? nearest : 0) + reach};
}

// The ends of a range in a model of another infinite length: what reached the end of the old model reaches
// that of the new one, and what stayed away from it is unchanged. A short range has no endless end, wherever
// it lies.
QEL_EXPORT void QelReframe(double& start, double& end, double oldInfinite, double infinite);
// The same after a scaling. It took along what lay at the end of the model, which is now at `oldReach` and
// has to be at `reach`. Nothing else changes.
QEL_EXPORT void QelKeepEndless(double& start, double& end, double oldReach, double reach);
// The old infinite length as it is on what a copy stands on: the manager has moved that already, the copy
// itself not yet.
QEL_EXPORT double QelMovedInfinite(double oldInfinite, const QelCloneManager* manager);
