#pragma once

#include <cstdlib>
#include <mutex>
#include <new>

#include "platform/framework/QelExport.h"

// Recursive mutex. Take it through a QelKvoMutexGuard.
class QEL_EXPORT QelKvoMutex {
 public:
  void Lock() { _mutex.lock(); }
  void Unlock() { _mutex.unlock(); }

  // True unless the host declared that it uses the library from one thread only.
  bool IsMultiThread() const;
  static void SetMultiThread(bool on);

 private:
  std::recursive_mutex _mutex;
};

// Takes the mutex in multi-thread mode and releases exactly what it took, also when the mode changed in
// between.
class QelKvoMutexGuard {
 public:
  explicit QelKvoMutexGuard(QelKvoMutex& mutex) : _taken(mutex.IsMultiThread() ? &mutex : nullptr) {
    if (_taken) _taken->Lock();
  }
  ~QelKvoMutexGuard() {
    if (_taken) _taken->Unlock();
  }
  QelKvoMutexGuard(const QelKvoMutexGuard&) = delete;
  QelKvoMutexGuard& operator=(const QelKvoMutexGuard&) = delete;

 private:
  QelKvoMutex* _taken;
};

// Guards what const queries keep for later, and the lock counts. Never destroyed.
QEL_EXPORT QelKvoMutex& QelKvoGlobalMutex();

// Runs the function once at exit, or when the calling library is unloaded; the last registered runs first.
// Inline, so that it is tied to the caller's library and not to this one.
inline void QelPtxMEM_AtExit(void (*function)()) {
  if (std::atexit(function) != 0) throw std::bad_alloc();
}
