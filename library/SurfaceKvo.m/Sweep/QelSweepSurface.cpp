#include "platform/interfaces/QelSweepSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelSurface* QelSweepSurface::GetSurface() const { QelUnavailable("QelSweepSurface::GetSurface"); }
