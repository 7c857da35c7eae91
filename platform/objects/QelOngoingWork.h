#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/interfaces/QelPtr.h"

class QelIKvoObject;
class QelKvoObject;

// Work that makes several objects and goes on with them and with what it was given. A callback that hears of
// something in the middle of it can't remove what the work has made. What was there before stays until the
// work is done. Work within other work is a part of that.
class QEL_EXPORT QelOngoingWork {
 public:
  QelOngoingWork();
  ~QelOngoingWork();
  QelOngoingWork(const QelOngoingWork&) = delete;
  QelOngoingWork& operator=(const QelOngoingWork&) = delete;

  // A callback begins: what it does is no part of this thread's work, which is answered. Null without work.
  static QelOngoingWork* Interrupt() noexcept;
  static void Resume(QelOngoingWork* work) noexcept;

  bool HasBegunBefore(const QelKvoObject& object) const;
  // Removes an object at the end of the work, as long as nobody uses it then.
  void RemoveAtEnd(const QelKvoObject& object) noexcept;

 private:
  unsigned long long _begin;  // serial number of the first object that it makes
  std::vector<QelPtr<QelIKvoObject>> _leaving;
};
