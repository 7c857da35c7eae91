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

  // The piece, from 0; any one for a number that is none.
  int Find(double x, const double* borders) const {
    const int candidate = GetCandidate(x);
    if (candidate == _count) [[unlikely]]
      return FindInCrowd(x, borders);
    return std::min(candidate + (x >= borders[candidate + 1]), _count - 1);
  }
  // The last piece that starts in an earlier bucket than x: x lies in this piece or the next one. The number
  // of pieces when several start in the bucket of x.
  int GetCandidate(double x) const { return _candidates[GetBucket(x)]; }
  bool IsCrowd(int candidate) const { return candidate == _count; }
  // Whether x lies in a piece, not before the first or behind the last one.
  bool IsInside(double x) const { return x >= _start && x < _end; }

  std::size_t GetDynamicMemoryBytes() const { return _candidates.capacity() * sizeof(int); }

 private:
  // Never falls when x grows, whatever the rounding; 0 for a number that is none.
  std::ptrdiff_t GetBucket(double x) const {
    if (!IsInside(x)) [[unlikely]]
      return x >= _end ? static_cast<std::ptrdiff_t>(_candidates.size()) - 1 : 0;
    return static_cast<std::ptrdiff_t>((x - _start) * _bucketsPerUnit);
  }
  int FindInCrowd(double x, const double* borders) const;

  std::vector<int> _candidates{0};  // of each bucket, the last one being for what lies behind the pieces
  int _count = 1;
  double _start = 0.0;
  double _end = 0.0;  // nothing lies inside when a range is too long or too short to be cut
  double _bucketsPerUnit = 0.0;
};
