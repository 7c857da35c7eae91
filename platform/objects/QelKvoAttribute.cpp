/*
 * Counts references atomically; Release uses acquire-release order so that the deleting thread
 * sees what others wrote before letting go.
 */
#include "platform/objects/QelKvoAttribute.h"

QelKvoAttribute::~QelKvoAttribute() = default;

std::uint32_t QelKvoAttribute::AddRef() noexcept {
  return _count.fetch_add(1, std::memory_order_relaxed) + 1;
}

std::uint32_t QelKvoAttribute::Release() noexcept {
  const std::uint32_t left = _count.fetch_sub(1, std::memory_order_acq_rel) - 1;
  if (left == 0) delete this;
  return left;
}
