#include "platform/interfaces/QelIForeignSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelForeignSurfaceData* QelIForeignSurface::GetForeignData() const {
  QelUnavailable("QelIForeignSurface::GetForeignData");
}

int QelIForeignSurface::UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits& second) {
  QelUnavailable("QelIForeignSurface::UpdateMaxLimits", first, second);
}
