#pragma once

#include "platform/interfaces/QelElementarySurface.h"

class QelMathPoint;

// A right circular cone: S = Origin + (StartRadius + l * cos c) * (cos a * X + sin a * Y) + l * sin c * Z, in
// its axis system. c is the cone angle, between a rule and the plane across the axis; l is the length along
// the rule.
//
// u = a * UScale and v = l * VScale + VAtLenZero.
class QEL_EXPORT QelCone : public QelInterface<QelCone, QelElementarySurface> {
 public:
  static constexpr const char* kName = "QelCone";
  static constexpr QelGeometricType TypeCode = 0x6053005;
  using QelInterface::QelInterface;

  void SetOrigin(const QelMathPoint& origin);
  // Angles in radians.
  double GetConeAngle() const;
  double GetStartRadius() const;
  double GetStartAngle() const;
  double GetEndAngle() const;
  double GetStartRuleLength() const;
  double GetEndRuleLength() const;
  // A scale at or below the resolution is reported and ignored.
  double GetUScale() const;
  void SetUScale(double scale);
  double GetVScale() const;
  void SetVScale(double scale);
  double GetVAtLenZero() const;
  void SetVAtLenZero(double v);
  // The angle between a rule and the axis.
  double GetSemiAngle() const;
  QelMathPoint GetApex() const;
  void GetApex(QelMathPoint& point) const;
  // The radius at v; negative beyond the apex.
  double GetRadius(double v) const;
};

inline constexpr QelIID IID_QelCone = QelIIDFromName(QelCone::kName);
