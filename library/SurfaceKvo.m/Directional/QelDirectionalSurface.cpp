/*
 * Each method passes its call on to the QelDirectionalSurfaceKvo behind the interface, so the
 * checks, the stored interval and the changes to the surface are all found in that class.
 */
#include "platform/interfaces/QelDirectionalSurface.h"

#include "library/SurfaceKvo.m/Directional/QelDirectionalSurfaceKvo.h"

QelPCurve* QelDirectionalSurface::GetContact() const { return Impl<QelDirectionalSurfaceKvo>().GetContact(); }

void QelDirectionalSurface::ExtendContactLimits(const QelCrvLimits& limits) {
  Impl<QelDirectionalSurfaceKvo>().ExtendContactLimits(limits);
}

void QelDirectionalSurface::GetContactLimits(QelCrvLimits& limits) const {
  Impl<QelDirectionalSurfaceKvo>().GetContactLimits(limits);
}

double QelDirectionalSurface::GetAngle() const { return Impl<QelDirectionalSurfaceKvo>().GetAngle(); }
