#pragma once

#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoEventExtrapolation.h"

// The greatest possible limits of a curve or a surface have changed: tells whoever subscribed to that in its
// container, and marks the object for the incremental save. What stands on the object can reach beyond its
// former limits, where places are others now.
template <class Limits>
void QelTellMaxLimitsChanged(QelGeometryKvo& object, const Limits& before, const Limits& after) {
  object.GetUses().Tell(false);
  const QelKvoContainer* const container = object.GetOwningContainer();
  if (container && container->HasFlag(QelKvoFlagHasSubscribers)) {
    QelKvoEventExtrapolation* const subscriber =
        container->isSubscribedOn(QelKvoEventExtrapolation::kEventKind);  // null when it wants other events
    QelKvoEventExtrapolation::Extrapolation(subscriber, object.GetInterface(), before, after);
  }
  object.SetDiff_Modified(1);
}
