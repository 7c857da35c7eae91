#pragma once

#include "platform/interfaces/QelSurface.h"

// The surface of the straight lines between two curves A and B: S(u, v) = A(u) + w(v) * (B(u) - A(u)). It
// keeps its own copy of the curves, as cubic splines: a quintic one is met at its points only.
//
// w is 0 at the v of the first curve and 1 at that of the second.
class QEL_EXPORT QelRuledSurface : public QelInterface<QelRuledSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelRuledSurface";
  static constexpr QelGeometricType TypeCode = 0x60b0004;
  using QelInterface::QelInterface;

  // Two new curves in the given factory, each with its v.
  void GetCurves(QelGeoFactory* factory, QelCurve*& a, double& vA, QelCurve*& b, double& vB) const;
};

inline constexpr QelIID IID_QelRuledSurface = QelIIDFromName(QelRuledSurface::kName);
