#pragma once

#include <cstddef>
#include <vector>

#include "platform/framework/QelExport.h"

// Makes room for so many bytes in all. Large room comes in large pages where the system has them: then
// touching it for the first time, page by page, costs hardly anything.
QEL_EXPORT void QelReserveBytes(std::vector<unsigned char>& bytes, std::size_t size);
