/*
 * Frees the replaced functions once the lock count is down to 0, and ignores a null object.
 */
#include "platform/objects/QelKvoEquation.h"

#include "platform/objects/QelKvoObject.h"

void QelKvoEquationRelease(QelKvoObject* object, const void*, int count, unsigned) {
  if (object && count == 0) object->DeleteRetiredFunctions();
}
