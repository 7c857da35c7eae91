#pragma once

#include "platform/interfaces/QelSurface.h"

class QelProcSurfaceDef;

// Another surface under new parameters: S(u, v) = R(M(u, v)), M being an affine map of the parameter plane.
class QEL_EXPORT QelProcSurface : public QelInterface<QelProcSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelProcSurface";
  static constexpr QelGeometricType TypeCode = 0x6170004;
  using QelInterface::QelInterface;

  // Belongs to this surface.
  QelProcSurfaceDef* GetDefinition() const;
  QelSurface* GetReferenceSurface() const;
};

inline constexpr QelIID IID_QelProcSurface = QelIIDFromName(QelProcSurface::kName);
