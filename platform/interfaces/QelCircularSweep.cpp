/*
 * Passes the request for the sweep's sections to QelUnavailable, by name.
 */
#include "platform/interfaces/QelCircularSweep.h"

#include "platform/interfaces/QelUnavailable.h"

QelMathSetOfPointsNDWithVectors* QelCircularSweep::GetCircularSweepPoints() const {
  QelUnavailable("QelCircularSweep::GetCircularSweepPoints");
}
