#pragma once

#include <atomic>

#include "platform/framework/QelExport.h"

class QelIKvoObject;
class QelTwx_CHECKUP;

// What a cleaner rule is to look at.
struct QelGeoClnCheckParameter {
  int rule = 0;
  unsigned size = 0;  // of what the address points to, in bytes
  const void* address = nullptr;
};

// Checks one object and answers the number of findings. The collector can be null.
using QelKvoCleanerRule = int (*)(QelIKvoObject* object, QelTwx_CHECKUP* report,
                                  const QelGeoClnCheckParameter* parameter);

namespace QelKvoCleanerDetail {
QEL_EXPORT extern std::atomic<bool> isActive;
}

// Rules check new and changed geometry. The library has none: applications register theirs under the numbers
// that the classes ask for (GetCleanerRule). The cleaner is active when at least one is registered. Every new
// parameter asks this, so it is inline. The level is accepted, without effect.
inline bool QelKvoCleanerIsActive(int /*level*/) {
  return QelKvoCleanerDetail::isActive.load(std::memory_order_relaxed);
}
// Null takes the rule away.
QEL_EXPORT void QelKvoCleanerRegisterRule(int rule, QelKvoCleanerRule function);
// Selects one rule and runs it on the object; answers the number of findings. Nothing for null, for rule 0
// and while the cleaner isn't active.
QEL_EXPORT int QelKvoCleanerRun(QelIKvoObject* object, int rule);

// Remembers which objects failed which rule.
struct QEL_EXPORT QelKvoCheckBehavior {
  static void SetKvoCleanerRuleStatusKO(const QelIKvoObject* object, int rule, bool failed);
  static bool IsKvoCleanerRuleStatusKO(const QelIKvoObject* object, int rule);
};
