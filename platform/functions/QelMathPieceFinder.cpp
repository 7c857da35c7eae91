/*
 * Cuts the range of the borders into eight buckets per piece and notes for each bucket where a
 * search has to begin, so that a look-up and one comparison mostly suffice.
 */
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
  // Each piece is the candidate up to the bucket in which the next one starts.
  std::ptrdiff_t from = 0;
  // Borders 0, 1, 2 give 16 buckets, 8 to a unit. Border 1 falls in bucket 8, so buckets 0 to 8
  // hold piece 0 and buckets 9 to 16 hold piece 1.
  for (int i = 0; i < count; ++i) {
    const std::ptrdiff_t last = i + 1 < count ? GetBucket(borders[i + 1]) : buckets;
    if (last >= from) {
      std::fill(_candidates.begin() + from, _candidates.begin() + last + 1, i);
      from = last + 1;
    } else if (i + 1 < count) {
      _candidates[static_cast<std::size_t>(last)] = count;
    }
  }
}

int QelMathPieceFinder::FindInCrowd(double x, const double* borders) const {
  // Both outer borders are left out, which keeps the result within 0 and _count - 1 for any x.
  return static_cast<int>(std::upper_bound(borders + 1, borders + _count, x) - borders) - 1;
}
