/*
 * Forwards both public calls to the implementation that Impl finds, with no check or state of its
 * own.
 */
#include "platform/interfaces/QelIForeignSurface.h"

#include "library/SurfaceKvo.m/Foreign/QelForeignSurfaceKvo.h"

QelForeignSurfaceData* QelIForeignSurface::GetForeignData() const {
  return Impl<QelForeignSurfaceKvo>().GetForeignData();
}

int QelIForeignSurface::UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits& second) {
  return Impl<QelForeignSurfaceKvo>().UpdateMaxLimits(first, second);
}
