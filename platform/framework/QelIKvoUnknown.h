#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <new>

#include "platform/framework/QelBaseUnknown.h"

// "GeoObInInvalidPointer", for a needed object that isn't there. Apart from its callers, which are quicker
// for it.
[[noreturn]] QEL_EXPORT void QelThrowMissing(const char* what);

// The interface object: what callers hold of an object of the library. It points to the implementation, and
// the operations of the interfaces derived from it call that one. It outlives the implementation as long as
// somebody holds it; then IsNull is true and every operation throws.
//
// Its count starts at 1, the reference that the implementation holds. Callers add and release theirs; nobody
// deletes it, and the compiler refuses it.
class QEL_EXPORT QelIKvoUnknown : public QelBaseUnknown {
 public:
  static constexpr const char* kName = "QelIKvoUnknown";

  explicit QelIKvoUnknown(QelBaseUnknown* implementation) : _implementation(implementation) {}

  static const char* ClassName() { return kName; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;

  using QelBaseUnknown::QueryInterface;
  QelResult QueryInterface(const QelIID& id, void** out) override;
  std::uint32_t Release() noexcept override;
  QelBaseUnknown* GetImpl(int which = 0) override;
  bool IsNull() const override { return Implementation() == nullptr; }

  std::uint32_t GetInterfaceCount() const { return GetReferenceCount(); }

  // Called by the dying implementation only: forgets it and drops its reference.
  void Detach() noexcept;

 protected:
  // For Release and Detach. An interface is made by its class's CreateFor.
  static void* operator new(std::size_t size);
  static void operator delete(void* itf) noexcept;

  QelBaseUnknown* Implementation() const noexcept { return _implementation.load(std::memory_order_acquire); }

  // The implementation as K, which it must be. Throws when it is gone.
  template <class K>
  K& Impl() const {
    QelBaseUnknown* const implementation = Implementation();
    if (!implementation) ThrowNoImplementation();
    return static_cast<K&>(*implementation);
  }

  [[noreturn]] void ThrowNoImplementation() const;

 private:
  template <class K>
  friend K& QelImplOf(const QelIKvoUnknown& itf);

  std::atomic<QelBaseUnknown*> _implementation;
};

// The implementation as K, which it must be, for those that hold another object by its interface and evaluate
// it. Throws when it is gone.
template <class K>
K& QelImplOf(const QelIKvoUnknown& itf) {
  return itf.Impl<K>();
}

// The same for an object that can be missing. The error tells what is.
template <class K>
K& QelImplOf(const QelIKvoUnknown* itf, const char* what) {
  if (!itf) [[unlikely]]
    QelThrowMissing(what);
  return QelImplOf<K>(*itf);
}
