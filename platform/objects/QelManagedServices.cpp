/*
 * Defines three methods, of three classes, that pass their own qualified name to
 * RaiseUnavailableMethod and do nothing with their arguments, so that the error can tell which
 * call it was.
 */
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelGeometryKvo.h"

// Not available before the managers are.

void QelKvoObject::ReframeDesignRange(QelKvoObject*, const double&, QelCloneManager&) {
  QelGeoFactoryProtected::RaiseUnavailableMethod("QelKvoObject::ReframeDesignRange");
}

void QelGeometryKvo::ApplyTransformation(const QelMathTransformation&) {
  QelGeoFactoryProtected::RaiseUnavailableMethod("QelGeometryKvo::ApplyTransformation");
}

QelGeometry* QelGeoFactoryProtected::Clone(const QelGeometry*) {
  RaiseUnavailableMethod("QelGeoFactoryProtected::Clone");
}
