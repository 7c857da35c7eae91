#include "platform/interfaces/QelCylinder.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelCylinder::SetOrigin(const QelMathPoint& origin) { QelUnavailable("QelCylinder::SetOrigin", origin); }

double QelCylinder::GetRadius() const { QelUnavailable("QelCylinder::GetRadius"); }

void QelCylinder::SetRadius(double radius) { QelUnavailable("QelCylinder::SetRadius", radius); }

double QelCylinder::GetAxisStart() const { QelUnavailable("QelCylinder::GetAxisStart"); }

double QelCylinder::GetAxisEnd() const { QelUnavailable("QelCylinder::GetAxisEnd"); }

double QelCylinder::GetStartAngle() const { QelUnavailable("QelCylinder::GetStartAngle"); }

double QelCylinder::GetEndAngle() const { QelUnavailable("QelCylinder::GetEndAngle"); }

void QelCylinder::SetAxisLimits(double startLength, double endLength) {
  QelUnavailable("QelCylinder::SetAxisLimits", startLength, endLength);
}

void QelCylinder::SetAngleLimits(double startAngle, double endAngle) {
  QelUnavailable("QelCylinder::SetAngleLimits", startAngle, endAngle);
}

void QelCylinder::GetUParametrization(double& unitU, double& minParam, double& start, double& end) const {
  QelUnavailable("QelCylinder::GetUParametrization", unitU, minParam, start, end);
}

void QelCylinder::SetUParametrization(double unitU, double minParam, double start, double end) {
  QelUnavailable("QelCylinder::SetUParametrization", unitU, minParam, start, end);
}
