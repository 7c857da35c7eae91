#include "platform/interfaces/QelPointOnEdgeCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/objects/QelCrvParam.h"

void QelPointOnEdgeCurve::Set(int n, QelCurve** curves, QelCrvParam* params, QelCurve* edgeCurve) {
  QelUnavailable("QelPointOnEdgeCurve::Set", n, curves, params, edgeCurve);
}

void QelPointOnEdgeCurve::CheckGeometry(double tolerance, QelTwx_CHECKUP* report) const {
  QelUnavailable("QelPointOnEdgeCurve::CheckGeometry", tolerance, report);
}

void QelPointOnEdgeCurve::SetParamOn(QelCurve* curve, const QelCrvParam& param) {
  QelUnavailable("QelPointOnEdgeCurve::SetParamOn", curve, param);
}

int QelPointOnEdgeCurve::GetNumberOfSpecCurves() const {
  QelUnavailable("QelPointOnEdgeCurve::GetNumberOfSpecCurves");
}

void QelPointOnEdgeCurve::GetSpec(int i, QelCurve*& curve, QelCrvParam& param) const {
  QelUnavailable("QelPointOnEdgeCurve::GetSpec", i, curve, param);
}

QelCrvParam QelPointOnEdgeCurve::GetParamOn(QelCurve* curve) const {
  QelCrvParam param;
  GetParamOn(curve, param);
  return param;
}

bool QelPointOnEdgeCurve::GetParamOn(QelCurve* curve, QelCrvParam& param) const {
  QelUnavailable("QelPointOnEdgeCurve::GetParamOn", curve, param);
}
