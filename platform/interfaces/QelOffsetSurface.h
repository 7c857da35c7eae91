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
// - over a plane, cylinder, cone, sphere, torus, generic fillet of constant radius or flat tabulated
//   cylinder, a turned or mirrored copy of one, or a surface that holds one, the offset keeps its shape;
// - over a surface of revolution, any other tabulated cylinder, another offset surface, and whatever else
//   holds a surface, such as a draft, a chamfer or a variable fillet, it follows what the reference stands on
//   or holds, such as a profile. When the reference itself is changed or moved alone, it keeps its shape from
//   then on;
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
