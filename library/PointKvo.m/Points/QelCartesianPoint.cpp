/*
 * Sets coordinates through one call of Set on the implementation; changing a single coordinate
 * first reads the other two back.
 */
#include "platform/interfaces/QelCartesianPoint.h"

#include "library/PointKvo.m/Points/QelCartesianPointKvo.h"

void QelCartesianPoint::SetCoordinates(double x, double y, double z) {
  Impl<QelCartesianPointKvo>().Set({x, y, z});
}

void QelCartesianPoint::SetX(double x) { SetCoordinates(x, GetY(), GetZ()); }

void QelCartesianPoint::SetY(double y) { SetCoordinates(GetX(), y, GetZ()); }

void QelCartesianPoint::SetZ(double z) { SetCoordinates(GetX(), GetY(), z); }
