#pragma once

#include <atomic>

#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoEquation.h"
#include "platform/objects/QelKvoObject.h"

// The locks on an object's functions. Callers lock an object before they take its functions; these live until
// the last lock is given back, whatever changes in between.
//
// Not to be confused with QelEquationLock, which takes one of them and gives it back at the end of its scope.
class QelEquationLocks {
 public:
  explicit QelEquationLocks(QelKvoObject& object) : _object(object) {}
  QelEquationLocks(const QelEquationLocks&) = delete;
  QelEquationLocks& operator=(const QelEquationLocks&) = delete;

  int GetCount() const { return _count.load(std::memory_order_acquire); }
  // What QelKvoObject::IsLocked answers.
  bool IsHeld(int* count) const {
    const int now = GetCount();
    if (count) *count = now;
    return now != 0;
  }

  void Add(const void* holder) {
    Add(holder, [] {});
  }
  // With the first lock, release drops the functions that were made without one: what they stand on can be
  // gone. The object is locked by then, so that they live on for whoever took them.
  template <class Release>
  void Add(const void* holder, const Release& release) {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    const int now = ++_count;
    if (now == 1) release();
    QelKvoEquationAddRef(&_object, holder, now);
  }
  // With the last lock, release drops the functions. One lock too many is reported and doesn't count.
  template <class Release>
  void Drop(const void* holder, const Release& release) {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (GetCount() <= 0) return QelTwxEquationError(&_object, "TooMuch_Unlock", holder, GetCount());
    const int left = --_count;
    if (left == 0) release();
    QelKvoEquationRelease(&_object, holder, left);
  }

 private:
  QelKvoObject& _object;
  std::atomic<int> _count{0};  // changes under the global mutex only
};
