/*
 * Finds the zero components of two directions and exchanges the others.
 */
#include "library/Data_GeometricObjectsKvo.m/QelCompactDirections.h"

#include <bit>
#include <cstdint>

#include "platform/stream/QelKvoStreamImpl.h"

unsigned char QelGetMaskOfZeros(const QelMathVector& first, const QelMathVector& second) {
  unsigned char mask = 0;
  for (int k = 0; k < 6; ++k) {
    const double component = k < 3 ? first[k] : second[k - 3];
    // Comparing bits keeps -0.0 in the record, which == would take for +0.0.
    if (std::bit_cast<std::uint64_t>(component) == 0) mask |= 1 << k;
  }
  return mask;
}

void QelExchangeNonZeros(QelKvoStreamImpl& record, unsigned char mask, QelMathVector& first,
                         QelMathVector& second) {
  // A mask of 10, that is 2 + 8, leaves out first[1] and second[0].
  for (int k = 0; k < 6; ++k)
    record.FieldUnless(mask >> k & 1, 0.0, k < 3 ? first[k] : second[k - 3], k < 3 ? "U" : "V");
}
