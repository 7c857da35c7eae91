/*
 * Reads a point's location through the implementation. The getters all end in the GetMathPoint
 * that fills its argument, which turns a false answer into a thrown error, so none of them returns
 * coordinates that were never found.
 */
#include "platform/interfaces/QelPoint.h"

#include "library/PointKvo.m/Points/QelPointKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelMathPoint.h"

void QelPoint::GetCoordinates(double& x, double& y, double& z) const {
  const QelMathPoint point = GetMathPoint();
  x = point.GetX();
  y = point.GetY();
  z = point.GetZ();
}

// Each of these three works out the whole point; GetCoordinates does so once for all.
double QelPoint::GetX() const { return GetMathPoint().GetX(); }

double QelPoint::GetY() const { return GetMathPoint().GetY(); }

double QelPoint::GetZ() const { return GetMathPoint().GetZ(); }

QelMathPoint QelPoint::GetMathPoint() const {
  QelMathPoint result;
  GetMathPoint(result);
  return result;
}

void QelPoint::GetMathPoint(QelMathPoint& point) const {
  if (Impl<QelPointKvo>().GetMathPoint(point)) return;
  QelGeoObInError(0, "GeoObInInvalidPointer")
      .SetParameters(1, "Support of a point")
      .Throw("QelPoint", __LINE__);
}

void QelPoint::PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  Impl<QelPointKvo>().PropagateQuery(from, manager);
}
