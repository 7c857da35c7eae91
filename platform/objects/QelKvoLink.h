#pragma once

class QelIKvoObject;
class QelKvoObject;

// What a user of an object wants to hear of.
enum QelKvoLinkKind : int {
  QelKvoPlainReference = -1,   // nothing
  QelKvoSubscription = 0,      // changes of the definition
  QelKvoTrimSubscription = 1,  // those, and changes of the current limits
};

// One use of an object by another: the target's side is chained both ways, the holder's side one way. The
// first record of a chain knows the last. A record whose target died stays in its holder's chain until the
// holder drops it.
struct QelKvoLink {
  QelKvoObject* holder;
  QelKvoObject* target;  // null when the target is gone, or not of this library
  QelIKvoObject* itf;    // the target's interface
  QelKvoLink* nextOfTarget;
  QelKvoLink* previousOfTarget;  // of the first: the last
  QelKvoLink* nextOfHolder;
  signed char kind;
  bool isHeld;  // the interface got a reference: the target can die before the holder
};

// The records of one chain, for a range-based loop.
template <QelKvoLink* QelKvoLink::*next>
class QelKvoLinkChain {
 public:
  class Iterator {
   public:
    explicit Iterator(const QelKvoLink* link) : _link(link) {}
    const QelKvoLink& operator*() const { return *_link; }
    Iterator& operator++() {
      _link = _link->*next;
      return *this;
    }
    bool operator==(const Iterator& other) const = default;

   private:
    const QelKvoLink* _link;
  };

  explicit QelKvoLinkChain(const QelKvoLink* first) : _first(first) {}
  Iterator begin() const { return Iterator(_first); }
  Iterator end() const { return Iterator(nullptr); }
  bool IsEmpty() const { return !_first; }

 private:
  const QelKvoLink* _first;
};
