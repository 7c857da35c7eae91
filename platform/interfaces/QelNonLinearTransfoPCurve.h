#pragma once

#include "platform/interfaces/QelPCurve.h"

// The image of another p-curve under a non-linear map of the parameter plane, followed by a shift.
//
// Its parameters are those of the source.
class QEL_EXPORT QelNonLinearTransfoPCurve : public QelInterface<QelNonLinearTransfoPCurve, QelPCurve> {
 public:
  static constexpr const char* kName = "QelNonLinearTransfoPCurve";
  static constexpr QelGeometricType TypeCode = 0x37a0004;
  using QelInterface::QelInterface;

  QelPCurve* GetSourcePCurve() const;
};

inline constexpr QelIID IID_QelNonLinearTransfoPCurve = QelIIDFromName(QelNonLinearTransfoPCurve::kName);
