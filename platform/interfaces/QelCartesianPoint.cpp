/*
 * Hands the name and arguments of each of the four setters to QelUnavailable. No coordinate is
 * stored here, and SetCoordinates doesn't go through the single-coordinate setters.
 */
#include "platform/interfaces/QelCartesianPoint.h"

#include "platform/interfaces/QelUnavailable.h"

void QelCartesianPoint::SetCoordinates(double x, double y, double z) {
  QelUnavailable("QelCartesianPoint::SetCoordinates", x, y, z);
}

void QelCartesianPoint::SetX(double x) { QelUnavailable("QelCartesianPoint::SetX", x); }

void QelCartesianPoint::SetY(double y) { QelUnavailable("QelCartesianPoint::SetY", y); }

void QelCartesianPoint::SetZ(double z) { QelUnavailable("QelCartesianPoint::SetZ", z); }
