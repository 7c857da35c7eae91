#pragma once

#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelParamOn.h"

// Calls use(arc, low, high, isWhole) for each arc that the limits cover, with the covered piece of it in
// local values. The outer ends are those of the limits, even beyond the arc: on a closed curve limits can
// reach over the seam. Limits that run backwards cover the same pieces. An arc that is only touched is left
// out, unless the limits cover nothing else.
template <class Use>
void QelForEachArcPiece(const QelCurveSource& curve, const QelCrvLimits& limits, Use&& use) {
  if (limits.IsEmpty()) return;
  const QelCrvLimits own = QelLimitsOn(curve, limits);
  const QelCrvLimits ordered(own.GetLow(), own.GetHigh(), QelLimitsInOrder);
  double low, high;
  int first, last;
  ordered.GetLocalExtremities(low, high, first, last);
  bool hasPiece = false;
  for (int arc = first; arc <= last; ++arc) {
    QelCrvLimits whole;
    curve.GetInternalMaxLimits(arc, whole);
    const double start = whole.GetLow().GetLocalParam(), end = whole.GetHigh().GetLocalParam();
    const double from = arc == first ? low : start, to = arc == last ? high : end;
    if (from < to || (arc == last && !hasPiece)) {
      use(arc, from, to, from == start && to == end);
      hasPiece = true;
    }
  }
}
