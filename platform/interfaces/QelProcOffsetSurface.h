#pragma once

#include "platform/interfaces/QelSurface.h"

class QelSurLimits;

// The surface at a signed distance from any other one: S(u, v) = R(u, v) + Offset * N(u, v), N being the
// reference's unit normal.
//
// Its parameters are those of the reference. Made from another surface of this class, it refers to that one's
// reference, at the sum of both distances.
class QEL_EXPORT QelProcOffsetSurface : public QelInterface<QelProcOffsetSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelProcOffsetSurface";
  static constexpr QelGeometricType TypeCode = 0x60e0004;
  using QelInterface::QelInterface;

  double GetOffset() const;
  QelSurface* GetReference() const;
  void Init(double offset, QelSurface* reference, const QelSurLimits& limits);
  void RefreshLimits();
};

inline constexpr QelIID IID_QelProcOffsetSurface = QelIIDFromName(QelProcOffsetSurface::kName);
