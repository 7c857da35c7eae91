#pragma once

#include "platform/interfaces/QelCurve.h"

class QelMathPlane;
class QelMathPoint;

// What circles and ellipses have in common: a plane with its centre as origin, and an angle a that turns from
// the plane's first direction towards the second.
//
// Angles are given in radians when a conic is made; its parameter is not the angle but grows in proportion to
// it. GetParamFromNaturalParam and GetNaturalParamFromParam convert between the two.
class QEL_EXPORT QelConic : public QelInterface<QelConic, QelCurve> {
 public:
  static constexpr const char* kName = "QelConic";
  static constexpr QelGeometricType TypeCode = 0x3300003;
  using QelInterface::QelInterface;

  QelMathPlane GetPlane() const;
  void GetPlane(QelMathPlane& plane) const;
  // 0 for a circle, below 1 for an ellipse.
  double GetEccentricity() const;
  QelMathPoint GetCenter() const;
  void GetCenter(QelMathPoint& point) const;
  void SetCenter(const QelMathPoint& center);
};

inline constexpr QelIID IID_QelConic = QelIIDFromName(QelConic::kName);
