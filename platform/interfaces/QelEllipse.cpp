/*
 * Each operation hands its own name, and any arguments, to QelUnavailable and computes nothing
 * itself. The getters have no return statement, so they rely on that call not coming back; no axis
 * or angle is read or stored here.
 */
#include "platform/interfaces/QelEllipse.h"

#include "platform/interfaces/QelUnavailable.h"

double QelEllipse::GetMajorAxis() const { QelUnavailable("QelEllipse::GetMajorAxis"); }

double QelEllipse::GetMinorAxis() const { QelUnavailable("QelEllipse::GetMinorAxis"); }

void QelEllipse::SetMajorAxis(double major) { QelUnavailable("QelEllipse::SetMajorAxis", major); }

void QelEllipse::SetMinorAxis(double minor) { QelUnavailable("QelEllipse::SetMinorAxis", minor); }

double QelEllipse::GetStartAngle() const { QelUnavailable("QelEllipse::GetStartAngle"); }

double QelEllipse::GetEndAngle() const { QelUnavailable("QelEllipse::GetEndAngle"); }

void QelEllipse::Set(double major, double minor, const QelMathPlane& plane, double startAngle,
                     double endAngle) {
  QelUnavailable("QelEllipse::Set", major, minor, plane, startAngle, endAngle);
}
