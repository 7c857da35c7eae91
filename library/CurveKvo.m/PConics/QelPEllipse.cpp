#include "platform/interfaces/QelPEllipse.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/objects/QelSurParam.h"

double QelPEllipse::GetMajorAxis() const { QelUnavailable("QelPEllipse::GetMajorAxis"); }

double QelPEllipse::GetMinorAxis() const { QelUnavailable("QelPEllipse::GetMinorAxis"); }

double QelPEllipse::GetOffsetAngle() const { QelUnavailable("QelPEllipse::GetOffsetAngle"); }

QelSurParam QelPEllipse::GetCenter() const {
  QelSurParam result;
  GetCenter(result);
  return result;
}

void QelPEllipse::GetCenter(QelSurParam& param) const { QelUnavailable("QelPEllipse::GetCenter", param); }

double QelPEllipse::GetStartAngle() const { QelUnavailable("QelPEllipse::GetStartAngle"); }

double QelPEllipse::GetEndAngle() const { QelUnavailable("QelPEllipse::GetEndAngle"); }

void QelPEllipse::Set(double major, double minor, double offsetAngle, const QelSurParam& center,
                      double startAngle, double endAngle, QelSurface* support) {
  QelUnavailable("QelPEllipse::Set", major, minor, offsetAngle, center, startAngle, endAngle, support);
}

void QelPEllipse::SetMajorAxis(double major) { QelUnavailable("QelPEllipse::SetMajorAxis", major); }

void QelPEllipse::SetMinorAxis(double minor) { QelUnavailable("QelPEllipse::SetMinorAxis", minor); }

void QelPEllipse::SetOffsetAngle(double offsetAngle) {
  QelUnavailable("QelPEllipse::SetOffsetAngle", offsetAngle);
}

void QelPEllipse::SetCenter(const QelSurParam& center) { QelUnavailable("QelPEllipse::SetCenter", center); }
