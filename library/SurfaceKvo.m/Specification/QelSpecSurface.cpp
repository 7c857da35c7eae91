#include "platform/interfaces/QelSpecSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelSpecSurfaceDef* QelSpecSurface::GetDefinition() const { QelUnavailable("QelSpecSurface::GetDefinition"); }
