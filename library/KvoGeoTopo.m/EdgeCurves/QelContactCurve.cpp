#include "platform/interfaces/QelContactCurve.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelContactCurve::SetSurface(QelSurface* surface) {
  QelUnavailable("QelContactCurve::SetSurface", surface);
}

QelSurface* QelContactCurve::GetSurface() const { QelUnavailable("QelContactCurve::GetSurface"); }
