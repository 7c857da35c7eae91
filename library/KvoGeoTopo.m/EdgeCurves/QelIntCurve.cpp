#include "platform/interfaces/QelIntCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelIntCurve::Set(QelPCurve* first, QelPCurve* second) {
  QelUnavailable("QelIntCurve::Set", first, second);
}

QelCurve* QelIntCurve::GetOtherCurve(QelCurve* curve) const {
  QelUnavailable("QelIntCurve::GetOtherCurve", curve);
}
