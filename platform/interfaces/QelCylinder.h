#pragma once

#include "platform/interfaces/QelElementarySurface.h"

class QelMathPoint;

// A circular cylinder: S = Origin + Radius * (cos a * X + sin a * Y) + l * Z, in its axis system.
//
// On a new cylinder v is the length l along the axis, and u the arc length around it. A later scaling keeps
// the u and v of every point, and a change of the radius the u of every angle.
//
// Its axis system is right-handed. A left-handed one that is given gets its third direction reversed, and the
// lengths along it change their signs: from 1 to 5 becomes from -5 to -1.
class QEL_EXPORT QelCylinder : public QelInterface<QelCylinder, QelElementarySurface> {
 public:
  static constexpr const char* kName = "QelCylinder";
  static constexpr QelGeometricType TypeCode = 0x6051005;
  using QelInterface::QelInterface;

  void SetOrigin(const QelMathPoint& origin);
  double GetRadius() const;
  void SetRadius(double radius);
  // Lengths along the axis, angles in radians.
  double GetAxisStart() const;
  double GetAxisEnd() const;
  double GetStartAngle() const;
  double GetEndAngle() const;
  void SetAxisLimits(double startLength, double endLength);
  void SetAngleLimits(double startAngle, double endAngle);
  // unitU is the length of one unit of u around the cylinder; the others are values of u.
  void GetUParametrization(double& unitU, double& minParam, double& start, double& end) const;
  void SetUParametrization(double unitU, double minParam, double start, double end);
};

inline constexpr QelIID IID_QelCylinder = QelIIDFromName(QelCylinder::kName);
