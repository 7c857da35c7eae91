#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

#include "platform/framework/QelExport.h"

// Tells in which of n pieces a value lies, in the same time for any n. The pieces are given by n + 1 borders
// in increasing order. An inner border belongs to the piece that starts there; the end pieces go on outside.
//
// The range is cut into buckets of equal width, and each knows the pieces that it meets. The borders stay
// with the caller, who hands them over again at each search. Searching writes nothing.
class QEL_EXPORT QelMathPieceFinder {
 public:
  // Needs no memory for as many pieces as before.
  void Prepare(int count, const double* borders);

  // The piece, from 0; the first one for a number that is none.
  int Find(double x, const double* borders) const {
    const int candidate = GetCandidate(x);
    if (candidate == _count) [[unlikely]]
      return FindInCrowd(x, borders);
    return std::min(candidate + (x >= borders[candidate + 1]), _count - 1);
  }
  // The last piece that starts in an earlier bucket than x: x lies in this piece or the next one. The number
  // of pieces when several start in the bucket of x.
  int GetCandidate(double x) const { return _candidates[GetBucket(x)]; }

  std::size_t GetDynamicMemoryBytes() const { return _candidates.capacity() * sizeof(int); }

 private:
  // Never falls when x grows, whatever the rounding; 0 for a number that is none.
  std::ptrdiff_t GetBucket(double x) const {
    const double bucket = (x - _start) * _bucketsPerUnit;
    const double positive = bucket > 0.0 ? bucket : 0.0;
    return static_cast<std::ptrdiff_t>(positive < _lastBucket ? positive : _lastBucket);
  }
  int FindInCrowd(double x, const double* borders) const;

  std::vector<int> _candidates{0};  // of each bucket
  int _count = 1;
  double _start = 0.0;
  double _bucketsPerUnit = 0.0;
  double _lastBucket = 0.0;
};
