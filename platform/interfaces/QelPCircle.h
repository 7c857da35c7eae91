#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelSurParam;
class QelSurface;

// A circle in a surface's parameter plane: (u, v) = Center + Radius * (cos a, sin a). It is a circle in space
// only on a plane.
//
// The radius is in units of the parameter plane. The parameter is the arc length Radius * a there, not the
// angle. Set, SetRadius and scalings keep the angle of every parameter: from then on the former radius
// counts.
class QEL_EXPORT QelPCircle : public QelInterface<QelPCircle, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPCircle";
  static constexpr QelGeometricType TypeCode = 0x3710004;
  using QelInterface::QelInterface;

  double GetRadius() const;
  QelSurParam GetCenter() const;
  void GetCenter(QelSurParam& param) const;
  double GetStartAngle() const;
  double GetEndAngle() const;
  void Set(double radius, const QelSurParam& center, double startAngle, double endAngle, QelSurface* support);
  void SetRadius(double radius);
  void SetCenter(const QelSurParam& center);
};

inline constexpr QelIID IID_QelPCircle = QelIIDFromName(QelPCircle::kName);
