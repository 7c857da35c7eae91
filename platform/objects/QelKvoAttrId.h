#pragma once

#include "platform/framework/QelExport.h"

class QelKvoStreamAttribute;

// Identifies a kind of attribute by two names. Immutable, and lives as long as the process: make it a static.
// The first identifier of a pair of names is the one that FindAttrId answers.
class QEL_EXPORT QelKvoAttrId {
 public:
  QelKvoAttrId(const char* first, const char* second, QelKvoStreamAttribute* (*create)() = nullptr);
  // One that FindAttrId doesn't know, for data whose owner isn't there. The names must live as long as it
  // does.
  struct NotRegistered {};
  QelKvoAttrId(const char* first, const char* second, NotRegistered);
  QelKvoAttrId(const QelKvoAttrId&) = delete;
  QelKvoAttrId& operator=(const QelKvoAttrId&) = delete;

  const char* GetFirstName() const { return _first; }
  const char* GetSecondName() const { return _second; }
  // Null when nobody registered these names.
  static const QelKvoAttrId* FindAttrId(const char* first, const char* second);
  // A new empty attribute, for reading; null when the identifier can't make any.
  QelKvoStreamAttribute* CreateAttribute() const { return _create ? _create() : nullptr; }

 private:
  const char *_first, *_second;  // not owned: objects are still saved and freed while static identifiers go
  QelKvoStreamAttribute* (*_create)();
};
