#pragma once

#include <cstddef>
#include <cstdint>

#include "platform/framework/QelExport.h"

// Checksum of Castagnoli's polynomial 0x1EDC6F41. It finds every change of up to 32 neighbouring bits.
// For bytes in several pieces, give each call the answer of the one before.
QEL_EXPORT std::uint32_t QelCrc32c(const void* bytes, std::size_t size, std::uint32_t before = 0);
// The same for processors without an instruction for it.
QEL_EXPORT std::uint32_t QelCrc32cByTables(const void* bytes, std::size_t size, std::uint32_t before = 0);
