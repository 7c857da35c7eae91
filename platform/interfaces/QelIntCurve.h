#pragma once

#include "platform/interfaces/QelEdgeCurve.h"

// The edge curve along which two surfaces meet: a p-curve on each of them.
class QEL_EXPORT QelIntCurve : public QelInterface<QelIntCurve, QelEdgeCurve> {
 public:
  static constexpr const char* kName = "QelIntCurve";
  static constexpr QelGeometricType TypeCode = 0x3410004;
  using QelInterface::QelInterface;

  void Set(QelPCurve* first, QelPCurve* second);
  QelCurve* GetOtherCurve(QelCurve* curve) const;
};

inline constexpr QelIID IID_QelIntCurve = QelIIDFromName(QelIntCurve::kName);
