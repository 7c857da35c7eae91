/*
 * Passes each call of the public offset surface on to the object behind it, so the checks on
 * distance, reference and limits are made there and not here.
 */
#include "platform/interfaces/QelProcOffsetSurface.h"

#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"

double QelProcOffsetSurface::GetOffset() const { return Impl<QelProcOffsetSurfaceKvo>().GetOffset(); }

QelSurface* QelProcOffsetSurface::GetReference() const {
  return Impl<QelProcOffsetSurfaceKvo>().GetReferenceSurface();
}

void QelProcOffsetSurface::Init(double offset, QelSurface* reference, const QelSurLimits& limits) {
  Impl<QelProcOffsetSurfaceKvo>().Set(offset, reference, limits);
}

void QelProcOffsetSurface::RefreshLimits() { Impl<QelProcOffsetSurfaceKvo>().RefreshLimits(); }
