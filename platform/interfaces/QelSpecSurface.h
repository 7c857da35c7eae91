#pragma once

#include "platform/interfaces/QelSurface.h"

class QelSpecSurfaceDef;

// A surface that is computed from a rule, such as the bisector along an edge.
class QEL_EXPORT QelSpecSurface : public QelInterface<QelSpecSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelSpecSurface";
  static constexpr QelGeometricType TypeCode = 0x6160004;
  using QelInterface::QelInterface;

  // Belongs to this surface.
  QelSpecSurfaceDef* GetDefinition() const;
};

inline constexpr QelIID IID_QelSpecSurface = QelIIDFromName(QelSpecSurface::kName);
