#pragma once

#include "platform/interfaces/QelCurve.h"

class QelMathDirection;
class QelMathPoint;
class QelMathVector;

// A segment of a straight line: C(t) = Origin + t * Direction, the direction being a unit vector.
//
// The parameter is the signed length from the origin. Scaled by k, a line keeps the parameter of each point
// and becomes C(t) = Origin + k * t * Direction; GetNaturalParamFromParam still answers the length. A line
// made from two points has its origin halfway between them, so its limits are -length/2 and length/2.
class QEL_EXPORT QelLine : public QelInterface<QelLine, QelCurve> {
 public:
  static constexpr const char* kName = "QelLine";
  static constexpr QelGeometricType TypeCode = 0x3500003;
  using QelInterface::QelInterface;

  QelMathPoint GetOrigin() const;
  void GetOrigin(QelMathPoint& point) const;
  QelMathVector GetDirection() const;
  void GetDirection(QelMathVector& vector) const;
  // As long as the model allows.
  void Set(const QelMathPoint& origin, const QelMathDirection& direction);
  void Set(const QelMathPoint& first, const QelMathPoint& second);
  void SetOrigin(const QelMathPoint& origin);
  // The vector keeps its length. Unless that is 1, the parameter is no length; the natural one always is.
  void SetDirection(const QelMathVector& direction);
};

inline constexpr QelIID IID_QelLine = QelIIDFromName(QelLine::kName);
