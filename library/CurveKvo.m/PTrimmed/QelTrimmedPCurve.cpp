#include "platform/interfaces/QelTrimmedPCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelTrimmedPCurve::Set(QelSurface* support, QelPCurve* reference, const QelCrvLimits& limits) {
  QelUnavailable("QelTrimmedPCurve::Set", support, reference, limits);
}

void QelTrimmedPCurve::SetMaxLimits(const QelCrvLimits& limits) {
  QelUnavailable("QelTrimmedPCurve::SetMaxLimits", limits);
}

QelPCurve* QelTrimmedPCurve::GetReference() const { QelUnavailable("QelTrimmedPCurve::GetReference"); }
