#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelSurface;

// A part of another p-curve, the reference, on a support of its own. The reference has one arc.
//
// Its parameters are those of the reference.
class QEL_EXPORT QelTrimmedPCurve : public QelInterface<QelTrimmedPCurve, QelPCurve> {
 public:
  static constexpr const char* kName = "QelTrimmedPCurve";
  static constexpr QelGeometricType TypeCode = 0x37b0004;
  using QelInterface::QelInterface;

  void Set(QelSurface* support, QelPCurve* reference, const QelCrvLimits& limits);
  void SetMaxLimits(const QelCrvLimits& limits);
  QelPCurve* GetReference() const;
};

inline constexpr QelIID IID_QelTrimmedPCurve = QelIIDFromName(QelTrimmedPCurve::kName);
