#pragma once

#include "platform/interfaces/QelEdgeCurve.h"

// The edge curve of several curves that run along the same path.
class QEL_EXPORT QelSimCurve : public QelInterface<QelSimCurve, QelEdgeCurve> {
 public:
  static constexpr const char* kName = "QelSimCurve";
  static constexpr QelGeometricType TypeCode = 0x3430004;
  using QelInterface::QelInterface;

  // One entry for each curve: its limits, and 1 or -1 for its direction against the first.
  void Set(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
           const QelRawCollint& orientations, double gap);
  // Runs the same way; the gap stays.
  void Append(QelCurve* curve);
  void Append(QelCurve* curve, double gap, short orientation);
};

inline constexpr QelIID IID_QelSimCurve = QelIIDFromName(QelSimCurve::kName);
