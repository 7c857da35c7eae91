#pragma once

#include "platform/interfaces/QelPoint.h"

class QelSurParam;
class QelSurface;

// A point given by a parameter on a surface. It follows the surface when that changes.
class QEL_EXPORT QelPointOnSurface : public QelInterface<QelPointOnSurface, QelPoint> {
 public:
  static constexpr const char* kName = "QelPointOnSurface";
  static constexpr QelGeometricType TypeCode = 0x4400003;
  using QelInterface::QelInterface;

  QelSurParam GetParam() const;
  void GetParam(QelSurParam& param) const;
  void SetParam(const QelSurParam& param);
  QelSurface* GetSurface() const;
  // The parameter keeps its values and now belongs to the new surface; null detaches the point.
  void SetSurface(QelSurface* surface);
};

inline constexpr QelIID IID_QelPointOnSurface = QelIIDFromName(QelPointOnSurface::kName);
