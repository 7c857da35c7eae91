// What the records of points on curves and on surfaces have in common.
#include "library/PointKvo.m/Points/QelPointOnSupportKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/stream/QelKvoStream.h"

void QelPointOnSupportKvo::WriteSupport(QelKvoStreamImpl& stream) const {
  stream.WriteLinkedObjectsCount(this, 1, 0);
  stream.WriteObject(GetInterface(), _support, "Support", 0);
}

void QelPointOnSupportKvo::CheckLinkOfRecord(const QelListPtrQelIKvoObject& links) {
  if (links.Size() == 0)
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelPointOnSupportKvo", __LINE__);
}
