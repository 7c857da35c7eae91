// What the records of p-curves have in common.
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/Data_GeometricObjectsKvo.m/QelSaveLimitData.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/stream/QelKvoStreamImpl.h"

// The exchanges of p-curves call this first, since what follows can depend on the surface, such as
// patch numbers. On reading, the curve subscribes to its support after the check for null.
void QelPCurveKvo::ExchangeSupport(QelKvoStreamImpl& record) {
  QelSurface* support = GetSupport();
  record.PlainLink(support, "Support");
  if (!support) RefuseRecord();
  if (!record.IsWriting()) SubscribeToSupport(support);
}

void QelPCurveKvo::SaveLimitData(QelKvoStreamImpl& stream, const QelCrvLimits& limits) const {
  QelSaveLimitData(*this, limits, stream);
}
