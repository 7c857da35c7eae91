/*
 * Hands calls over to the QelProcCurveKvo behind the interface; the definition comes back as a
 * bare pointer which that object still owns.
 */
#include "platform/interfaces/QelProcCurve.h"

#include "library/CurveKvo.m/Procedural/QelProcCurveKvo.h"

QelProcCurveDef* QelProcCurve::GetDefinition() const { return Impl<QelProcCurveKvo>().GetDefinition(); }

QelCurve* QelProcCurve::GetCurve() const { return Impl<QelProcCurveKvo>().GetReferenceCurve(); }

void QelProcCurve::UpdateAfterExtrapolation(int arcs, int indexOffset) {
  Impl<QelProcCurveKvo>().UpdateAfterExtrapolation(arcs, indexOffset);
}
