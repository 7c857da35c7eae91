#pragma once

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
