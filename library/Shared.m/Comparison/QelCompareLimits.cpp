/*
 * Compares parameters on curves and surfaces, and the ranges that such parameters bound. Single
 * parameters go through the plain number comparison, while the ends of a range also pass on which
 * end they are. Segment numbers are settled before local values, because a local value has meaning
 * only within its own arc or patch. Maximum limits are first fetched from their sources and then
 * compared like other limits.
 */
#include "library/Shared.m/Comparison/QelCompareLimits.h"

#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

// The ends of two curve ranges. On different arcs the arcs decide, and the values mean nothing together.
bool SameEnds(const QelCrvParam& first, const QelCrvParam& second, double tolerance, QelRangeEnd end,
              QelCompareResult& result) {
  // With arc 1 at 0.9 and arc 2 at 0.1, the numbers 1 and 2 are compared at tolerance 0 and the
  // local values are not read.
  return first.GetArcNumber() == second.GetArcNumber()
             ? SameData(first.GetLocalParam(), second.GetLocalParam(), tolerance, end, result)
             : SameData(first.GetArcNumber(), second.GetArcNumber(), 0.0, end, result);
}

}  // namespace

bool SameData(const QelCrvParam& first, const QelCrvParam& second, double tolerance,
              QelCompareResult& result) {
  // The end of one arc and the start of the next are therefore different, even where they meet in
  // one point.
  if (first.GetArcNumber() != second.GetArcNumber()) return result.SetOutcome(QelCompareDifferent);
  return SameData(first.GetLocalParam(), second.GetLocalParam(), tolerance, result);
}

bool SameData(const QelSurParam& first, const QelSurParam& second, double tolerance,
              QelCompareResult& result) {
  if (first.GetPatchU() != second.GetPatchU() || first.GetPatchV() != second.GetPatchV()) {
    return result.SetOutcome(QelCompareDifferent);
  }
  return SameData(first.GetLocalParamU(), second.GetLocalParamU(), tolerance, result) &&
         SameData(first.GetLocalParamV(), second.GetLocalParamV(), tolerance, result);
}

bool SameData(const QelCrvLimits& first, const QelCrvLimits& second, double tolerance,
              QelCompareResult& result) {
  // Settled before the ends are read: two empty ranges are the same, and an empty one differs from
  // one that is not.
  if (first.IsEmpty() || second.IsEmpty()) return QelSetSame(first.IsEmpty() == second.IsEmpty(), result);
  return SameEnds(first.GetLow(), second.GetLow(), tolerance, QelRangeEnd::Low, result) &&
         SameEnds(first.GetHigh(), second.GetHigh(), tolerance, QelRangeEnd::High, result);
}

bool SameData(const QelSurLimits& first, const QelSurLimits& second, double tolerance,
              QelCompareResult& result) {
  if (first.IsEmpty() || second.IsEmpty()) return QelSetSame(first.IsEmpty() == second.IsEmpty(), result);
  // The order is both low values, then both high ones; swapping names here would pair a value with
  // the wrong end below.
  const auto [firstU0, firstV0, firstU1, firstV1] = first.GetExtremities();
  const auto [secondU0, secondV0, secondU1, secondV1] = second.GetExtremities();
  return SameData(firstU0, secondU0, tolerance, QelRangeEnd::Low, result) &&
         SameData(firstU1, secondU1, tolerance, QelRangeEnd::High, result) &&
         SameData(firstV0, secondV0, tolerance, QelRangeEnd::Low, result) &&
         SameData(firstV1, secondV1, tolerance, QelRangeEnd::High, result);
}

bool SameMaximumLimits(const QelCurveSource* first, const QelCurveSource* second, double tolerance,
                       QelCompareResult& result) {
  // Two missing sources are an error too, unlike two missing objects in CompareGeometricEntities,
  // which are the same.
  if (!first || !second) return ActOnNullPointer(result);
  QelCrvLimits a, b;
  first->GetMaxLimits(a);
  second->GetMaxLimits(b);
  return SameData(a, b, tolerance, result);
}

bool SameMaximumLimits(const QelSurfaceSource* first, const QelSurfaceSource* second, double tolerance,
                       QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  QelSurLimits a, b;
  first->GetMaxLimits(a);
  second->GetMaxLimits(b);
  return SameData(a, b, tolerance, result);
}
