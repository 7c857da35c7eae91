/*
 * Passes the fault code and the composed sentence to the base class and keeps the details for the
 * getters.
 */
#include "platform/mathematics/QelKvoStreamError.h"

// A null label becomes empty text, because std::string can't be built from null.
QelKvoStreamError::QelKvoStreamError(int fault, const std::string& path, const std::string& detail, int type,
                                     std::uint32_t tag, const char* label)
    : QelErrorClass(static_cast<std::uint32_t>(fault), (path.empty() ? "stream" : path) + ": " + detail),
      _fault(fault),
      _type(type),
      _tag(tag),
      _label(label ? label : "") {}
