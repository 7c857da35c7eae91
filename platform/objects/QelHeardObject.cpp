/*
 * Keeps, for each thread, a chain of the callbacks under way, innermost first. Construction links
 * an entry and interrupts the current work; destruction undoes both, so entries must end in
 * reverse order. The tests walk the chain outwards.
 */
#include "platform/objects/QelHeardObject.h"

#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelOngoingWork.h"

namespace {
thread_local constinit const QelHeardObject* innermost = nullptr;
}

// If the next serial is 50, object 49 was there before the callback and 50 is its own. Without
// interrupted work _begin is 0, below which no serial lies, so the tests never reach through a
// null _interrupted.
QelHeardObject::QelHeardObject(const QelIKvoObject* object, int what)
    : _object(object),
      _what(what),
      _outer(innermost),
      _interrupted(QelOngoingWork::Interrupt()),
      _begin(_interrupted ? QelKvoObject::GetNextSerial() : 0) {
  innermost = this;
}

QelHeardObject::~QelHeardObject() {
  innermost = _outer;
  QelOngoingWork::Resume(_interrupted);
}

const QelHeardObject* QelHeardObject::GetInnermost() { return innermost; }

bool QelHeardObject::Is(const QelIKvoObject* object, int what) {
  return Any([&](const QelIKvoObject* heard, int event) { return heard == object && event == what; });
}

bool QelHeardObject::MustStay(const QelKvoObject& object) {
  for (const QelHeardObject* heard = innermost; heard; heard = heard->_outer) {
    if (object.GetSerial() < heard->_begin && heard->_interrupted->HasBegunBefore(object)) return true;
  }
  const QelIKvoObject* const itf = object.GetInterface();
  return Is(itf, QelKvoCreated) || Is(itf, QelKvoRemoved);
}

bool QelHeardObject::MayBeNeeded(const QelKvoObject& object) {
  for (const QelHeardObject* heard = innermost; heard; heard = heard->_outer) {
    if (object.GetSerial() < heard->_begin) return true;
  }
  return false;
}

bool QelHeardObject::MustWait(const QelKvoObject& object) noexcept {
  for (const QelHeardObject* heard = innermost; heard; heard = heard->_outer) {
    if (object.GetSerial() >= heard->_begin) continue;
    // The innermost callback that the object predates passes it to its work.
    heard->_interrupted->LetGoAtEnd(object);
    return true;
  }
  return false;
}
