#pragma once

#include "platform/interfaces/QelSurface.h"

class QelForeignSurfaceData;
class QelSurLimits;

// A surface whose geometry another software supplies. The data object answers every question; it gives the
// parameters their meaning.
//
// Eval on grids leaves them as they are; use EvalMultiple.
class QEL_EXPORT QelIForeignSurface : public QelInterface<QelIForeignSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelIForeignSurface";
  static constexpr QelGeometricType TypeCode = 0x6140004;
  using QelInterface::QelInterface;

  // Belongs to this surface.
  QelForeignSurfaceData* GetForeignData() const;
  // Whether anything changed.
  int UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits& second);
};

inline constexpr QelIID IID_QelIForeignSurface = QelIIDFromName(QelIForeignSurface::kName);
