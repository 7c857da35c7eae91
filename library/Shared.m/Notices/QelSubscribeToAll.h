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

// The same for a change of which more can fail: the subscriptions are given back unless Keep or Replace is
// called. The range must outlive this.
//   QelNewLinks links(*this, next);
//   Hold(surface);  // can throw
//   links.Replace(former);
template <class Range>
class QelNewLinks {
 public:
  QelNewLinks(QelKvoObject& user, const Range& range, int kind = QelKvoSubscription)
      : _user(user), _range(range), _kind(kind) {
    QelSubscribeToAll(user, range, kind);
  }
  ~QelNewLinks() {
    if (!_isKept) Drop(_range);
  }
  QelNewLinks(const QelNewLinks&) = delete;
  QelNewLinks& operator=(const QelNewLinks&) = delete;

  void Keep() { _isKept = true; }
  // And the user no longer depends on the former ones.
  template <class Former>
  void Replace(const Former& former) {
    Keep();
    Drop(former);
  }

 private:
  template <class Links>
  void Drop(const Links& links) const {
    for (auto* const link : links) _user.SubscribeTo(nullptr, link, _kind);
  }

  QelKvoObject& _user;
  const Range& _range;
  int _kind;
  bool _isKept = false;
};
