#include "platform/framework/QelMetaClass.h"

#include <cstring>

QelMetaClass::QelMetaClass(const char* name, QelClassKind kind, const QelMetaClass* base, std::size_t size,
                           const char* associated, QelIID id)
    : name_(name),
      associated_(associated),
      base_(base),
      size_(size),
      id_(id == QelIID{} ? QelIIDFromName(name) : id),
      kind_(kind) {}

bool QelMetaClass::IsAKindOf(const char* name) const {
  if (!name) return false;
  for (const QelMetaClass* meta = this; meta; meta = meta->base_) {
    if (std::strcmp(meta->name_, name) == 0) return true;
  }
  return false;
}

bool QelMetaClass::IsAKindOf(const QelIID& id) const {
  for (const QelMetaClass* meta = this; meta; meta = meta->base_) {
    if (meta->id_ == id) return true;
  }
  return false;
}
