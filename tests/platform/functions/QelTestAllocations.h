#pragma once

#include <cstddef>

// Each test program that includes QelTestAllocations.cpp counts its calls of operator new, and can make them
// fail.

// Calls by this thread so far.
std::size_t GetAllocationCount();

// How often an operation allocates.
template <class Operation>
std::size_t CountAllocations(const Operation& operation) {
  const std::size_t before = GetAllocationCount();
  operation();
  return GetAllocationCount() - before;
}

// While it lives, one call of operator new by this thread fails: the n-th, counted from 0. With all set, so
// do those after it.
class QelFailingAllocations {
 public:
  explicit QelFailingAllocations(int n, bool all = false);
  ~QelFailingAllocations();
  QelFailingAllocations(const QelFailingAllocations&) = delete;
  QelFailingAllocations& operator=(const QelFailingAllocations&) = delete;

  static bool HasFailed();  // since the last one was made
};
