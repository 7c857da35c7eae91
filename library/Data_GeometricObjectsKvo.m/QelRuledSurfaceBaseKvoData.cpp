/*
 * Ends the record of a ruled surface: exchanges its limits and the v values of its two curves.
 * When reading, it also takes over the knots and nodes that the caller has read, but not before
 * the numbers here have passed their checks.
 */
#include <cmath>
#include <utility>

#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceBaseKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelRuledSurfaceBaseKvo::ExchangeRanges(QelKvoStreamImpl& record, int versionWithCurves,
                                            QelKnotVector knots, QelHermiteNodes a, QelHermiteNodes b) {
  auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  double vA = record.IsWriting() ? _vA : 0, vB = record.IsWriting() ? _vB : 1;
  record.Field(startU, "StartU");
  record.Field(endU, "EndU");
  record.Field(startV, "StartV");
  record.Field(endV, "EndV");
  // Without these two, the curves stand at v = 0 and v = 1.
  if (record.IsWriting() || record.GetVersion() >= versionWithCurves || record.HasMore(2 * sizeof(double))) {
    record.Field(vA, "OriginalStartV");
    record.Field(vB, "OriginalEndV");
  }
  if (record.IsWriting()) return;

  for (const double value : {startU, endU, startV, endV}) {
    if (!std::isfinite(value)) RefuseRecord("Limits");
  }
  // Refuses equal or reversed values, and a gap so small that its reciprocal overflows.
  if (!(vB > vA && std::isfinite(1 / (vB - vA)))) RefuseRecord("OriginalEndV");
  _knots = std::move(knots);
  _a = std::move(a);
  _b = std::move(b);
  _vA = vA;
  _vB = vB;
  StoreLimits(startU, startV, endU, endV);
}
