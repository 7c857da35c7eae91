/*
 * Answers requests for the definition and the reference surface through QelUnavailable, with no
 * value returned here.
 */
#include "platform/interfaces/QelProcSurface.h"

#include "platform/interfaces/QelUnavailable.h"

QelProcSurfaceDef* QelProcSurface::GetDefinition() const { QelUnavailable("QelProcSurface::GetDefinition"); }

QelSurface* QelProcSurface::GetReferenceSurface() const {
  QelUnavailable("QelProcSurface::GetReferenceSurface");
}
