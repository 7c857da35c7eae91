/*
 * Passes each ellipse call on to the QelEllipseKvo behind the interface, which Impl finds. Nothing
 * is kept, checked or converted here, so the rules for axes and angles are those of the
 * implementation, and its errors come through unchanged.
 */
#include "platform/interfaces/QelEllipse.h"

#include "library/CurveKvo.m/Conics/QelEllipseKvo.h"

double QelEllipse::GetMajorAxis() const { return Impl<QelEllipseKvo>().GetMajorAxis(); }

double QelEllipse::GetMinorAxis() const { return Impl<QelEllipseKvo>().GetMinorAxis(); }

void QelEllipse::SetMajorAxis(double major) { Impl<QelEllipseKvo>().SetMajorAxis(major); }

void QelEllipse::SetMinorAxis(double minor) { Impl<QelEllipseKvo>().SetMinorAxis(minor); }

double QelEllipse::GetStartAngle() const { return Impl<QelEllipseKvo>().GetStartAngle(); }

double QelEllipse::GetEndAngle() const { return Impl<QelEllipseKvo>().GetEndAngle(); }

void QelEllipse::Set(double major, double minor, const QelMathPlane& plane, double startAngle,
                     double endAngle) {
  Impl<QelEllipseKvo>().Set(major, minor, plane, startAngle, endAngle);
}
