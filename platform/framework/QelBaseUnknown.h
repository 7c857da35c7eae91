#pragma once

#include <atomic>
#include <cstdint>

#include "platform/framework/QelExport.h"
#include "platform/framework/QelIID.h"
#include "platform/framework/QelMetaClass.h"

class QelKvoObject;

// Base of everything that is reference counted and asked for its interfaces: implementation objects, their
// extensions and the interface objects that callers hold.
class QEL_EXPORT QelBaseUnknown {
 public:
  QelBaseUnknown() = default;
  QelBaseUnknown(const QelBaseUnknown&) = delete;
  QelBaseUnknown& operator=(const QelBaseUnknown&) = delete;
  virtual ~QelBaseUnknown();

  static const char* ClassName() { return "QelBaseUnknown"; }
  static const QelMetaClass& MetaObject();
  virtual const QelMetaClass& GetMetaObject() const;
  const char* IsA() const { return GetMetaObject().IsA(); }
  bool IsAKindOf(const char* name) const { return GetMetaObject().IsAKindOf(name); }

  // The object that answers as the given interface, with one reference added. None: null and
  // QelResultNoInterface. An object whose implementation is gone has no interface.
  virtual QelResult QueryInterface(const QelIID& id, void** out);
  QelBaseUnknown* QueryInterface(const char* interfaceName);

  // Both answer the new count. The object deletes itself when the count falls to 0, unless a model owns it.
  virtual std::uint32_t AddRef() noexcept;
  virtual std::uint32_t Release() noexcept;

  // 0: the implementation object; 1: the object that answers the interface's operations. They differ only for
  // an implementation that leaves its operations to an extension.
  virtual QelBaseUnknown* GetImpl(int which = 0);
  // Tells an extension which object it extends.
  virtual void SetImpl(QelBaseUnknown* bound);
  virtual bool IsNull() const;
  // The same implementation behind both, or the same pointer.
  bool IsEqual(const QelBaseUnknown* other) const;

  // The object itself when it is an implementation object of the object library; else null.
  virtual QelKvoObject* CastToKvoObject() noexcept { return nullptr; }

  virtual QelResult ChangeComponentState(int from, int to, const void* context);
  // Nobody holds the interface object of this implementation any more.
  virtual void OnInterfaceUnused() noexcept;

 protected:
  std::uint32_t GetReferenceCount() const noexcept { return _count.load(std::memory_order_relaxed); }
  // One reference less, never below 0. True when this call took the last one.
  bool DropReference(std::uint32_t& left) noexcept;

 private:
  std::atomic<std::uint32_t> _count{1};
};
