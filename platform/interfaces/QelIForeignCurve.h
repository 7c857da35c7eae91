#pragma once

#include "platform/interfaces/QelCurve.h"

class QelForeignCurveData;

// A curve whose geometry another software supplies. The data object answers every question; it gives the
// parameter its meaning.
class QEL_EXPORT QelIForeignCurve : public QelInterface<QelIForeignCurve, QelCurve> {
 public:
  static constexpr const char* kName = "QelIForeignCurve";
  static constexpr QelGeometricType TypeCode = 0x3900003;
  using QelInterface::QelInterface;

  // Belongs to this curve.
  QelForeignCurveData* GetForeignData() const;
};

inline constexpr QelIID IID_QelIForeignCurve = QelIIDFromName(QelIForeignCurve::kName);
