/*
 * Turns doubles into numbers with 64-bit mantissas, adds or subtracts these and rounds them back.
 * Add uses integers only, so the processor's rounding mode can't change a prediction.
 */
#include "platform/stream/QelFixedPoint64.h"

#include <bit>
#include <limits>
#include <utility>

namespace {

constexpr std::uint64_t kTopBit = 1ull << 63;
constexpr int kDroppedBits = 11;  // of the mantissa, in a double
constexpr int kLowestExponent = -1022;
constexpr int kBias = 1023;

}  // namespace

void QelFixedPoint64::Add(const Number& a, const Number& b, int mode, Number& result) {
  // Working on copies lets result be the same object as a or b.
  Number large = a, small = b;
  if (mode == 1) small.sign = !small.sign;
  // With the larger operand first, the shift and the difference below can't be negative, and the
  // result has its sign.
  if (large.exponent < small.exponent ||
      (large.exponent == small.exponent && large.mantissa < small.mantissa))
    std::swap(large, small);

  const int distance = large.exponent - small.exponent;
  // A shift by 64 or more would be undefined.
  const std::uint64_t shifted = distance < 64 ? small.mantissa >> distance : 0;
  if (large.sign == small.sign) {
    const std::uint64_t sum = large.mantissa + shifted;
    // A sum smaller than one of its terms has wrapped. For 1 + 1 two mantissas of 2^63 give 0; the
    // lost bit returns on top, and the exponent becomes 1.
    const bool carried = sum < shifted;
    large.mantissa = carried ? sum >> 1 | kTopBit : sum;
    large.exponent += carried;
  } else {
    large.mantissa -= shifted;
    // 1.5 - 1 leaves 2^62, moved up by one with exponent -1. Equal operands leave 64 zeros, too
    // many to shift by.
    const int zeros = std::countl_zero(large.mantissa);
    if (zeros < 64) large.mantissa <<= zeros;
    large.exponent -= zeros;
  }
  result = large.mantissa == 0 || large.exponent < kLowestExponent ? Number{} : large;
}

QelFixedPoint64::Number QelFixedPoint64::FromDouble(double value) {
  const auto bits = std::bit_cast<std::uint64_t>(value);
  const int biased = static_cast<int>(bits >> 52 & 0x7FF);
  // The shift drops the sign and all but the lowest exponent bit, which kTopBit replaces by the
  // implicit leading 1.
  return {biased == 0 ? 0 : bits << kDroppedBits | kTopBit, biased - kBias,
          static_cast<std::int32_t>(bits >> 63)};
}

double QelFixedPoint64::ToDouble(const Number& number) {
  const double sign = number.sign ? -1.0 : 1.0;
  if (number.mantissa == 0 || number.exponent < kLowestExponent) return sign * 0.0;

  std::uint64_t kept = number.mantissa >> kDroppedBits;
  const std::uint64_t dropped = number.mantissa & ((1u << kDroppedBits) - 1);
  constexpr std::uint64_t half = 1u << (kDroppedBits - 1);
  if (dropped > half || (dropped == half && (kept & 1))) ++kept;
  if (number.exponent > kBias) return sign * std::numeric_limits<double>::infinity();
  // A carry out of the mantissa raises the exponent by itself; the highest one then gives infinity.
  const std::uint64_t exponent = static_cast<std::uint64_t>(number.exponent + kBias - 1) << 52;
  // The leading 1 in kept adds one to the exponent field, which was therefore taken one lower:
  // 1022 + 1 for 1.0.
  return sign * std::bit_cast<double>(exponent + kept);
}
