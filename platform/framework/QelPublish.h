#pragma once

#include <atomic>
#include <memory>

// Puts a finished object in its place, unless another thread was faster, and answers the one that stays. The
// place owns it from then on.
template <class T>
T* QelPublish(std::atomic<T*>& place, std::unique_ptr<T> made) {
  T* present = nullptr;
  return place.compare_exchange_strong(present, made.get()) ? made.release() : present;
}
