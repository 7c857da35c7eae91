/*
 * Replaces the global operator new and delete on top of malloc and free, so that calls are counted
 * per thread and chosen ones can be made to fail.
 */
#include "platform/functions/QelTestAllocations.h"

#include <cstdlib>
#include <new>

namespace {

thread_local std::size_t allocationCount = 0;
thread_local int left = -1;  // calls that succeed before one fails; below 0: all do
thread_local bool allFail = false;
thread_local bool hasFailed = false;

bool MustFail() {
  if (left < 0) return false;
  if (left > 0) {
    --left;
    return false;
  }
  // With allFail set, left stays 0 and the calls after this one fail too.
  if (!allFail) left = -1;
  hasFailed = true;
  return true;
}

}  // namespace

std::size_t GetAllocationCount() { return allocationCount; }

QelFailingAllocations::QelFailingAllocations(int n, bool all) {
  hasFailed = false;
  allFail = all;
  left = n;
}
QelFailingAllocations::~QelFailingAllocations() { left = -1; }
bool QelFailingAllocations::HasFailed() { return hasFailed; }

void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  ++allocationCount;
  // malloc(0) may return null, which would look like a failure, so at least one byte is asked for.
  return MustFail() ? nullptr : std::malloc(size ? size : 1);
}
void* operator new(std::size_t size) {
  if (void* const memory = operator new(size, std::nothrow)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
void operator delete(void* memory, const std::nothrow_t&) noexcept { std::free(memory); }
