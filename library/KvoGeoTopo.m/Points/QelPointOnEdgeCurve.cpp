/*
 * Forwards each call to the QelPointOnEdgeCurveKvo behind the interface, which keeps the places
 * and does the checks; nothing is stored here.
 */
#include "platform/interfaces/QelPointOnEdgeCurve.h"

#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"

void QelPointOnEdgeCurve::Set(int n, QelCurve** curves, QelCrvParam* params, QelCurve* edgeCurve) {
  Impl<QelPointOnEdgeCurveKvo>().Set(n, curves, params, edgeCurve);
}

void QelPointOnEdgeCurve::CheckGeometry(double tolerance, QelTwx_CHECKUP* report) const {
  Impl<QelPointOnEdgeCurveKvo>().CheckGeometry(tolerance, report);
}

void QelPointOnEdgeCurve::SetParamOn(QelCurve* curve, const QelCrvParam& param) {
  Impl<QelPointOnEdgeCurveKvo>().SetParamOn(curve, param);
}

int QelPointOnEdgeCurve::GetNumberOfSpecCurves() const {
  return Impl<QelPointOnEdgeCurveKvo>().GetNumberOfSpecCurves();
}

void QelPointOnEdgeCurve::GetSpec(int i, QelCurve*& curve, QelCrvParam& param) const {
  Impl<QelPointOnEdgeCurveKvo>().GetSpec(i, curve, param);
}

QelCrvParam QelPointOnEdgeCurve::GetParamOn(QelCurve* curve) const {
  QelCrvParam param;
  // The short form drops the bool: a caller who must know whether the curve is specified, or its
  // parameter came through the edge curve, needs the other overload.
  GetParamOn(curve, param);
  return param;
}

bool QelPointOnEdgeCurve::GetParamOn(QelCurve* curve, QelCrvParam& param) const {
  return Impl<QelPointOnEdgeCurveKvo>().GetParamOn(curve, param);
}
