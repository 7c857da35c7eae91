#pragma once

#include "platform/interfaces/QelElementarySurface.h"

class QelMathPoint;

// A torus: S = Origin + (Major + Minor * cos b) * (cos a * X + sin a * Y) + Minor * sin b * Z, in its axis
// system. The major radius is that of the circle of tube centres, the minor radius that of the tube.
//
// u = a * UScale and v = b * VScale, up to whole turns. A new torus has the two radii as scales, so that u
// and v are arc lengths on these circles.
class QEL_EXPORT QelTorus : public QelInterface<QelTorus, QelElementarySurface> {
 public:
  static constexpr const char* kName = "QelTorus";
  static constexpr QelGeometricType TypeCode = 0x6054005;
  using QelInterface::QelInterface;

  void SetOrigin(const QelMathPoint& origin);
  // Angles in radians.
  double GetMajorRadius() const;
  double GetMajorStartAngle() const;
  double GetMajorEndAngle() const;
  double GetMinorRadius() const;
  double GetMinorStartAngle() const;
  double GetMinorEndAngle() const;
  void SetMinorPeriodStart(double angle);
  void SetMinorPeriodEnd(double angle);
  // A scale that is not above 0 is reported and ignored.
  double GetUScale() const;
  void SetUScale(double scale);
  double GetVScale() const;
  void SetVScale(double scale);
  // The whole turns by which the minor angles were moved, as an angle.
  double GetAngleShift() const;
  void SetAngleShift(int turns);
  // For a torus that cuts itself (Minor > Major): whether this is the outer part.
  bool IsOuterPart() const;
};

inline constexpr QelIID IID_QelTorus = QelIIDFromName(QelTorus::kName);
