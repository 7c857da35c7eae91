#pragma once

#include "platform/objects/QelIKvoObject.h"

// The object as interface I, or null when it is of another kind or gone. No reference is added.
template <class I>
I* QelCast(QelIKvoObject* object) {
  return object && object->IsATypeOf(I::TypeCode) ? static_cast<I*>(object) : nullptr;
}
template <class I>
const I* QelCast(const QelIKvoObject* object) {
  return object && object->IsATypeOf(I::TypeCode) ? static_cast<const I*>(object) : nullptr;
}
