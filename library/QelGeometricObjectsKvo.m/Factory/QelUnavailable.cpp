/*
 * Raises the internal error behind QelUnavailable, outside the template so that it is compiled
 * once.
 */
#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

#include "platform/framework/QelGeometricObjectsErrors.h"

void QelThrowUnavailable(const char* operation) {
  QelGeometricObjectsInternalError(0x20008).SetParameters(1, operation).Throw("QelUnavailable", __LINE__);
}
