#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string_view>

// Result of a framework call.
using QelResult = std::uint32_t;
using QelLONG32 = std::int32_t;

inline constexpr QelResult QelResultDone = 0;
inline constexpr QelResult QelResultNoInterface = 0x80004002;
inline constexpr QelResult QelResultFailure = 0x80004005;

// Identifier of a class or an interface: 128 bits, compared as a whole.
struct QelIID {
  std::uint64_t hi{}, lo{};

  friend constexpr bool operator==(const QelIID&, const QelIID&) = default;
  friend constexpr auto operator<=>(const QelIID&, const QelIID&) = default;
};

template <>
struct std::hash<QelIID> {
  std::size_t operator()(const QelIID& id) const noexcept { return static_cast<std::size_t>(id.hi ^ id.lo); }
};

namespace QelIIDDetail {

constexpr std::uint64_t Fnv1a(std::string_view text, std::uint64_t start) {
  std::uint64_t hash = start;
  for (const char c : text) {
    hash ^= static_cast<unsigned char>(c);
    hash *= 0x100000001b3u;
  }
  return hash;
}

constexpr std::uint64_t HexDigit(char c) {
  if (c >= '0' && c <= '9') return static_cast<std::uint64_t>(c - '0');
  if (c >= 'a' && c <= 'f') return static_cast<std::uint64_t>(c - 'a' + 10);
  if (c >= 'A' && c <= 'F') return static_cast<std::uint64_t>(c - 'A' + 10);
  throw "not a hexadecimal digit";
}

}  // namespace QelIIDDetail

// The identifier that belongs to a name: two chained 64-bit hashes, computed by the compiler for constants.
constexpr QelIID QelIIDFromName(std::string_view name) {
  const std::uint64_t hi = QelIIDDetail::Fnv1a(name, 0xcbf29ce484222325u);
  return {hi, QelIIDDetail::Fnv1a(name, hi)};
}

// The identifier written as "{8-4-4-4-12 hexadecimal digits}". Any other text does not compile as a constant.
constexpr QelIID QelIIDFromText(std::string_view guid) {
  if (guid.size() != 38 || guid.front() != '{' || guid.back() != '}') throw "not an identifier in braces";
  QelIID id;
  int digits = 0;
  for (std::size_t i = 1; i < 37; ++i) {
    if (i == 9 || i == 14 || i == 19 || i == 24) {
      if (guid[i] != '-') throw "a hyphen is missing";
      continue;
    }
    std::uint64_t& half = digits++ < 16 ? id.hi : id.lo;
    half = half << 4 | QelIIDDetail::HexDigit(guid[i]);
  }
  return id;
}
