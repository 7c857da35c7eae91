#pragma once

#include <cstdint>

#include "platform/framework/QelExport.h"

// Numbers with a full 64-bit mantissa: predictions that must come out the same on every machine.
class QEL_EXPORT QelFixedPoint64 {
 public:
  static constexpr std::int32_t kZeroExponent = -1023;

  // ± mantissa / 2^63 · 2^exponent, with the highest bit of the mantissa set. Zero has mantissa 0 and
  // kZeroExponent.
  struct Number {
    std::uint64_t mantissa = 0;
    std::int32_t exponent = kZeroExponent;
    std::int32_t sign = 0;  // 1 for negative numbers
    bool operator==(const Number&) const = default;
  };

  // Mode 0 adds, 1 subtracts. What the smaller operand has below the last bit of the larger one is dropped.
  static void Add(const Number& a, const Number& b, int mode, Number& result);
  static void Copy(const Number& source, Number& target) { target = source; }

  static Number FromDouble(double value);        // subnormal numbers become zero
  static double ToDouble(const Number& number);  // the nearest one, ties to even
};
