/*
 * Postpones the release of objects until the outermost work of a thread ends. Work that starts
 * inside other work finds the place taken, so its destructor returns at once, and what LetGoAtEnd
 * has collected waits for the outer one.
 */
#include "platform/objects/QelOngoingWork.h"

#include <utility>

#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoContainer.h"

namespace {
thread_local constinit QelOngoingWork* outermost = nullptr;
// The place that is left when memory runs out.
thread_local QelPtr<QelIKvoObject> lastToLeave;
}  // namespace

QelOngoingWork::QelOngoingWork() : _begin(QelKvoObject::GetNextSerial()) {
  if (!outermost) outermost = this;
}

QelOngoingWork::~QelOngoingWork() {
  if (outermost != this) return;
  // GetCurrent answers null from here on, so nothing that a release sets off can reach this work
  // through it and append to the list during the loop.
  outermost = nullptr;
  for (const Leaving& leaving : _leaving) {
    // Each object goes under the setting that held when it was handed over.
    const QelReleaseReferenceScope scope(leaving.takesHelpers);
    QelKvoContainer::LetGo(QelKvoObject::GetImplKvo(leaving.object.Get()));
  }
  const QelPtr<QelIKvoObject> last = std::exchange(lastToLeave, nullptr);
  QelKvoContainer::LetGo(QelKvoObject::GetImplKvo(last.Get()));
}

QelOngoingWork* QelOngoingWork::GetCurrent() noexcept { return outermost; }

QelOngoingWork* QelOngoingWork::Interrupt() noexcept { return std::exchange(outermost, nullptr); }

void QelOngoingWork::Resume(QelOngoingWork* work) noexcept { outermost = work; }

bool QelOngoingWork::HasBegunBefore(const QelKvoObject& object) const { return object.GetSerial() >= _begin; }

void QelOngoingWork::LetGoAtEnd(const QelKvoObject& object) noexcept {
  try {
    _leaving.push_back({object.GetInterface(), QelKvoObject::GetReleaseReference()});
  } catch (...) {
    if (lastToLeave) return qelkvoerror();  // it stays
    lastToLeave = object.GetInterface();
  }
}
