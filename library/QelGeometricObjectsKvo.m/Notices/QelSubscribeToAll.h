#pragma once

#include <algorithm>
#include <functional>

#include "platform/objects/QelKvoObject.h"

// Subscribes the user to everything in the range, or to nothing when that fails. The projection gives the
// interface of an element.
template <class Range, class Projection = std::identity>
void QelSubscribeToAll(QelKvoObject& user, const Range& range, int kind = QelKvoSubscription,
                       Projection projection = {}) {
  auto next = range.begin();
  try {
    for (; next != range.end(); ++next) user.SubscribeTo(std::invoke(projection, *next), nullptr, kind);
  } catch (...) {
    while (next != range.begin()) user.SubscribeTo(nullptr, std::invoke(projection, *--next), kind);
    throw;
  }
}
