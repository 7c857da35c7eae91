#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathAxis;
class QelMathPoint;
class QelMathVector;
class QelSurLimits;

// The surface that a curve, the profile, sweeps while it turns about an axis (the third direction of an axis
// system).
//
// u runs along the profile. v is no angle but a length: on a new surface, the arc length on the circle of the
// profile's medium radius. A later change of the profile or the axis keeps the v of every angle, and so does
// a scaling.
//
// The profile must not cross the axis. Only SetAxis tests that.
class QEL_EXPORT QelRevolutionSurface : public QelInterface<QelRevolutionSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelRevolutionSurface";
  static constexpr QelGeometricType TypeCode = 0x60a0004;
  using QelInterface::QelInterface;

  // The profile and the part of it that the surface uses.
  QelCurve* GetProfile(QelCrvLimits& limits) const;
  QelCurve* GetProfileCurve() const;
  void GetProfileLimits(const QelSurLimits& limits, QelCrvLimits& profileLimits) const;
  void GetULimits(QelCrvLimits& limits) const;
  // The form by value is deprecated and writes a warning.
  QelMathAxis GetAxis() const;
  void GetAxis(QelMathAxis& axis) const;
  void GetAxis(QelMathPoint& origin, QelMathVector& first, QelMathVector& second, QelMathVector& third) const;
  // Radians.
  double GetStartAngle() const;
  double GetEndAngle() const;
  void Set(QelCurve* profile, const QelCrvLimits& limits, const QelMathAxis& axis, const double& startAngle,
           const double& endAngle);
  // Needs no call: the surface follows its profile by itself.
  void UpdateCache();
  void SetProfile(QelCurve* profile);
  // When the surface would touch itself, the old axis stays and input error QelErrorNotRegular is thrown.
  void SetAxis(const QelMathAxis& axis);
  void SetStartAngle(double angle);
  void SetEndAngle(double angle);
  // The surface can grow to the turn around this angle. Refused while it reaches beyond that: set its angles
  // first.
  void SetMeanAngle(double angle);
  void ScaleVParameter(double factor);
};

inline constexpr QelIID IID_QelRevolutionSurface = QelIIDFromName(QelRevolutionSurface::kName);
