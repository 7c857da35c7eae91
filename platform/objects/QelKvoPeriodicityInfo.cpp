/*
 * Sets the pair from values read elsewhere; absence gives the defaults back.
 */
#include "platform/objects/QelKvoPeriodicityInfo.h"

void QelKvoPeriodicityInfo::UnStreamCompact(bool present, int continuity) {
  Kind = present ? 1 : 0;
  Continuity = present ? static_cast<short>(continuity) : static_cast<short>(-1);
}
