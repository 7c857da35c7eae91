/*
 * Passes the request for the sweep's points on to the implementation class.
 */
#include "platform/interfaces/QelCircularSweep.h"

#include "library/SurfaceKvo.m/CircularSweep/QelCircularSweepKvo.h"

QelMathSetOfPointsNDWithVectors* QelCircularSweep::GetCircularSweepPoints() const {
  return Impl<QelCircularSweepKvo>().GetCircularSweepPoints();
}
