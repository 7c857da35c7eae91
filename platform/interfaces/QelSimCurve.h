#pragma once

#include "platform/interfaces/QelEdgeCurve.h"

// The edge curve of several curves that run along the same path.
//
// The curves are tied as far as they can be extended, and a computed gap holds for all of that: two lines of
// 30 mm that part by 0.001 mm at one end part by 0.3 m at the end of the model. Boxes grow by the gap. A
// QelMergedCurve ties two curves over the given limits alone.
class QEL_EXPORT QelSimCurve : public QelInterface<QelSimCurve, QelEdgeCurve> {
 public:
  static constexpr const char* kName = "QelSimCurve";
  static constexpr QelGeometricType TypeCode = 0x3430004;
  using QelInterface::QelInterface;

  // One entry for each curve: its limits, and 1 or -1 for its direction against the first.
  void Set(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
           const QelRawCollint& orientations, double gap);
  // Runs the same way. In both forms the gap grows when the curves turn out to lie farther apart.
  void Append(QelCurve* curve);
  void Append(QelCurve* curve, double gap, short orientation);
};

inline constexpr QelIID IID_QelSimCurve = QelIIDFromName(QelSimCurve::kName);
