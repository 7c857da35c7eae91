/*
 * Computes the checksum with the processor's instruction where it can, and with tables otherwise.
 * Both ways take eight bytes at a time, then the rest singly, and give the same answer. The
 * helpers work on the bare remainder; the public functions invert it on the way in and out.
 */
#include "platform/stream/QelCrc32c.h"

#include <array>
#include <cstring>

namespace {

// The polynomial 0x1EDC6F41 with its bits reversed, because the remainder is shifted to the right.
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
  // One more zero byte is one more step of the bytewise loop, so each table follows from the one
  // before.
  for (std::size_t k = 1; k < tables.size(); ++k)
    for (std::size_t byte = 0; byte < 256; ++byte)
      tables[k][byte] = tables[k - 1][byte] >> 8 ^ tables[0][tables[k - 1][byte] & 0xFF];
  return tables;
}

constexpr Tables kTables = MakeTables();

std::uint32_t AddByTables(std::uint32_t rest, const unsigned char* next, std::size_t size) {
  for (; size >= 8; size -= 8, next += 8) {
    std::uint64_t eight;
    std::memcpy(&eight, next, sizeof eight);
    // With the lowest byte first in memory, the remainder falls on the next four bytes.
    eight ^= rest;
    rest = 0;
    // Byte 0 has seven more behind it and takes table 7; byte 7 takes table 0.
    for (std::size_t k = 0; k < 8; ++k) rest ^= kTables[7 - k][eight >> 8 * k & 0xFF];
  }
  for (; size > 0; --size) rest = rest >> 8 ^ kTables[0][(rest ^ *next++) & 0xFF];
  return rest;
}

#if defined(__x86_64__) && defined(__GNUC__)
#define QEL_HAS_CRC32C_INSTRUCTION
// The processor has an instruction for this very polynomial.
__attribute__((target("sse4.2"))) std::uint32_t AddByInstruction(std::uint32_t rest,
                                                                 const unsigned char* next,
                                                                 std::size_t size) {
  std::uint64_t wide = rest;
  for (; size >= 8; size -= 8, next += 8) {
    std::uint64_t eight;
    std::memcpy(&eight, next, sizeof eight);
    wide = __builtin_ia32_crc32di(wide, eight);
  }
  rest = static_cast<std::uint32_t>(wide);
  for (; size > 0; --size) rest = __builtin_ia32_crc32qi(rest, *next++);
  return rest;
}

#endif

}  // namespace

std::uint32_t QelCrc32cByTables(const void* bytes, std::size_t size, std::uint32_t before) {
  // Inverting before undoes the last inversion of the previous call, which lets pieces be chained.
  return ~AddByTables(~before, static_cast<const unsigned char*>(bytes), size);
}

std::uint32_t QelCrc32c(const void* bytes, std::size_t size, std::uint32_t before) {
#ifdef QEL_HAS_CRC32C_INSTRUCTION
  // Asked at run time, since a processor without SSE4.2 would stop at the instruction.
  if (__builtin_cpu_supports("sse4.2"))
    return ~AddByInstruction(~before, static_cast<const unsigned char*>(bytes), size);
#endif
  return QelCrc32cByTables(bytes, size, before);
}
