#pragma once

#include "platform/objects/QelKvoObject.h"

// Makes an object depend on several others, or on none of them: what it has subscribed to is given back
// unless Keep or Replace is called, after everything else that can fail. Links can be null; the list must
// outlive this.
//   QelNewLinks links(*this, next);
//   Hold(surface);  // can throw
//   links.Replace(former);
template <class Links>
class QelNewLinks {
 public:
  QelNewLinks(QelKvoObject& owner, const Links& links, int kind = QelKvoSubscription)
      : _owner(owner), _links(links), _kind(kind) {
    try {
      for (auto* const link : links) {
        owner.SubscribeTo(link, nullptr, kind);
        ++_count;
      }
    } catch (...) {
      GiveBack();
      throw;
    }
  }
  ~QelNewLinks() { GiveBack(); }
  QelNewLinks(const QelNewLinks&) = delete;
  QelNewLinks& operator=(const QelNewLinks&) = delete;

  void Keep() { _count = 0; }
  // And the object no longer depends on the former ones.
  template <class Former>
  void Replace(const Former& former) {
    Keep();
    for (auto* const link : former) _owner.SubscribeTo(nullptr, link, _kind);
  }

 private:
  void GiveBack() {
    for (auto link = _links.begin(); _count > 0; ++link, --_count) _owner.SubscribeTo(nullptr, *link, _kind);
  }

  QelKvoObject& _owner;
  const Links& _links;
  int _kind;
  int _count = 0;  // still to be given back
};
