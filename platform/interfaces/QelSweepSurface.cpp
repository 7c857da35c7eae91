/*
 * Answers a request for the held surface by calling QelUnavailable.
 */
#include "platform/interfaces/QelSweepSurface.h"

#include "platform/interfaces/QelUnavailable.h"

QelSurface* QelSweepSurface::GetSurface() const { QelUnavailable("QelSweepSurface::GetSurface"); }
