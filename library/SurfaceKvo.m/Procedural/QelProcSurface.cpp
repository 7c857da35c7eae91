/*
 * Answers both queries from the implementation object, which keeps the definition and the
 * reference surface.
 */
#include "platform/interfaces/QelProcSurface.h"

#include "library/SurfaceKvo.m/Procedural/QelProcSurfaceKvo.h"

QelProcSurfaceDef* QelProcSurface::GetDefinition() const { return Impl<QelProcSurfaceKvo>().GetDefinition(); }

QelSurface* QelProcSurface::GetReferenceSurface() const {
  return Impl<QelProcSurfaceKvo>().GetReferenceSurface();
}
