#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelGeometricType.h"

class QelIKvoObject;

// Whether a linked object is there: false for null and for a removed object. An object of another type, or
// one on top of a thousand others or more, can only come from damaged data: QelGeoObIntError
// "GeoObIntInvalidParameterValue". Context and option are accepted, without effect.
QEL_EXPORT bool QelKvoValidObject(const QelIKvoObject* object, QelGeometricType type, const void* = nullptr,
                                  int = 0);
inline bool QelKvoValidObjectY8(const QelIKvoObject* object, QelGeometricType type,
                                const void* context = nullptr, int option = 0) {
  return QelKvoValidObject(object, type, context, option);
}
