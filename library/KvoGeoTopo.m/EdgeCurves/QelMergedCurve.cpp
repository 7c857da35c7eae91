#include "platform/interfaces/QelMergedCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelMergedCurve::SetWithPointsBuffer(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                                         const QelCrvLimits& secondLimits,
                                         const QelMathSetOfPointsND& couples, double gap) {
  QelUnavailable("QelMergedCurve::SetWithPointsBuffer", first, firstLimits, second, secondLimits, couples,
                 gap);
}

void QelMergedCurve::Set(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                         const QelCrvLimits& secondLimits) {
  QelUnavailable("QelMergedCurve::Set", first, firstLimits, second, secondLimits);
}

void QelMergedCurve::AdjustToNestedMergedCurve(unsigned char& ok) {
  QelUnavailable("QelMergedCurve::AdjustToNestedMergedCurve", ok);
}
