#pragma once

#include "platform/interfaces/QelSurface.h"

class QelSurLimits;
class QelSurParam;

// The surface at a signed distance from another one, the reference, along its normal.
//
// It holds the offset geometry (a cylinder for a cylinder, and so on), whose parameters are its own. They can
// differ from those of the reference; two operations convert them.
//
// When the reference changes, what it is decides:
// - over a plane, cylinder, cone, sphere or torus, or a turned or mirrored copy of one, the offset keeps its
//   shape;
// - over a surface of revolution, a tabulated cylinder or another offset surface it follows what the
//   reference stands on, such as its profile. When the reference itself is changed or moved alone, it keeps
//   its shape from then on;
// - over all others it follows.
// Geometry that a caller gave stays the caller's. Init makes the offset anew.
class QEL_EXPORT QelOffsetSurface : public QelInterface<QelOffsetSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelOffsetSurface";
  static constexpr QelGeometricType TypeCode = 0x6080004;
  using QelInterface::QelInterface;

  double GetOffset() const;
  QelSurface* GetReference() const;
  void Init(double offset, QelSurface* reference, QelSurface* offsetGeometry);
  void Init(double offset, QelSurface* reference, const QelSurLimits& limits);
  void GetOffsetParam(const QelSurParam& onReference, QelSurParam& onOffset) const;
  void GetReferenceParam(const QelSurParam& onOffset, QelSurParam& onReference) const;
  // A copy of the p-curve, with this surface as support.
  QelPCurve* CreatePCurveOnOffset(QelPCurve* onReference) const;
  void ReplaceOffsetGeometry(QelSurface* offsetGeometry);
};

inline constexpr QelIID IID_QelOffsetSurface = QelIIDFromName(QelOffsetSurface::kName);
