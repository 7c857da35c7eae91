/*
 * Forwards the calls of the interface straight to QelPointOnSurfaceKvo, the one concrete class
 * they are written for.
 */
#include "platform/interfaces/QelPointOnSurface.h"

#include "library/PointKvo.m/Points/QelPointOnSurfaceKvo.h"

QelSurParam QelPointOnSurface::GetParam() const { return Impl<QelPointOnSurfaceKvo>().GetParam(); }

// Filled from the by-value form, so the two can't give different answers.
void QelPointOnSurface::GetParam(QelSurParam& param) const { param = GetParam(); }

void QelPointOnSurface::SetParam(const QelSurParam& param) { Impl<QelPointOnSurfaceKvo>().SetParam(param); }

QelSurface* QelPointOnSurface::GetSurface() const { return Impl<QelPointOnSurfaceKvo>().GetSurface(); }

void QelPointOnSurface::SetSurface(QelSurface* surface) { Impl<QelPointOnSurfaceKvo>().SetSurface(surface); }
