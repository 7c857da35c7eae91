#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathPlane;
class QelMathPoint;
class QelMathVector;

// A plane: S(u, v) = Origin + u * U + v * V, U and V being perpendicular unit vectors.
//
// Both parameters of a new plane are lengths. When it's scaled, the parameter of each point stays the same. A
// plane counts as no elementary surface (QelElementarySurface).
class QEL_EXPORT QelPlane : public QelInterface<QelPlane, QelSurface> {
 public:
  static constexpr const char* kName = "QelPlane";
  static constexpr QelGeometricType TypeCode = 0x6090004;
  using QelInterface::QelInterface;

  QelMathPlane GetMathPlane() const;
  // 0 when the directions were accepted.
  int GetMathPlane(QelMathPlane& plane) const;
  void GetOriginAndDirections(QelMathPoint& origin, QelMathVector& u, QelMathVector& v) const;
  // The normal is U x V, not normalised.
  void GetOriginAndNormal(QelMathPoint& origin, QelMathVector& normal) const;
  // The limits stay.
  void Set(const QelMathPlane& plane);
};

inline constexpr QelIID IID_QelPlane = QelIIDFromName(QelPlane::kName);
