#pragma once

#include <cstddef>
#include <new>
#include <utility>

#include "platform/framework/QelMetaClass.h"
#include "platform/objects/QelKvoObject.h"

// The facts of a concrete implementation class. Its interface knows the type code.
struct QelKvoClassInfo {
  const char* name;
  int persistentType;  // the number of its records
};

// Supplies what every concrete class C has alike, from one constant:
//   class QelCircleKvo final : public QelKvoClass<QelCircleKvo, QelConicKvo, QelCircle> {
//    public:
//     static constexpr QelKvoClassInfo kInfo{"QelCircleKvo", 101};
//     using QelKvoClass::QelKvoClass;
//     …the class's own operations…
//   };
template <class C, class Base, class Itf>
class QEL_EXPORT QelKvoClass : public Base {
 public:
  using Interface = Itf;
  static constexpr QelGeometricType TypeCode = Itf::TypeCode;

  template <class... Arguments>
  explicit QelKvoClass(Arguments&&... arguments) : Base(std::forward<Arguments>(arguments)...) {
    this->BindInterface(Itf::CreateFor(this));
  }

  static const char* ClassName() { return C::kInfo.name; }
  static const QelMetaClass& MetaObject() {
    static const QelMetaClass meta(C::kInfo.name, QelClassKind::Implementation, &Base::MetaObject(),
                                   sizeof(C));
    return meta;
  }
  static const QelIID& ClassId() { return MetaObject().ClassId(); }
  const QelMetaClass& GetMetaObject() const override { return MetaObject(); }

  bool IsATypeOf(QelGeometricType code) const override { return QelIsTypeOf(C::TypeCode, code); }
  QelGeometricType GetVolatileType() const override { return C::TypeCode; }
  int GetType() const override { return C::kInfo.persistentType; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(C); }

  // A new empty object, neither bound to the container nor inserted. Without memory for it null, or
  // std::bad_alloc.
  static QelIKvoObject* CreateInContainer(QelKvoContainer* container) {
    C* const object = new (std::nothrow) C(container);
    if (!object) return nullptr;
    QelIKvoObject* const itf = object->GetInterface();
    if (!itf) object->Release();
    return itf;
  }
  QelKvoObject* NewSameType(QelKvoContainer* container) const override {
    return QelKvoObject::GetImplKvo(CreateInContainer(container));
  }
};
