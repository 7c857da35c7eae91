/*
 * Declares a kind of point whose coordinates can be replaced together or one at a time. QelCast
 * recognises it by TypeCode, while its interface identifier is derived from kName.
 */
#pragma once

#include "platform/interfaces/QelPoint.h"

// A point given by its coordinates.
class QEL_EXPORT QelCartesianPoint : public QelInterface<QelCartesianPoint, QelPoint> {
 public:
  static constexpr const char* kName = "QelCartesianPoint";
  static constexpr QelGeometricType TypeCode = 0x4100003;
  using QelInterface::QelInterface;

  void SetCoordinates(double x, double y, double z);
  void SetX(double x);
  void SetY(double y);
  void SetZ(double z);
};

inline constexpr QelIID IID_QelCartesianPoint = QelIIDFromName(QelCartesianPoint::kName);
