#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/interfaces/QelPtr.h"

class QelIKvoObject;
class QelKvoObject;

// Work that goes on with the objects that it was given, and with those that it makes: a creation, a change, a
// copy, a motion. A callback that hears of something in the middle of it can't remove what the work has made.
// What was there before stays until the work is done, also when it loses its last user, so that work that
// fails can go back to it. Work within other work is a part of that.
class QEL_EXPORT QelOngoingWork {
 public:
  QelOngoingWork();
  ~QelOngoingWork();
  QelOngoingWork(const QelOngoingWork&) = delete;
  QelOngoingWork& operator=(const QelOngoingWork&) = delete;

  // This thread's work; null without.
  static QelOngoingWork* GetCurrent() noexcept;
  // A callback begins: what it does is no part of this thread's work, which is answered. Null without work.
  static QelOngoingWork* Interrupt() noexcept;
  static void Resume(QelOngoingWork* work) noexcept;

  bool HasBegunBefore(const QelKvoObject& object) const;
  // Lets a removable object go at the end of the work, unless somebody uses it then.
  void LetGoAtEnd(const QelKvoObject& object) noexcept;

 private:
  struct Leaving {
    QelPtr<QelIKvoObject> object;
    bool takesHelpers;
  };

  unsigned long long _begin;  // serial number of the first object that it makes
  std::vector<Leaving> _leaving;
};
