#include "platform/objects/QelHeardObject.h"

namespace {
thread_local constinit const QelHeardObject* innermost = nullptr;
}

QelHeardObject::QelHeardObject(const QelIKvoObject* object, int what)
    : _object(object), _what(what), _outer(innermost) {
  innermost = this;
}

QelHeardObject::~QelHeardObject() { innermost = _outer; }

const QelHeardObject* QelHeardObject::GetInnermost() { return innermost; }

bool QelHeardObject::Is(const QelIKvoObject* object, int what) {
  return Any([&](const QelIKvoObject* heard, int event) { return heard == object && event == what; });
}

bool QelHeardObject::MustStay(const QelIKvoObject* object) {
  return Is(object, QelKvoCreated) || Is(object, QelKvoRemoved);
}
