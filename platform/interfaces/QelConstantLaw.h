/*
 * Declares the law that has one value for every parameter, with a getter and setter for it.
 * QelCast tells it from other laws by TypeCode.
 */
#pragma once

#include "platform/interfaces/QelLaw.h"

// F(t) = Value.
class QEL_EXPORT QelConstantLaw : public QelInterface<QelConstantLaw, QelLaw> {
 public:
  static constexpr const char* kName = "QelConstantLaw";
  static constexpr QelGeometricType TypeCode = 0x12000002;
  using QelInterface::QelInterface;

  double GetValue() const;
  void SetValue(double value);
};

inline constexpr QelIID IID_QelConstantLaw = QelIIDFromName(QelConstantLaw::kName);
