#pragma once

#include "platform/interfaces/QelConic.h"

class QelMathPlane;

// A circle or an arc of one: C(a) = Center + Radius * (cos a * U + sin a * V), U and V being the plane's
// directions.
//
// The parameter is not the angle but the arc length from the point at angle 0, Radius * a. Set, SetRadius and
// scalings keep the angle of every parameter, so that from then on the parameter is the length on the former
// circle.
class QEL_EXPORT QelCircle : public QelInterface<QelCircle, QelConic> {
 public:
  static constexpr const char* kName = "QelCircle";
  static constexpr QelGeometricType TypeCode = 0x3310004;
  using QelInterface::QelInterface;

  double GetRadius() const;
  double GetStartAngle() const;
  double GetEndAngle() const;
  // Angles in radians, start below end; more than a turn is cut to one.
  void Set(double radius, const QelMathPlane& plane, double startAngle, double endAngle);
  // The arc can get shorter than one that could be created.
  void SetRadius(double radius);
};

inline constexpr QelIID IID_QelCircle = QelIIDFromName(QelCircle::kName);
