/*
 * Exchanges the reference of a transformed surface and its limits. The arcs are checked against
 * the indexing that the surface has at that moment, which decides the order of the steps: writing
 * picks limits whose arcs exist, and reading sets the reference before it tests the arcs and
 * stores the limits.
 */
#include <algorithm>
#include <cmath>

#include "library/SurfaceKvo.m/Transformed/QelTransformedSurfaceKvo.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/stream/QelKvoStreamImpl.h"

// The limits stand as local values on numbered arcs.
void QelTransformedSurfaceKvo::ExchangeReference(QelKvoStreamImpl& record) {
  QelSurface* reference = GetReferenceSurface();
  record.PlainLink(reference, "Refer Surface");
  double ends[4];  // start u, start v, end u, end v
  std::int32_t arcs[4];
  // An arc's number plus the offset must lie from 1 to the number of arcs. With an offset of 1 and
  // 3 arcs, 0 to 2 pass and 3 doesn't. The smaller and greater of the two ends are taken, so their
  // order doesn't matter.
  const auto hasArcs = [&] {
    int offsetU, nbArcsU, offsetV, nbArcsV;
    GetArcIndexing(offsetU, nbArcsU, offsetV, nbArcsV);
    return std::min(arcs[0], arcs[2]) + offsetU >= 1 && std::max(arcs[0], arcs[2]) + offsetU <= nbArcsU &&
           std::min(arcs[1], arcs[3]) + offsetV >= 1 && std::max(arcs[1], arcs[3]) + offsetV <= nbArcsV;
  };
  const auto take = [&](const QelSurLimits& limits) {
    limits.GetLocalExtremities(ends[0], ends[1], ends[2], ends[3], arcs[0], arcs[1], arcs[2], arcs[3]);
  };
  if (record.IsWriting()) {
    take(GetStoredLimits());
    // The stored limits can name arcs that aren't there; the current ones are written then.
    if (!hasArcs()) take(GetLimits());
  }
  record.Fields(ends, 4, "Limits");
  record.Fields(arcs, 4, "Arcs");
  if (record.IsWriting()) return;

  if (!reference) RefuseRecord("Refer Surface");
  // Must come before hasArcs, which would otherwise count the arcs without this reference.
  SetReference(reference);
  if (!hasArcs() || !std::all_of(ends, ends + 4, [](double end) { return std::isfinite(end); }))
    RefuseRecord("Limits");
  QelSurLimits limits;
  limits.SetExtremities({ends[0], arcs[0]}, {ends[1], arcs[1]}, {ends[2], arcs[2]}, {ends[3], arcs[3]},
                        GetParamReference());
  StoreLimits(limits);
}
