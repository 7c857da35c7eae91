#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathAxis;
class QelMathPoint;
class QelMathVector;

// What cylinders, cones, spheres and tori have in common: an axis system. The third direction is the axis of
// revolution; the angle of u turns from the first direction towards the second.
class QEL_EXPORT QelElementarySurface : public QelInterface<QelElementarySurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelElementarySurface";
  static constexpr QelGeometricType TypeCode = 0x6050004;
  using QelInterface::QelInterface;

  QelMathAxis GetAxis() const;
  void GetAxis(QelMathAxis& axis) const;
  void GetAxis(QelMathPoint& origin, QelMathVector& first, QelMathVector& second, QelMathVector& third) const;
};

inline constexpr QelIID IID_QelElementarySurface = QelIIDFromName(QelElementarySurface::kName);
