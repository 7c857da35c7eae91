/*
 * Replaces the global allocation operators to count allocations separately for each thread.
 */
#include <cstdlib>
#include <new>

#include "platform/objects/QelTestSupport.h"

namespace {
thread_local std::size_t allocationCount = 0;
}

std::size_t GetAllocationCount() { return allocationCount; }

void* operator new(std::size_t size) {
  ++allocationCount;
  // malloc(0) may return null, which would be taken for exhausted memory.
  if (void* const memory = std::malloc(size ? size : 1)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
