/*
 * Compares parameters and limits of curves and surfaces. Single parameters must lie on the same
 * arc or patch before their local values are compared within the tolerance. For limits each call
 * also names the end of the range, because a greater value makes a range larger at its high end
 * but smaller at its low end. SameMaximumLimits fetches the limits from the sources and ends in
 * the same comparisons.
 */
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareLimits.h"

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareEntities.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareNumbers.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

// The ends of two curve ranges. On different arcs the arcs decide, and the values mean nothing together.
bool SameEnds(const QelCrvParam& first, const QelCrvParam& second, double tolerance, QelRangeEnd end,
              QelCompareResult& result) {
  // Arc numbers are compared with a tolerance of 0.0: arcs 2 and 3 are 1 apart, which a tolerance
  // meant for parameter values could hide if it were large enough.
  return first.GetArcNumber() == second.GetArcNumber()
             ? SameData(first.GetLocalParam(), second.GetLocalParam(), tolerance, end, result)
             : SameData(first.GetArcNumber(), second.GetArcNumber(), 0.0, end, result);
}

}  // namespace

bool SameData(const QelCrvParam& first, const QelCrvParam& second, double tolerance,
              QelCompareResult& result) {
  // The end of arc 1 and the start of arc 2 count as different, even where they are the same place
  // on the curve.
  if (first.GetArcNumber() != second.GetArcNumber()) return result.SetOutcome(QelCompareDifferent);
  return SameData(first.GetLocalParam(), second.GetLocalParam(), tolerance, result);
}

bool SameData(const QelSurParam& first, const QelSurParam& second, double tolerance,
              QelCompareResult& result) {
  if (first.GetPatchU() != second.GetPatchU() || first.GetPatchV() != second.GetPatchV()) {
    return result.SetOutcome(QelCompareDifferent);
  }
  // The tolerance holds for u and v separately: differences of 0.0008 in both pass at 0.001,
  // although together they make about 0.0011.
  return SameData(first.GetLocalParamU(), second.GetLocalParamU(), tolerance, result) &&
         SameData(first.GetLocalParamV(), second.GetLocalParamV(), tolerance, result);
}

bool SameData(const QelCrvLimits& first, const QelCrvLimits& second, double tolerance,
              QelCompareResult& result) {
  // Two empty ranges are the same, and an empty one differs from any other. The ends of an empty
  // range are never compared.
  if (first.IsEmpty() || second.IsEmpty()) return QelSetSame(first.IsEmpty() == second.IsEmpty(), result);
  return SameEnds(first.GetLow(), second.GetLow(), tolerance, QelRangeEnd::Low, result) &&
         SameEnds(first.GetHigh(), second.GetHigh(), tolerance, QelRangeEnd::High, result);
}

bool SameData(const QelSurLimits& first, const QelSurLimits& second, double tolerance,
              QelCompareResult& result) {
  if (first.IsEmpty() || second.IsEmpty()) return QelSetSame(first.IsEmpty() == second.IsEmpty(), result);
  double a[4], b[4];  // low u, low v, high u, high v
  first.GetExtremities(a[0], a[1], a[2], a[3]);
  second.GetExtremities(b[0], b[1], b[2], b[3]);
  // The indexes go 0, 2, 1, 3, so both ends of u come before those of v. For u from 0 to 10
  // against 0 to 12, the second call compares 10 with 12 as high ends.
  return SameData(a[0], b[0], tolerance, QelRangeEnd::Low, result) &&
         SameData(a[2], b[2], tolerance, QelRangeEnd::High, result) &&
         SameData(a[1], b[1], tolerance, QelRangeEnd::Low, result) &&
         SameData(a[3], b[3], tolerance, QelRangeEnd::High, result);
}

bool SameMaximumLimits(const QelCurveSource* first, const QelCurveSource* second, double tolerance,
                       QelCompareResult& result) {
  // A curve without a source has no limits to fetch, so the null case is settled first.
  if (!first || !second) return ActOnNullPointer(result);
  QelCrvLimits a, b;
  first->GetMaxLimits(a);
  second->GetMaxLimits(b);
  // Two empty maximum ranges come out as the same, by the rule for limits above.
  return SameData(a, b, tolerance, result);
}

bool SameMaximumLimits(const QelSurfaceSource* first, const QelSurfaceSource* second, double tolerance,
                       QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  QelSurLimits a, b;
  first->GetMaxLimits(a);
  second->GetMaxLimits(b);
  // The surface limits are compared by their extremities in u and v, without regard to patches.
  return SameData(a, b, tolerance, result);
}
