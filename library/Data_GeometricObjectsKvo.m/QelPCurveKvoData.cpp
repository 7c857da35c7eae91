// What the records of p-curves have in common.
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

void QelPCurveKvo::ExchangeSupport(QelKvoStreamImpl& record) {
  QelSurface* support = GetSupport();
  record.PlainLink(support, "Support");
  if (!support) RefuseRecord();
  if (!record.IsWriting()) SubscribeToSupport(support);
}

void QelPCurveKvo::SaveLimitData(QelKvoStreamImpl& stream, const QelCrvLimits& limits) const {
  QelKvoStreamKvoImpl* const image = stream.CastToKvoImpl();
  if (!image || !image->IsSavingLimitData()) return;
  double values[2];
  int arcs[2];
  limits.GetLocalExtremities(values[0], values[1], arcs[0], arcs[1]);
  image->SaveLimitData_Partial(GetInterface(), values, arcs);
}
