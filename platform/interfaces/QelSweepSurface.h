#pragma once

#include "platform/interfaces/QelSurface.h"

// A swept surface that was computed elsewhere, as a B-spline surface that it holds.
class QEL_EXPORT QelSweepSurface : public QelInterface<QelSweepSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelSweepSurface";
  static constexpr QelGeometricType TypeCode = 0x60c0004;
  using QelInterface::QelInterface;

  // The held surface.
  QelSurface* GetSurface() const;
};

inline constexpr QelIID IID_QelSweepSurface = QelIIDFromName(QelSweepSurface::kName);
