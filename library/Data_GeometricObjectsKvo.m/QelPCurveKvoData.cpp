// What the records of p-curves have in common.
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

void QelPCurveKvo::WriteSupport(QelKvoStreamImpl& stream) const {
  stream.WriteLinkedObjectsCount(this, 1, 0);
  stream.WriteObject(GetInterface(), GetSupport(), "", 0);
}

void QelPCurveKvo::ReadSupport(QelListPtrQelIKvoObject& links) {
  QelIKvoObject* const support = links.Size() > 0 ? links[1] : nullptr;
  if (!QelKvoValidObject(support, QelSurface::TypeCode))
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelPCurveKvo", __LINE__);
  SubscribeToSupport(static_cast<QelSurface*>(QelOwnInterface(support)));
}

void QelPCurveKvo::SaveLimitData(QelKvoStreamImpl& stream) const {
  QelKvoStreamKvoImpl* const image = stream.CastToKvoImpl();
  if (!image || !image->IsSavingLimitData()) return;
  double values[2];
  int arcs[2];
  GetLimits().GetLocalExtremities(values[0], values[1], arcs[0], arcs[1]);
  image->SaveLimitData_Partial(GetInterface(), values, arcs);
}
