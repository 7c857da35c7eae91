#include "platform/interfaces/QelCircularSweep.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelMathSetOfPointsNDWithVectors* QelCircularSweep::GetCircularSweepPoints() const {
  QelUnavailable("QelCircularSweep::GetCircularSweepPoints");
}
