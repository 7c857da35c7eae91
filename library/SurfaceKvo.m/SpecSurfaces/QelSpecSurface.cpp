/*
 * Passes the request for the definition on to the implementation object.
 */
#include "platform/interfaces/QelSpecSurface.h"

#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceKvo.h"

QelSpecSurfaceDef* QelSpecSurface::GetDefinition() const { return Impl<QelSpecSurfaceKvo>().GetDefinition(); }
