#include "platform/stream/QelCrc32c.h"

#include <array>
#include <cstring>

namespace {

constexpr std::uint32_t kReflectedPolynomial = 0x82F63B78;

// tables[k][b] is the effect of byte b followed by k zero bytes, so that eight bytes are taken at once.
using Tables = std::array<std::array<std::uint32_t, 256>, 8>;

constexpr Tables MakeTables() {
  Tables tables{};
  for (std::uint32_t byte = 0; byte < 256; ++byte) {
    std::uint32_t rest = byte;
    for (int bit = 0; bit < 8; ++bit) rest = rest >> 1 ^ (rest & 1 ? kReflectedPolynomial : 0);
    tables[0][byte] = rest;
  }
  for (std::size_t k = 1; k < tables.size(); ++k)
    for (std::size_t byte = 0; byte < 256; ++byte)
      tables[k][byte] = tables[k - 1][byte] >> 8 ^ tables[0][tables[k - 1][byte] & 0xFF];
  return tables;
}

constexpr Tables kTables = MakeTables();

}  // namespace

std::uint32_t QelCrc32c(const void* bytes, std::size_t size, std::uint32_t before) {
  const auto* next = static_cast<const unsigned char*>(bytes);
  std::uint32_t rest = ~before;
  for (; size >= 8; size -= 8, next += 8) {
    std::uint64_t eight;
    std::memcpy(&eight, next, sizeof eight);
    eight ^= rest;
    rest = 0;
    for (std::size_t k = 0; k < 8; ++k) rest ^= kTables[7 - k][eight >> 8 * k & 0xFF];
  }
  for (; size > 0; --size) rest = rest >> 8 ^ kTables[0][(rest ^ *next++) & 0xFF];
  return ~rest;
}
