#pragma once

#include "platform/interfaces/QelConic.h"

class QelMathPlane;

// An ellipse or an arc of one: C(a) = Center + Major * cos a * U + Minor * sin a * V, U and V being the
// plane's directions and Major >= Minor > 0 the half axes.
//
// The parameter is a * sqrt(Major^2 + Minor^2), a length but not the arc length. Set, SetMajorAxis,
// SetMinorAxis and scalings keep the angle of every parameter: from then on the former axes count.
class QEL_EXPORT QelEllipse : public QelInterface<QelEllipse, QelConic> {
 public:
  static constexpr const char* kName = "QelEllipse";
  static constexpr QelGeometricType TypeCode = 0x3320004;
  using QelInterface::QelInterface;

  double GetMajorAxis() const;
  double GetMinorAxis() const;
  void SetMajorAxis(double major);
  void SetMinorAxis(double minor);
  double GetStartAngle() const;
  double GetEndAngle() const;
  // Half axes; angles in radians, start below end; more than a turn is cut to one.
  void Set(double major, double minor, const QelMathPlane& plane, double startAngle, double endAngle);
};

inline constexpr QelIID IID_QelEllipse = QelIIDFromName(QelEllipse::kName);
