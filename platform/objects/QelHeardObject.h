#pragma once

#include "platform/objects/QelKvoNotification.h"

class QelIKvoObject;

// An object that a container's callback hears of, while it does. If it's new or leaving, the callback can't
// remove it, and nothing begins to use one that is leaving. Nor can the callback close its model.
class QelHeardObject {
 public:
  QelHeardObject(const QelIKvoObject* object, int what) : _object(object), _what(what), _outer(_innermost) {
    _innermost = this;
  }
  ~QelHeardObject() { _innermost = _outer; }
  QelHeardObject(const QelHeardObject&) = delete;
  QelHeardObject& operator=(const QelHeardObject&) = delete;

  template <class Test>
  static bool Any(const Test& test) {
    for (const QelHeardObject* heard = _innermost; heard; heard = heard->_outer) {
      if (test(heard->_object, heard->_what)) return true;
    }
    return false;
  }
  static bool Is(const QelIKvoObject* object, int what) {
    return Any([&](const QelIKvoObject* heard, int event) { return heard == object && event == what; });
  }
  static bool MustStay(const QelIKvoObject* object) {
    return _innermost && (Is(object, QelKvoCreated) || Is(object, QelKvoRemoved));
  }

 private:
  static inline thread_local constinit const QelHeardObject* _innermost = nullptr;

  const QelIKvoObject* _object;
  int _what;
  const QelHeardObject* _outer;
};
