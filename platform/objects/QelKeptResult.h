#pragma once

#include <utility>

#include "platform/framework/QelKvoMutex.h"

// What a const query computes once and keeps. Several threads may ask at the same time: the result is looked
// up under the global mutex, computed without it, and stored under it; the first one stays.
//
// place answers where it is kept: a std::optional, or a pointer that owns it. It is asked anew each time,
// since computing can change what is around it.
template <class Place, class Compute>
auto QelKeptResult(const Place& place, const Compute& compute) {
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (const auto& kept = place(); kept) return *kept;
  }
  auto made = compute();
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  auto& kept = place();
  if (!kept) kept = std::move(made);
  return *kept;
}
