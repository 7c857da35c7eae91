#include "library/Data_GeometricObjectsKvo.m/QelCompactDirections.h"

#include <bit>
#include <cstdint>

#include "platform/stream/QelKvoStreamImpl.h"

unsigned char QelGetMaskOfZeros(const QelMathVector& first, const QelMathVector& second) {
  unsigned char mask = 0;
  for (int k = 0; k < 6; ++k) {
    const double component = k < 3 ? first[k] : second[k - 3];
    if (std::bit_cast<std::uint64_t>(component) == 0) mask |= 1 << k;
  }
  return mask;
}

void QelWriteNonZeros(QelKvoStreamImpl& out, unsigned char mask, const QelMathVector& first,
                      const QelMathVector& second) {
  for (int k = 0; k < 6; ++k) {
    if (!(mask >> k & 1)) out.WriteDouble(k < 3 ? first[k] : second[k - 3], k < 3 ? "U" : "V");
  }
}

void QelReadNonZeros(QelKvoStreamImpl& in, unsigned char mask, QelMathVector& first, QelMathVector& second) {
  for (int k = 0; k < 6; ++k) {
    double& component = k < 3 ? first[k] : second[k - 3];
    component = 0.0;
    if (!(mask >> k & 1)) in.ReadDouble(component, k < 3 ? "U" : "V");
  }
}
