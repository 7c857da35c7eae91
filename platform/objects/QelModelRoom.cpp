/*
 * Carries the ends of a parameter range over to a model of another infinite length. Both range
 * functions first compare the length of the range with half the old reach and leave shorter ones
 * alone, then treat each end by itself, so one end can move while the other stays.
 */
#include "platform/objects/QelModelRoom.h"

#include <cmath>

#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

constexpr double kShort = 0.5;  // of what the old model reaches

double ReframeEnd(double value, double oldInfinite, double infinite) {
  // Negated so that NaN comes back unchanged too.
  if (!(std::abs(value) > 0.9 * oldInfinite)) return value;
  // Scaled, as a shift could cross zero: from 1000 to 10, an end at 950 becomes 9.5 and not -40.
  if (infinite < oldInfinite && std::abs(value) < oldInfinite) return value * infinite / oldInfinite;
  // At or beyond the old end the excess is kept: from 1000 to 10, 1005 becomes 15.
  const double change = infinite - oldInfinite;
  return value > 0 ? value + change : value - change;
}

}  // namespace

void QelReframe(double& start, double& end, double oldInfinite, double infinite) {
  if (!(std::abs(end - start) >= kShort * oldInfinite)) return;
  start = ReframeEnd(start, oldInfinite, infinite);
  end = ReframeEnd(end, oldInfinite, infinite);
}

void QelKeepEndless(double& start, double& end, double oldReach, double reach) {
  if (!(std::abs(end - start) >= kShort * oldReach)) return;
  for (double* const value : {&start, &end}) {
    if (std::abs(std::abs(*value) / oldReach - 1) < QelGetDefaultTolerance().GetRelative())
      *value = std::copysign(reach, *value);
  }
}

double QelMovedInfinite(double oldInfinite, const QelCloneManager* manager) {
  const auto* const mover = dynamic_cast<const QelTransfoManager*>(manager);
  double ratio = 1.0;
  // Where parameters grow instead of their unit, those of the copy are still the old ones.
  return mover && mover->IsSimilitude(&ratio) && !QelIsoSimilitudeFixed(*mover) ? ratio * oldInfinite
                                                                                : oldInfinite;
}
