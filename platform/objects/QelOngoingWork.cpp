#include "platform/objects/QelOngoingWork.h"

#include <utility>

#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoContainer.h"

namespace {
thread_local constinit QelOngoingWork* outermost = nullptr;
}

QelOngoingWork::QelOngoingWork() : _begin(QelKvoObject::GetNextSerial()) {
  if (!outermost) outermost = this;
}

QelOngoingWork::~QelOngoingWork() {
  if (outermost != this) return;
  outermost = nullptr;
  for (const QelPtr<QelIKvoObject>& leaving : _leaving) {
    QelKvoObject* const object = QelKvoObject::GetImplKvo(leaving.Get());
    if (object && object->GetOwningContainer()) object->GetOwningContainer()->RemovingObject(object);
  }
}

QelOngoingWork* QelOngoingWork::Interrupt() noexcept { return std::exchange(outermost, nullptr); }

void QelOngoingWork::Resume(QelOngoingWork* work) noexcept { outermost = work; }

bool QelOngoingWork::HasBegunBefore(const QelKvoObject& object) const { return object.GetSerial() >= _begin; }

void QelOngoingWork::RemoveAtEnd(const QelKvoObject& object) noexcept {
  try {
    _leaving.emplace_back(object.GetInterface());
  } catch (...) {
    qelkvoerror();  // without memory to note it, it stays
  }
}
