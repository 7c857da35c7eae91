#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathDirection;

// The surface that a curve, the profile, sweeps along a straight direction: S(u, v) = C(u) + v * Direction.
//
// u runs along the profile. v is the length along the direction on a new surface; a later scaling keeps the v
// of every point. Start and end are always lengths.
class QEL_EXPORT QelTabulatedCylinder : public QelInterface<QelTabulatedCylinder, QelSurface> {
 public:
  static constexpr const char* kName = "QelTabulatedCylinder";
  static constexpr QelGeometricType TypeCode = 0x60d0004;
  using QelInterface::QelInterface;

  // The profile and the part of it that the surface uses.
  QelCurve* GetCurve(QelCrvLimits& limits) const;
  QelCurve* GetProfileCurve() const;
  void GetCurveLimits(QelCrvLimits& limits) const;
  QelMathDirection GetDirection() const;
  void GetDirection(QelMathDirection& direction) const;
  double GetStart() const;
  double GetEnd() const;
  void Set(QelCurve* profile, const QelCrvLimits& limits, const QelMathDirection& direction, double start,
           double end);
  // Needs no call: the surface follows its profile by itself.
  void UpdateOptionalData();
  void SetCurve(QelCurve* profile);
  void SetDirection(const QelMathDirection& direction);
  void SetStart(double start);
  void SetEnd(double end);
};

inline constexpr QelIID IID_QelTabulatedCylinder = QelIIDFromName(QelTabulatedCylinder::kName);
