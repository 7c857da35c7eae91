/*
 * Keeps one thread mode for all mutexes, on until changed, and makes the global mutex on first
 * use.
 */
#include "platform/framework/QelKvoMutex.h"

#include <atomic>

namespace {
std::atomic<bool> multiThread{true};
}

bool QelKvoMutex::IsMultiThread() const { return multiThread.load(std::memory_order_relaxed); }

void QelKvoMutex::SetMultiThread(bool on) { multiThread.store(on, std::memory_order_relaxed); }

QelKvoMutex& QelKvoGlobalMutex() {
  static QelKvoMutex& mutex = *new QelKvoMutex;
  return mutex;
}
