#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelForeignPCurveData;

// A p-curve whose geometry another software supplies. The data object answers every question about the
// parameter plane; it gives the parameter its meaning.
class QEL_EXPORT QelIForeignPCurve : public QelInterface<QelIForeignPCurve, QelPCurve> {
 public:
  static constexpr const char* kName = "QelIForeignPCurve";
  static constexpr QelGeometricType TypeCode = 0x3760004;
  using QelInterface::QelInterface;

  // Belongs to this curve.
  QelForeignPCurveData* GetForeignData() const;
};

inline constexpr QelIID IID_QelIForeignPCurve = QelIIDFromName(QelIForeignPCurve::kName);
