/*
 * Hands the calls of the interface on to QelIntCurveKvo, which checks the curves and keeps the
 * table.
 */
#include "platform/interfaces/QelIntCurve.h"

#include "library/KvoGeoTopo.m/EdgeCurves/QelIntCurveKvo.h"

void QelIntCurve::Set(QelPCurve* first, QelPCurve* second) { Impl<QelIntCurveKvo>().Set(first, second); }

QelCurve* QelIntCurve::GetOtherCurve(QelCurve* curve) const {
  return Impl<QelIntCurveKvo>().GetOtherCurve(curve);
}
