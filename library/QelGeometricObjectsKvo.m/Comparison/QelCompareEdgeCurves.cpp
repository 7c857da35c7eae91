/*
 * Compares two edge curves by their number of maps and then by their reference curves, whose
 * comparison gives the final outcome.
 */
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareEdgeCurves.h"

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareEntities.h"

// The mappings themselves aren't compared yet.
bool SameData(const QelEdgeCurveRefKvo* first, const QelEdgeCurveRefKvo* second, QelCompareContext& context,
              QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  // One map against two is decided here, before the reference curves are entered.
  if (first->GetNbMapX() != second->GetNbMapX()) return result.SetOutcome(QelCompareDifferent);
  return CompareGeometricEntities(first->GetRefCurve(), second->GetRefCurve(), context, result);
}
