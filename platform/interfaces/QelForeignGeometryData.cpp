/*
 * Gives foreign geometry data an empty dump and a type-checked way to the implementation of the
 * object that carries it.
 */
#include "platform/interfaces/QelForeignGeometryData.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelKvoObject.h"

void QelForeignGeometryData::Dump(QelKvoOutput&) const {}

const QelKvoObject& QelForeignGeometryData::GetOwner(QelGeometricType type) const {
  const QelKvoObject* const owner = QelKvoObject::GetImplKvo(static_cast<const QelIKvoObject*>(_owner));
  // The null test has to come first: IsATypeOf would otherwise be called through a null pointer.
  if (!owner || !owner->IsATypeOf(type))
    QelGeoObInError(0, "GeoObInInvalidPointer")
        .SetParameters(1, "QelForeignGeometryData")
        .Throw("QelForeignGeometryData", __LINE__);
  return *owner;
}
