#include "platform/interfaces/QelSphere.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelSphere::SetCenter(const QelMathPoint& center) { QelUnavailable("QelSphere::SetCenter", center); }

double QelSphere::GetRadius() const { QelUnavailable("QelSphere::GetRadius"); }

void QelSphere::SetRadius(double radius) { QelUnavailable("QelSphere::SetRadius", radius); }

double QelSphere::GetMeridianStartAngle() const { QelUnavailable("QelSphere::GetMeridianStartAngle"); }

double QelSphere::GetMeridianEndAngle() const { QelUnavailable("QelSphere::GetMeridianEndAngle"); }

double QelSphere::GetParallelStartAngle() const { QelUnavailable("QelSphere::GetParallelStartAngle"); }

double QelSphere::GetParallelEndAngle() const { QelUnavailable("QelSphere::GetParallelEndAngle"); }

void QelSphere::Set(const QelMathAxis& axis, double radius, double merStart, double merEnd, double parStart,
                    double parEnd) {
  QelUnavailable("QelSphere::Set", axis, radius, merStart, merEnd, parStart, parEnd);
}
