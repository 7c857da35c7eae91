#pragma once

#include "platform/interfaces/QelSurface.h"

// The surface of straight lines that leave a p-curve, the contact, at an angle to its support's normal. So
// far this angle is always 0.
//
// v is the length from the contact on a new surface; a later scaling keeps the v of every point. The surface
// stays as it is when its support changes its shape.
class QEL_EXPORT QelDirectionalSurface : public QelInterface<QelDirectionalSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelDirectionalSurface";
  static constexpr QelGeometricType TypeCode = 0x6130004;
  using QelInterface::QelInterface;

  QelPCurve* GetContact() const;
  // At one end only: at the start, when both lie beyond the present limits.
  void ExtendContactLimits(const QelCrvLimits& limits);
  void GetContactLimits(QelCrvLimits& limits) const;
  // Degrees.
  double GetAngle() const;
};

inline constexpr QelIID IID_QelDirectionalSurface = QelIIDFromName(QelDirectionalSurface::kName);
