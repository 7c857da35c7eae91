/*
 * Streams the support curve, then the point's parameter on it, directly into the member.
 */
#include "library/PointKvo.m/Points/QelPointOnCurveKvo.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelPointOnCurveKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport<QelCurve>(record);
  record.Field(_place, "U");
}
