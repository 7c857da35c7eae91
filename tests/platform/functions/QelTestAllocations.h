#pragma once

#include <cstddef>

// Calls of operator new by this thread so far; the test program of this folder counts them all.
std::size_t GetAllocationCount();

// How often an operation allocates.
template <class Operation>
std::size_t CountAllocations(const Operation& operation) {
  const std::size_t before = GetAllocationCount();
  operation();
  return GetAllocationCount() - before;
}
