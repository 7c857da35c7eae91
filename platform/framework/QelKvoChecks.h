#pragma once

#include <cstdint>

#include "platform/framework/QelExport.h"

// True for null or an address that no object can have, because it is not a multiple of 8.
inline bool QelKvoNameBadAddressY8(const void* address) {
  const auto value = reinterpret_cast<std::uintptr_t>(address);
  return value == 0 || value % 8 != 0;
}

struct QelKvoBreakPoint {
  // Number of this build of the library, greater than 0.
  QEL_EXPORT static std::uint32_t CurrentBuild();
};
