#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelGeometryKvo.h"

// Not available before the managers and the check-up collector are.

void QelKvoObject::ReframeDesignRange(QelKvoObject*, const double&, QelCloneManager&) {
  QelGeoFactoryProtected::RaiseUnavailableMethod("QelKvoObject::ReframeDesignRange");
}

int QelKvoObject::Check(QelTwx_CHECKUP*) {
  QelGeoFactoryProtected::RaiseUnavailableMethod("QelKvoObject::Check");
}

bool QelKvoObject::EnterCheckPass(const QelTwx_CHECKUP*) const {
  QelGeoFactoryProtected::RaiseUnavailableMethod("QelKvoObject::EnterCheckPass");
}

int QelKvoObject::Completed(int, const char*, void*) {
  QelGeoFactoryProtected::RaiseUnavailableMethod("QelKvoObject::Completed");
}

void QelGeometryKvo::ApplyTransformation(const QelMathTransformation&) {
  QelGeoFactoryProtected::RaiseUnavailableMethod("QelGeometryKvo::ApplyTransformation");
}

QelGeometry* QelGeoFactoryProtected::Clone(const QelGeometry*) {
  RaiseUnavailableMethod("QelGeoFactoryProtected::Clone");
}

void QelGeoFactoryProtected::RunCleaner(QelKvoObject&, int) {}
