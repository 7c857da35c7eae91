#pragma once

#include "platform/framework/QelExport.h"

class QelCrvLimits;
class QelIKvoObject;
class QelSurLimits;

// Hears when a curve or surface is extended, with its greatest possible limits before and after. Not all that
// changes these limits is told: a new definition isn't. Subscribe it to a container with event kind 32.
class QEL_EXPORT QelKvoEventExtrapolation {
 public:
  static constexpr int kEventKind = 32;

  virtual ~QelKvoEventExtrapolation();
  virtual void Extrapolation(QelIKvoObject* curve, const QelCrvLimits& before, const QelCrvLimits& after);
  virtual void Extrapolation(QelIKvoObject* surface, const QelSurLimits& before, const QelSurLimits& after);

  static void Extrapolation(QelKvoEventExtrapolation* subscriber, QelIKvoObject* curve,
                            const QelCrvLimits& before, const QelCrvLimits& after) {
    if (subscriber) subscriber->Extrapolation(curve, before, after);
  }
  static void Extrapolation(QelKvoEventExtrapolation* subscriber, QelIKvoObject* surface,
                            const QelSurLimits& before, const QelSurLimits& after) {
    if (subscriber) subscriber->Extrapolation(surface, before, after);
  }
};
