/*
 * Grows the capacity of a byte vector ahead of its use and, where the system offers it, asks for
 * large pages for the part that can hold them.
 */
#include "platform/mathematics/QelReserveBytes.h"

#ifdef __linux__
#include <sys/mman.h>
#endif

#include <cstdint>

void QelReserveBytes(std::vector<unsigned char>& bytes, std::size_t size) {
  if (size <= bytes.capacity()) return;
  bytes.reserve(size);
#ifdef MADV_HUGEPAGE
  constexpr std::uintptr_t largePage = std::uintptr_t{1} << 21;
  const std::uintptr_t begin = reinterpret_cast<std::uintptr_t>(bytes.data());
  // Rounds the begin up and the end down to multiples of 2 MiB, so that the advice covers whole
  // large pages inside the vector's own room and none of its neighbours.
  const std::uintptr_t first = (begin + largePage - 1) & ~(largePage - 1);
  const std::uintptr_t last = (begin + bytes.capacity()) & ~(largePage - 1);
  // A hint: it doesn't matter whether it's heard.
  if (first < last) ::madvise(reinterpret_cast<void*>(first), last - first, MADV_HUGEPAGE);
#endif
}
