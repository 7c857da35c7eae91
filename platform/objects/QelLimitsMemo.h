#pragma once

#include <atomic>

#include "platform/objects/QelGeometryKvo.h"

// Remembers that what was found out about an object's limits still holds, such as that they reach no farther
// than what the object stands on. The object forgets it with its caches. But that can also change with limits
// of which nobody tells the object: so it holds only until any limits change.
class QelLimitsMemo {
 public:
  bool Holds() const { return _trimCount.load(std::memory_order_acquire) == QelGeometryKvo::GetTrimCount(); }
  void Keep() { _trimCount.store(QelGeometryKvo::GetTrimCount(), std::memory_order_release); }
  void Forget() { _trimCount.store(kNever, std::memory_order_relaxed); }

 private:
  static constexpr unsigned long long kNever = ~0ull;

  std::atomic<unsigned long long> _trimCount{kNever};
};
