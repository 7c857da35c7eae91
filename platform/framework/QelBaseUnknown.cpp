/*
 * Counts references and answers interface queries. An object starts with one reference, which
 * belongs to its creator. A successful query hands out the object itself with one more reference,
 * so each has to be matched by a Release. Release leaves it to DropReference to decide, in one
 * atomic step, whether the caller took the last one.
 */
#include "platform/framework/QelBaseUnknown.h"

QelBaseUnknown::~QelBaseUnknown() = default;

const QelMetaClass& QelBaseUnknown::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, nullptr, sizeof(QelBaseUnknown));
  return meta;
}

const QelMetaClass& QelBaseUnknown::GetMetaObject() const { return MetaObject(); }

QelResult QelBaseUnknown::QueryInterface(const QelIID& id, void** out) {
  if (!out) return QelResultFailure;
  *out = nullptr;
  if (IsNull() || !GetMetaObject().IsAKindOf(id)) return QelResultNoInterface;
  AddRef();
  *out = this;
  return QelResultDone;
}

QelBaseUnknown* QelBaseUnknown::QueryInterface(const char* interfaceName) {
  if (!interfaceName) return nullptr;
  void* out = nullptr;
  QueryInterface(QelIIDFromName(interfaceName), &out);
  return static_cast<QelBaseUnknown*>(out);
}

std::uint32_t QelBaseUnknown::AddRef() noexcept { return _count.fetch_add(1, std::memory_order_relaxed) + 1; }

std::uint32_t QelBaseUnknown::Release() noexcept {
  std::uint32_t left = 0;
  if (DropReference(left)) delete this;
  // The count comes from the local variable, because the object may already be deleted here.
  return left;
}

// A failed exchange reloads count, so the loop retries with the current value or stops at 0. When
// two threads release at count 2, one gets left 1 and false, the other left 0 and true: only one
// deletes.
bool QelBaseUnknown::DropReference(std::uint32_t& left) noexcept {
  std::uint32_t count = _count.load(std::memory_order_relaxed);
  while (count != 0) {
    if (_count.compare_exchange_weak(count, count - 1, std::memory_order_acq_rel,
                                     std::memory_order_relaxed)) {
      left = count - 1;
      return left == 0;
    }
  }
  left = 0;
  return false;
}

QelBaseUnknown* QelBaseUnknown::GetImpl(int) { return this; }

void QelBaseUnknown::SetImpl(QelBaseUnknown*) {}

bool QelBaseUnknown::IsNull() const { return false; }

bool QelBaseUnknown::IsEqual(const QelBaseUnknown* other) const {
  if (!other) return false;
  if (other == this) return true;
  const QelBaseUnknown* const own = const_cast<QelBaseUnknown*>(this)->GetImpl();
  return own && own == const_cast<QelBaseUnknown*>(other)->GetImpl();
}

QelResult QelBaseUnknown::ChangeComponentState(int, int, const void*) { return QelResultDone; }

void QelBaseUnknown::OnInterfaceUnused() noexcept {}
