/*
 * Passes the calls of the cylinder interface on to the QelCylinderKvo behind it, reached through
 * Impl, and keeps no state of its own. Axis limits go through as lengths and angle limits as
 * radians, while the U parametrization is given in parameters. Checks on the values are left to
 * the implementation.
 */
#include "platform/interfaces/QelCylinder.h"

#include "library/SurfaceKvo.m/Elementary/QelCylinderKvo.h"

void QelCylinder::SetOrigin(const QelMathPoint& origin) { Impl<QelCylinderKvo>().SetOrigin(origin); }

double QelCylinder::GetRadius() const { return Impl<QelCylinderKvo>().GetRadius(); }

void QelCylinder::SetRadius(double radius) { Impl<QelCylinderKvo>().SetRadius(radius); }

double QelCylinder::GetAxisStart() const { return Impl<QelCylinderKvo>().GetAxisStart(); }

double QelCylinder::GetAxisEnd() const { return Impl<QelCylinderKvo>().GetAxisEnd(); }

double QelCylinder::GetStartAngle() const { return Impl<QelCylinderKvo>().GetStartAngle(); }

double QelCylinder::GetEndAngle() const { return Impl<QelCylinderKvo>().GetEndAngle(); }

void QelCylinder::SetAxisLimits(double startLength, double endLength) {
  Impl<QelCylinderKvo>().SetAxisLimits(startLength, endLength);
}

void QelCylinder::SetAngleLimits(double startAngle, double endAngle) {
  Impl<QelCylinderKvo>().SetAngleLimits(startAngle, endAngle);
}

void QelCylinder::GetUParametrization(double& unitU, double& minParam, double& start, double& end) const {
  const auto& implementation = Impl<QelCylinderKvo>();
  unitU = implementation.GetTurn().GetUnit();
  minParam = implementation.GetTurn().GetLow();
  // The turn begins at minParam, while start and end bound only the part in use, so they may span
  // less than the turn.
  const QelMathInterval range = implementation.GetLimits().GetRangeU();
  start = range.GetLow();
  end = range.GetHigh();
}

void QelCylinder::SetUParametrization(double unitU, double minParam, double start, double end) {
  Impl<QelCylinderKvo>().SetUParametrization(unitU, minParam, start, end);
}
