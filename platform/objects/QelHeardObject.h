#pragma once

#include "platform/framework/QelExport.h"
#include "platform/objects/QelKvoNotification.h"

class QelIKvoObject;
class QelKvoObject;
class QelOngoingWork;

// An object that a container's callback hears of, while it does. If it's new or leaving, the callback can't
// remove it, and nothing begins to use one that is leaving. Nor can the callback close its model, or another
// one that the work that it interrupts may need, or remove what that has made. The same holds for attributes,
// while those of the object are being saved.
class QEL_EXPORT QelHeardObject {
 public:
  static constexpr int kSaved = -1;  // beside what callbacks are told

  QelHeardObject(const QelIKvoObject* object, int what);
  ~QelHeardObject();
  QelHeardObject(const QelHeardObject&) = delete;
  QelHeardObject& operator=(const QelHeardObject&) = delete;

  template <class Test>
  static bool Any(const Test& test) {
    for (const QelHeardObject* heard = GetInnermost(); heard; heard = heard->_outer) {
      if (test(heard->_object, heard->_what)) return true;
    }
    return false;
  }
  static bool Is(const QelIKvoObject* object, int what);
  static bool MustStay(const QelKvoObject& object);
  // The object, or the model, was there before a callback that interrupts work: the work can need it.
  static bool MayBeNeeded(const QelKvoObject& object);
  // The object may go, but only when the work that the callback interrupts is done; which will see to it.
  static bool MustWait(const QelKvoObject& object) noexcept;

 private:
  // Of this thread. Both libraries ask, so it stands in one of them.
  static const QelHeardObject* GetInnermost();

  const QelIKvoObject* _object;
  int _what;
  const QelHeardObject* _outer;
  QelOngoingWork* _interrupted;
  unsigned long long _begin;  // serial number of the first object that the callback can make; 0 without work
};
