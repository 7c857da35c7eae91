#pragma once

#include "platform/interfaces/QelEdgeCurve.h"

class QelMathSetOfPointsND;

// The edge curve that makes one of two curves: a reference curve and a second one tied to it.
class QEL_EXPORT QelMergedCurve : public QelInterface<QelMergedCurve, QelEdgeCurve> {
 public:
  static constexpr const char* kName = "QelMergedCurve";
  static constexpr QelGeometricType TypeCode = 0x3420004;
  using QelInterface::QelInterface;

  // The points hold couples of parameters (on the first, on the second curve) that give the same place.
  void SetWithPointsBuffer(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
                           const QelCrvLimits& secondLimits, const QelMathSetOfPointsND& couples, double gap);
  // The second curve may be null. Then the first one's current limits hold, not the given ones.
  void Set(QelCurve* first, const QelCrvLimits& firstLimits, QelCurve* second,
           const QelCrvLimits& secondLimits);
  // Brings the limits in line when the second curve is a merged curve too. ok: 1 when that was possible.
  void AdjustToNestedMergedCurve(unsigned char& ok);
};

inline constexpr QelIID IID_QelMergedCurve = QelIIDFromName(QelMergedCurve::kName);
