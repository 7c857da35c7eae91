/*
 * Passes the start pair and then the end pair of global parameters to a Kvo stream that is saving
 * limit data; other streams get nothing.
 */
#include "library/SurfaceKvo.m/Surfaces/QelElementarySurfaceKvo.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

void QelElementarySurfaceKvo::SaveLimitData(QelKvoStreamImpl& stream) const {
  QelKvoStreamKvoImpl* const image = stream.CastToKvoImpl();
  if (!image || !image->IsSavingLimitData()) return;
  double values[4];
  GetStartGlobalParam(values[0], values[1]);
  GetEndGlobalParam(values[2], values[3]);
  image->SaveLimitData_Partial(GetInterface(), values, nullptr);
}
