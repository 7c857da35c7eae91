#pragma once

#include <cstddef>
#include <cstdint>

#include "platform/framework/QelExport.h"
#include "platform/framework/QelIID.h"

enum class QelClassKind : std::uint8_t { Implementation = 1, Extension = 2, Interface = 6, Builder = 8 };

// What the framework knows about a class: name, identifier, kind, size and the chain of its bases. Immutable;
// each class makes its own once, on first use, and it lives until the process ends. The names must live as
// long. Compare meta classes by identifier: a class template's can exist once in each shared library.
class QEL_EXPORT QelMetaClass {
 public:
  QelMetaClass(const char* name, QelClassKind kind, const QelMetaClass* base, std::size_t size = 0,
               const char* associated = "QelNull", QelIID id = {});
  QelMetaClass(const QelMetaClass&) = delete;
  QelMetaClass& operator=(const QelMetaClass&) = delete;

  const char* IsA() const { return _name; }
  const QelIID& ClassId() const { return _id; }

  // This class or one of its bases; false for null.
  bool IsAKindOf(const char* name) const;
  bool IsAKindOf(const QelIID& id) const;

  const QelMetaClass* GetBase() const { return _base; }
  QelClassKind GetKind() const { return _kind; }
  std::size_t GetSize() const { return _size; }
  const char* GetAssociated() const { return _associated; }
  const char* GetFWname() const { return "GeometricObjectsKvo"; }

 private:
  const char* _name;
  const char* _associated;
  const QelMetaClass* _base;
  std::size_t _size;
  QelIID _id;
  QelClassKind _kind;
};
