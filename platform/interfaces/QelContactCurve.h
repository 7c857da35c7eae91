#pragma once

#include "platform/interfaces/QelEdgeCurve.h"

class QelSurface;

// An edge curve seen as lying on one surface. It exists in memory only and is never saved.
class QEL_EXPORT QelContactCurve : public QelInterface<QelContactCurve, QelEdgeCurve> {
 public:
  static constexpr const char* kName = "QelContactCurve";
  static constexpr QelGeometricType TypeCode = 0x3440004;
  using QelInterface::QelInterface;

  void SetSurface(QelSurface* surface);
  QelSurface* GetSurface() const;
};

inline constexpr QelIID IID_QelContactCurve = QelIIDFromName(QelContactCurve::kName);
