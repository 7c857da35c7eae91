#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathSetOfPointsNDWithVectors;

// The surface that a circular arc sweeps while its centre, radius and opening vary.
//
// u runs along the sweep, v over the arc from -1 to 1.
class QEL_EXPORT QelCircularSweep : public QelInterface<QelCircularSweep, QelSurface> {
 public:
  static constexpr const char* kName = "QelCircularSweep";
  static constexpr QelGeometricType TypeCode = 0x6030004;
  using QelInterface::QelInterface;

  // The sections: a point of dimension 9 (centre, first end, second end) with its derivative for each. The
  // caller deletes it.
  QelMathSetOfPointsNDWithVectors* GetCircularSweepPoints() const;
};

inline constexpr QelIID IID_QelCircularSweep = QelIIDFromName(QelCircularSweep::kName);
