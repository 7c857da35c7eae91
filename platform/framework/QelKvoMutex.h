#pragma once

#include <cstdlib>
#include <mutex>
#include <new>

#include "platform/framework/QelExport.h"

// Recursive mutex. Take it through a QelKvoMutexGuard.
class QEL_EXPORT QelKvoMutex {
 public:
  void Lock() { mutex_.lock(); }
  void Unlock() { mutex_.unlock(); }

  // True unless the host declared that it uses the library from one thread only.
  bool IsMultiThread() const;
  static void SetMultiThread(bool on);

 private:
  std::recursive_mutex mutex_;
};

// Takes the mutex in multi-thread mode and releases exactly what it took, also when the mode changed in
// between.
class QelKvoMutexGuard {
 public:
  explicit QelKvoMutexGuard(QelKvoMutex& mutex) : taken_(mutex.IsMultiThread() ? &mutex : nullptr) {
    if (taken_) taken_->Lock();
  }
  ~QelKvoMutexGuard() {
    if (taken_) taken_->Unlock();
  }
  QelKvoMutexGuard(const QelKvoMutexGuard&) = delete;
  QelKvoMutexGuard& operator=(const QelKvoMutexGuard&) = delete;

 private:
  QelKvoMutex* taken_;
};

// Guards what const queries keep for later, and the lock counts. Never destroyed.
QEL_EXPORT QelKvoMutex& QelKvoGlobalMutex();

// Runs the function once at exit, or when the calling library is unloaded; the last registered runs first.
// Inline, so that it is tied to the caller's library and not to this one.
inline void QelPtxMEM_AtExit(void (*function)()) {
  if (std::atexit(function) != 0) throw std::bad_alloc();
}
