/*
 * Answers the interface's definition query from the Kvo implementation behind it.
 */
#include "platform/interfaces/QelSpecSurface.h"

#include "library/SurfaceKvo.m/Specification/QelSpecSurfaceKvo.h"

QelSpecSurfaceDef* QelSpecSurface::GetDefinition() const { return Impl<QelSpecSurfaceKvo>().GetDefinition(); }
