/*
 * Implements the interface half of an interface and implementation pair that point at each other's
 * lifetime. Queries and GetImpl go through one atomic pointer to the implementation, which Detach
 * clears. This object deletes itself either in Detach, when no caller holds it any more, or in a
 * later Release that finds the pointer already null.
 */
#include "platform/framework/QelIKvoUnknown.h"

#include "platform/framework/QelGeometricObjectsErrors.h"

const QelMetaClass& QelIKvoUnknown::MetaObject() {
  static const QelMetaClass meta(kName, QelClassKind::Interface, &QelBaseUnknown::MetaObject(),
                                 sizeof(QelIKvoUnknown));
  return meta;
}

const QelMetaClass& QelIKvoUnknown::GetMetaObject() const { return MetaObject(); }

QelResult QelIKvoUnknown::QueryInterface(const QelIID& id, void** out) {
  const QelResult own = QelBaseUnknown::QueryInterface(id, out);
  // Only a missing interface is looked for further; success and other errors are final.
  if (own != QelResultNoInterface) return own;
  // Interfaces that others add to the object are known to the object itself.
  QelBaseUnknown* const implementation = GetImpl();
  return implementation ? implementation->QueryInterface(id, out) : own;
}

std::uint32_t QelIKvoUnknown::Release() noexcept {
  std::uint32_t left = 0;
  if (!DropReference(left)) return left;
  // Either call can delete this object.
  if (QelBaseUnknown* const implementation = Implementation()) {
    implementation->OnInterfaceUnused();
  } else {
    delete this;
  }
  return 0;
}

QelBaseUnknown* QelIKvoUnknown::GetImpl(int which) {
  QelBaseUnknown* const implementation = Implementation();
  // With 0 the implementation's own GetImpl decides; another value gives the pointer held here.
  // Null stays null in both cases.
  return implementation && which == 0 ? implementation->GetImpl() : implementation;
}

void* QelIKvoUnknown::operator new(std::size_t size) { return ::operator new(size); }

void QelIKvoUnknown::operator delete(void* itf) noexcept { ::operator delete(itf); }

void QelIKvoUnknown::Detach() noexcept {
  // Cleared before the reference is dropped, so that a later last Release finds null and deletes
  // this object instead of calling the dead implementation.
  _implementation.store(nullptr, std::memory_order_release);
  std::uint32_t left = 0;
  DropReference(left);
  if (left == 0) delete this;
}

void QelIKvoUnknown::ThrowNoImplementation() const {
  QelGeoObInError(0, "GeoObInInvalidPointer")
      .SetParameters(1, IsA())
      .Explain(IsA(), ": the object was removed, or its model is closed")
      .Throw("QelIKvoUnknown", __LINE__);
}

void QelThrowMissing(const char* what) {
  QelGeoObInError(0, "GeoObInInvalidPointer").SetParameters(1, what).Throw("QelIKvoUnknown", __LINE__);
}
