#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelSurParam;
class QelSurface;

// An ellipse in a surface's parameter plane. The offset angle is the angle from the u direction to the major
// axis; Set takes it from 0 to 2 pi only.
//
// The half axes are in units of the parameter plane, angles in radians from the major axis. The parameter is
// a * sqrt(Major^2 + Minor^2), not the angle a. Set, SetMajorAxis, SetMinorAxis and scalings keep the angle
// of every parameter: from then on the former axes count.
class QEL_EXPORT QelPEllipse : public QelInterface<QelPEllipse, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPEllipse";
  static constexpr QelGeometricType TypeCode = 0x3730004;
  using QelInterface::QelInterface;

  double GetMajorAxis() const;
  double GetMinorAxis() const;
  double GetOffsetAngle() const;
  QelSurParam GetCenter() const;
  void GetCenter(QelSurParam& param) const;
  double GetStartAngle() const;
  double GetEndAngle() const;
  void Set(double major, double minor, double offsetAngle, const QelSurParam& center, double startAngle,
           double endAngle, QelSurface* support);
  void SetMajorAxis(double major);
  void SetMinorAxis(double minor);
  void SetOffsetAngle(double offsetAngle);
  void SetCenter(const QelSurParam& center);
};

inline constexpr QelIID IID_QelPEllipse = QelIIDFromName(QelPEllipse::kName);
