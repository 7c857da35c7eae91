#include "platform/functions/QelMathPieceFinder.h"

#include <cmath>

void QelMathPieceFinder::Prepare(int count, const double* borders) {
  constexpr int kBucketsPerPiece = 8;
  if (count < 1) {
    *this = {};
    return;
  }
  const int buckets = kBucketsPerPiece * count;
  _candidates.resize(static_cast<std::size_t>(buckets) + 1);  // the only step that can fail
  const double length = borders[count] - borders[0];
  _count = count;
  _start = borders[0];
  _bucketsPerUnit = buckets / length;
  _end = std::isfinite(length) && std::isfinite(_bucketsPerUnit) ? borders[count] : _start;
  for (int k = 0, i = 0; k <= buckets; ++k) {
    while (i + 1 < count && GetBucket(borders[i + 1]) < k) ++i;
    _candidates[static_cast<std::size_t>(k)] = i + 2 < count && GetBucket(borders[i + 2]) == k ? count : i;
  }
}

int QelMathPieceFinder::FindInCrowd(double x, const double* borders) const {
  return static_cast<int>(std::upper_bound(borders + 1, borders + _count, x) - borders) - 1;
}
