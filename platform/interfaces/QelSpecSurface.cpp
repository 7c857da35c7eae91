/*
 * Passes a request for the surface's definition to QelUnavailable, by name.
 */
#include "platform/interfaces/QelSpecSurface.h"

#include "platform/interfaces/QelUnavailable.h"

QelSpecSurfaceDef* QelSpecSurface::GetDefinition() const { QelUnavailable("QelSpecSurface::GetDefinition"); }
