#pragma once

#include "platform/interfaces/QelSurface.h"

class QelSurLimits;
class QelSurParam;

// The surface at a signed distance from another one, the reference, along its normal.
//
// It holds the offset geometry (a cylinder for a cylinder, and so on), whose parameters are its own. They can
// differ from those of the reference; two operations convert them.
//
// When the reference changes, offset geometry of a plane, cylinder, cone, sphere or torus stays as it is;
// Init makes it anew.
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
