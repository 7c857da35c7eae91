#pragma once

#include "platform/interfaces/QelElementarySurface.h"

class QelMathAxis;
class QelMathPoint;

// A sphere: S = Center + Radius * (cos b * (cos a * X + sin a * Y) + sin b * Z), in its axis system. a turns
// about the axis (meridians), b is the latitude (parallels).
//
// u and v are a and b times the radius that the sphere had when it was made.
class QEL_EXPORT QelSphere : public QelInterface<QelSphere, QelElementarySurface> {
 public:
  static constexpr const char* kName = "QelSphere";
  static constexpr QelGeometricType TypeCode = 0x6052005;
  using QelInterface::QelInterface;

  void SetCenter(const QelMathPoint& center);
  double GetRadius() const;
  void SetRadius(double radius);
  // Angles in radians: the meridian range is that of a, the parallel range that of b.
  double GetMeridianStartAngle() const;
  double GetMeridianEndAngle() const;
  double GetParallelStartAngle() const;
  double GetParallelEndAngle() const;
  void Set(const QelMathAxis& axis, double radius, double merStart, double merEnd, double parStart,
           double parEnd);
};

inline constexpr QelIID IID_QelSphere = QelIIDFromName(QelSphere::kName);
