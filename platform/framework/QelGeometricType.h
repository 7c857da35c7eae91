#pragma once

#include <cstdint>

// Type code of a geometric class: eight hexadecimal digits. The leading ones name the branch of the class
// tree, the lowest tells how many leading digits a test against this code compares.
using QelGeometricType = std::uint32_t;

constexpr bool QelIsTypeOf(QelGeometricType own, QelGeometricType asked) {
  const unsigned depth = asked & 0xF;
  const std::uint32_t mask = depth == 0 ? 0u : depth < 8 ? ~0u << (32 - 4 * depth) : ~0u;
  return ((own ^ asked) & mask) == 0;
}
