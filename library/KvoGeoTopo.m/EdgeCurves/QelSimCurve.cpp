/*
 * Passes the calls to the implementation object. The short Append fills in the edge's present
 * largest gap and the orientation 1.
 */
#include "platform/interfaces/QelSimCurve.h"

#include "library/KvoGeoTopo.m/EdgeCurves/QelSimCurveKvo.h"

void QelSimCurve::Set(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
                      const QelRawCollint& orientations, double gap) {
  Impl<QelSimCurveKvo>().Set(curves, limits, orientations, gap);
}

void QelSimCurve::Append(QelCurve* curve) { Append(curve, GetMaxGap(), 1); }

void QelSimCurve::Append(QelCurve* curve, double gap, short orientation) {
  Impl<QelSimCurveKvo>().Append(curve, gap, orientation);
}
