/*
 * Describes classes and answers kind queries by following the base pointers until null, starting
 * with the class itself. Bases are only pointed to, so they must outlive the classes derived from
 * them.
 */
#include "platform/framework/QelMetaClass.h"

#include <cstring>

QelMetaClass::QelMetaClass(const char* name, QelClassKind kind, const QelMetaClass* base, std::size_t size,
                           const char* associated, QelIID id)
    : _name(name),
      _associated(associated),
      _base(base),
      _size(size),
      _id(id == QelIID{} ? QelIIDFromName(name) : id),
      _kind(kind) {}

bool QelMetaClass::IsAKindOf(const char* name) const {
  if (!name) return false;
  for (const QelMetaClass* meta = this; meta; meta = meta->_base) {
    // Compares the characters, since equal names can have different addresses.
    if (std::strcmp(meta->_name, name) == 0) return true;
  }
  return false;
}

bool QelMetaClass::IsAKindOf(const QelIID& id) const {
  for (const QelMetaClass* meta = this; meta; meta = meta->_base) {
    if (meta->_id == id) return true;
  }
  return false;
}
