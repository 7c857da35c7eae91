/*
 * Passes the calls on a circle's radius, angles and plane to QelUnavailable, with the method's
 * name and the arguments as given. Angles aren't cut or put in order here.
 */
#include "platform/interfaces/QelCircle.h"

#include "platform/interfaces/QelUnavailable.h"

double QelCircle::GetRadius() const { QelUnavailable("QelCircle::GetRadius"); }

double QelCircle::GetStartAngle() const { QelUnavailable("QelCircle::GetStartAngle"); }

double QelCircle::GetEndAngle() const { QelUnavailable("QelCircle::GetEndAngle"); }

void QelCircle::Set(double radius, const QelMathPlane& plane, double startAngle, double endAngle) {
  QelUnavailable("QelCircle::Set", radius, plane, startAngle, endAngle);
}

void QelCircle::SetRadius(double radius) { QelUnavailable("QelCircle::SetRadius", radius); }
