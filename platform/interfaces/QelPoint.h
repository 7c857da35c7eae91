#pragma once

#include "platform/interfaces/QelGeometry.h"

class QelKvoQueryManager;
class QelMathPoint;

// A place in space.
class QEL_EXPORT QelPoint : public QelInterface<QelPoint, QelGeometry> {
 public:
  static constexpr const char* kName = "QelPoint";
  static constexpr QelGeometricType TypeCode = 0x4000002;
  using QelInterface::QelInterface;

  // The location. A point whose curve or surface is gone has none: they throw "GeoObInInvalidPointer", and
  // its box is empty.
  void GetCoordinates(double& x, double& y, double& z) const;
  double GetX() const;
  double GetY() const;
  double GetZ() const;
  QelMathPoint GetMathPoint() const;
  void GetMathPoint(QelMathPoint& point) const;
  // Tells the manager which part of the objects below this point is in use.
  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager);
};

inline constexpr QelIID IID_QelPoint = QelIIDFromName(QelPoint::kName);
