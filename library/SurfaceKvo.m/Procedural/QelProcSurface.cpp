#include "platform/interfaces/QelProcSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelProcSurfaceDef* QelProcSurface::GetDefinition() const { QelUnavailable("QelProcSurface::GetDefinition"); }

QelSurface* QelProcSurface::GetReferenceSurface() const {
  QelUnavailable("QelProcSurface::GetReferenceSurface");
}
