/*
 * Tests a linked object before use: one without an implementation gives false, one of the wrong
 * type or at the depth limit throws, and the rest give true.
 */
#include "platform/objects/QelKvoValidObject.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelKvoObject.h"

bool QelKvoValidObject(const QelIKvoObject* object, QelGeometricType type, const void*, int) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation) return false;
  if (!implementation->IsATypeOf(type) || implementation->GetUses().GetDepth() >= QelKvoUses::kMaxDepth) {
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelKvoValidObject", __LINE__);
  }
  return true;
}
