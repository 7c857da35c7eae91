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
  if (record.IsWriting())
    GetLimits().GetLocalExtremities(ends[0], ends[1], ends[2], ends[3], arcs[0], arcs[1], arcs[2], arcs[3]);
  record.Fields(ends, 4, "Limits");
  record.Fields(arcs, 4, "Arcs");
  if (record.IsWriting()) return;

  if (!reference) RefuseRecord("Refer Surface");
  SetReference(reference);
  int offsetU, nbArcsU, offsetV, nbArcsV;
  GetArcIndexing(offsetU, nbArcsU, offsetV, nbArcsV);
  for (int k = 0; k < 4; ++k) {
    const int arc = arcs[k], offset = k % 2 == 0 ? offsetU : offsetV, count = k % 2 == 0 ? nbArcsU : nbArcsV;
    if (!std::isfinite(ends[k]) || arc < 1 - offset || arc > count - offset) RefuseRecord("Limits");
  }
  QelSurLimits limits;
  limits.SetExtremities({ends[0], arcs[0]}, {ends[1], arcs[1]}, {ends[2], arcs[2]}, {ends[3], arcs[3]},
                        GetParamReference());
  StoreLimits(limits);
}
