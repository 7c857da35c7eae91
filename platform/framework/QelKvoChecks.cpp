/*
 * Answers the value that QEL_BUILD_NUMBER had when this source was compiled.
 */
#include "platform/framework/QelKvoChecks.h"

std::uint32_t QelKvoBreakPoint::CurrentBuild() { return QEL_BUILD_NUMBER; }
