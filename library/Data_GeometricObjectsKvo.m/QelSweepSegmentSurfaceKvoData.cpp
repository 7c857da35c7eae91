/*
 * Exchanges a sweep segment surface through its base's band record, and tells from which version
 * it can be streamed. That depends on what supports its two sides.
 */
#include "library/SurfaceKvo.m/Sweep/QelSweepSegmentSurfaceKvo.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// Stream versions.
constexpr int kWithSegments = 1002, kBetweenSurfaces = 1012, kWithSpine = 1704;

}  // namespace

int QelSweepSegmentSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  const auto& sides = GetBandLinks().sides;
  // Both supports must be surfaces for the later version to apply. At version 1005 a band with one
  // such support can be streamed, one with two can't.
  const bool isBetweenSurfaces =
      QelCast<const QelSurface>(sides[0].support) && QelCast<const QelSurface>(sides[1].support);
  exact = version >= (isBetweenSurfaces ? kBetweenSurfaces : kWithSegments);
  return exact;
}

void QelSweepSegmentSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeBand(record, record.GetVersion() >= kWithSpine);
  // A missing leader is accepted, one that isn't a curve is refused.
  if (GetBandLinks().leader && !QelCast<const QelCurve>(GetBandLinks().leader)) RefuseRecord("Spine");
}
