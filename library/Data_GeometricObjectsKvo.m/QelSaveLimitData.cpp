/*
 * Passes a curve's limits, as two local values with their arc numbers, to the stream's image
 * together with the curve's interface, and does nothing without an image that is saving limits.
 */
#include "library/Data_GeometricObjectsKvo.m/QelSaveLimitData.h"

#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

void QelSaveLimitData(const QelKvoObject& curve, const QelCrvLimits& limits, QelKvoStreamImpl& stream) {
  QelKvoStreamKvoImpl* const image = stream.CastToKvoImpl();
  if (!image || !image->IsSavingLimitData()) return;
  double values[2];
  int arcs[2];
  limits.GetLocalExtremities(values[0], values[1], arcs[0], arcs[1]);
  image->SaveLimitData_Partial(curve.GetInterface(), values, arcs);
}
