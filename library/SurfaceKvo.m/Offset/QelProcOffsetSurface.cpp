#include "platform/interfaces/QelProcOffsetSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

double QelProcOffsetSurface::GetOffset() const { QelUnavailable("QelProcOffsetSurface::GetOffset"); }

QelSurface* QelProcOffsetSurface::GetReference() const {
  QelUnavailable("QelProcOffsetSurface::GetReference");
}

void QelProcOffsetSurface::Init(double offset, QelSurface* reference, const QelSurLimits& limits) {
  QelUnavailable("QelProcOffsetSurface::Init", offset, reference, limits);
}

void QelProcOffsetSurface::RefreshLimits() { QelUnavailable("QelProcOffsetSurface::RefreshLimits"); }
