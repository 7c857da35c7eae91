/*
 * Passes the calls of the public ellipse interface on to the QelPEllipseKvo behind the object,
 * which Impl gives. No argument is checked here and nothing is stored, so refusals come from the
 * methods called.
 */
#include "platform/interfaces/QelPEllipse.h"

#include "library/CurveKvo.m/PConics/QelPEllipseKvo.h"

double QelPEllipse::GetMajorAxis() const { return Impl<QelPEllipseKvo>().GetMajorAxis(); }

double QelPEllipse::GetMinorAxis() const { return Impl<QelPEllipseKvo>().GetMinorAxis(); }

double QelPEllipse::GetOffsetAngle() const { return Impl<QelPEllipseKvo>().GetOffsetAngle(); }

QelSurParam QelPEllipse::GetCenter() const { return Impl<QelPEllipseKvo>().GetCenter(); }

// Built on the overload that returns the centre, so both forms give the same place.
void QelPEllipse::GetCenter(QelSurParam& param) const { param = GetCenter(); }

double QelPEllipse::GetStartAngle() const { return Impl<QelPEllipseKvo>().GetStartAngle(); }

double QelPEllipse::GetEndAngle() const { return Impl<QelPEllipseKvo>().GetEndAngle(); }

// Needs 0 < minor <= major, with angles in radians. The setters for a single axis don't ask for
// that order of the two.
void QelPEllipse::Set(double major, double minor, double offsetAngle, const QelSurParam& center,
                      double startAngle, double endAngle, QelSurface* support) {
  Impl<QelPEllipseKvo>().Set(major, minor, offsetAngle, center, startAngle, endAngle, support);
}

void QelPEllipse::SetMajorAxis(double major) { Impl<QelPEllipseKvo>().SetMajorAxis(major); }

void QelPEllipse::SetMinorAxis(double minor) { Impl<QelPEllipseKvo>().SetMinorAxis(minor); }

void QelPEllipse::SetOffsetAngle(double offsetAngle) { Impl<QelPEllipseKvo>().SetOffsetAngle(offsetAngle); }

void QelPEllipse::SetCenter(const QelSurParam& center) { Impl<QelPEllipseKvo>().SetCenter(center); }
