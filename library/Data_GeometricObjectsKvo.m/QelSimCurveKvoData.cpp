/*
 * Exchanges the base's record and, behind it, an original range that is left out where the current
 * limits can stand for it. The base goes first, because the range is compared with the limits or
 * replaced by them.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelSimCurveKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelSimCurveKvo::Exchange(QelKvoStreamImpl& record) {
  QelEdgeCurveRefKvo::Exchange(record);
  constexpr int kWithOriginalRange = 1710;
  double low = _originalRange.GetLow(), high = _originalRange.GetHigh();
  const QelMathInterval used = GetLimits().GetRange();
  // At the end, and only when the current limits don't tell it.
  const bool isThere =
      record.GetVersion() >= kWithOriginalRange &&
      (record.IsWriting() ? !_originalRange.IsEmpty() && (low != used.GetLow() || high != used.GetHigh())
                          : record.HasMore(1));
  if (isThere) {
    record.Field(low, "OriginalStart");
    record.Field(high, "OriginalEnd");
  }
  // An original range of 0 to 2 on limits of 0 to 1 is written. One of 0 to 1 is not, and comes
  // back from the limits, as does an empty one.
  if (!record.IsWriting()) _originalRange = isThere ? QelMathInterval(low, high) : used;
}
