/*
 * Gives out the surface that the implementation holds, without copying it.
 */
#include "platform/interfaces/QelSweepSurface.h"

#include "library/SurfaceKvo.m/Sweep/QelSweepSurfaceKvo.h"

QelSurface* QelSweepSurface::GetSurface() const { return Impl<QelSweepSurfaceKvo>().GetHeld(); }
