/*
 * Passes each call on a merged curve to its implementation object, where the checks and the work
 * are. The only conversion here is in the adjustment, whose bool answer becomes 1 or 0 in ok.
 */
#include "platform/interfaces/QelMergedCurve.h"

#include "library/KvoGeoTopo.m/EdgeCurves/QelMergedCurveKvo.h"

void QelMergedCurve::SetWithPointsBuffer(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                         const QelCrvLimits& secondLimits,
                                         const QelMathSetOfPointsND& couples, double gap) {
  Impl<QelMergedCurveKvo>().SetWithPointsBuffer(first, firstLimits, second, secondLimits, couples, gap);
}

void QelMergedCurve::Set(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                         const QelCrvLimits& secondLimits) {
  Impl<QelMergedCurveKvo>().Set(first, firstLimits, second, secondLimits);
}

void QelMergedCurve::AdjustToNestedMergedCurve(unsigned char& ok) {
  ok = Impl<QelMergedCurveKvo>().AdjustToNestedMergedCurve() ? 1 : 0;
}
