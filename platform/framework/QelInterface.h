#pragma once

#include "platform/framework/QelIKvoUnknown.h"

// Supplies the class facts of an interface I derived from the interface Base:
//   class QelCircle : public QelInterface<QelCircle, QelConic> {
//    public:
//     static constexpr const char* kName = "QelCircle";
//     using QelInterface::QelInterface;
//     …operations, which call the implementation…
//   };
template <class I, class Base>
class QEL_EXPORT QelInterface : public Base {
 public:
  using Base::Base;

  // The interface object of a new implementation, which holds it until it calls Detach.
  static I* CreateFor(QelBaseUnknown* implementation) { return new I(implementation); }

  static const char* ClassName() { return I::kName; }
  static const QelMetaClass& MetaObject() {
    static_assert(sizeof(I) == sizeof(QelIKvoUnknown), "an interface adds operations, never data");
    static const QelMetaClass meta(I::kName, QelClassKind::Interface, &Base::MetaObject(), sizeof(I));
    return meta;
  }
  const QelMetaClass& GetMetaObject() const override { return MetaObject(); }
};
