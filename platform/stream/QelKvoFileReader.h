#pragma once

#include <iosfwd>
#include <string>
#include <vector>

#include "platform/framework/QelExport.h"

// The bytes of a file. It's read, not mapped: others may cut it meanwhile. Throws QelKvoStreamError, also for
// more than 64 MiB that are no image.
QEL_EXPORT std::vector<unsigned char> QelKvoReadFile(const std::string& path);
// The next image of a stream, and nothing behind it; everything when there is no image, up to 64 MiB as well.
QEL_EXPORT std::vector<unsigned char> QelKvoReadStream(std::istream& input);
