#include "platform/interfaces/QelDirectionalSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelPCurve* QelDirectionalSurface::GetContact() const { QelUnavailable("QelDirectionalSurface::GetContact"); }

void QelDirectionalSurface::ExtendContactLimits(const QelCrvLimits& limits) {
  QelUnavailable("QelDirectionalSurface::ExtendContactLimits", limits);
}

void QelDirectionalSurface::GetContactLimits(QelCrvLimits& limits) const {
  QelUnavailable("QelDirectionalSurface::GetContactLimits", limits);
}

double QelDirectionalSurface::GetAngle() const { QelUnavailable("QelDirectionalSurface::GetAngle"); }
