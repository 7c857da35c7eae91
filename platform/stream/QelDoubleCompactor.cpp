/*
 * Writes and reads doubles without loss, in full or against a prediction. The two WithRef methods
 * mirror each other: the writer turns value and reference into ordinals, subtracts, folds the sign
 * into the lowest bit and leaves out leading zero bytes, and the reader undoes this backwards.
 * Neither reference nor count is in the stream.
 */
#include "platform/stream/QelDoubleCompactor.h"

#include <bit>
#include <cmath>

#include "platform/mathematics/QelMathStreamImpl.h"

// A value is stored as its distance from the reference, counted in representable numbers: first how many
// bytes the distance takes, then these bytes, lowest first.

namespace {

constexpr const char* kLabel = "CompactDouble";
constexpr std::uint64_t kSignBit = 1ull << 63;

// Numbers the doubles in their order, negative ones below 0.
std::uint64_t ToOrdinal(double value) {
  const auto bits = std::bit_cast<std::uint64_t>(value);
  // The bits of negative numbers grow away from zero, so they are inverted. -0.0 becomes -1, just
  // below +0.0 at 0, and so keeps its sign.
  return bits & kSignBit ? ~(bits & ~kSignBit) : bits;
}

double FromOrdinal(std::uint64_t ordinal) {
  return std::bit_cast<double>(ordinal & kSignBit ? ~ordinal | kSignBit : ordinal);
}

// Distances near 0 of either sign become small numbers: 0, -1, 1, -2, … → 0, 1, 2, 3, …
std::uint64_t Fold(std::uint64_t distance) { return distance << 1 ^ (distance & kSignBit ? ~0ull : 0); }
// The lowest bit tells the sign: 3 gives 1, inverted to -2, and 4 gives 2.
std::uint64_t Unfold(std::uint64_t folded) { return folded >> 1 ^ (folded & 1 ? ~0ull : 0); }

}  // namespace

void QelDoubleCompactor::WriteDoubleStandard(double value, int) { _stream.WriteDouble(value, kLabel); }

double QelDoubleCompactor::ReadDoubleStandard() {
  double value = 0.0;
  _stream.ReadDouble(value, kLabel);
  return value;
}

void QelDoubleCompactor::WriteDoubleWithRef(const double* value, const QelFixedPoint64::Number& reference,
                                            int count, int, int) {
  const std::uint64_t origin = ToOrdinal(QelFixedPoint64::ToDouble(reference));
  for (int i = 0; i < count; ++i) {
    if (!std::isfinite(value[i])) _stream.ThrowBadValue(kLabel);
    // The difference may wrap around 2^64; the reader's addition wraps back.
    const std::uint64_t folded = Fold(ToOrdinal(value[i]) - origin);
    // Rounded up to whole bytes: 300 has 9 bits and takes 2 bytes, 44 and 1. An exact prediction
    // has 0 bits and costs the size byte alone.
    const int size = (std::bit_width(folded) + 7) / 8;
    _stream.WriteUChar(static_cast<unsigned char>(size), kLabel);
    for (int k = 0; k < size; ++k) _stream.WriteUChar(static_cast<unsigned char>(folded >> 8 * k), kLabel);
  }
}

void QelDoubleCompactor::ReadDoubleWithRef(const QelFixedPoint64::Number& reference, int count, int,
                                           double* value) {
  const std::uint64_t origin = ToOrdinal(QelFixedPoint64::ToDouble(reference));
  for (int i = 0; i < count; ++i) {
    unsigned char size = 0;
    _stream.ReadUChar(size, kLabel);
    // More than 8 bytes would shift beyond the 64 bits of folded.
    _stream.CheckIndex(size, 0, 8, kLabel);
    std::uint64_t folded = 0;
    for (int k = 0; k < size; ++k) {
      unsigned char byte = 0;
      _stream.ReadUChar(byte, kLabel);
      folded |= static_cast<std::uint64_t>(byte) << 8 * k;
    }
    value[i] = FromOrdinal(origin + Unfold(folded));
    // Damaged bytes can add up to an infinity or NaN, which the writer refuses to store.
    if (!std::isfinite(value[i])) _stream.ThrowBadValue(kLabel);
  }
}
