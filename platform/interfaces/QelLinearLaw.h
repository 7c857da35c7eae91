#pragma once

#include "platform/interfaces/QelLaw.h"

// F(t) = a * t + b, the straight line through (t1, v1) and (t2, v2).
class QEL_EXPORT QelLinearLaw : public QelInterface<QelLinearLaw, QelLaw> {
 public:
  static constexpr const char* kName = "QelLinearLaw";
  static constexpr QelGeometricType TypeCode = 0x13000002;
  using QelInterface::QelInterface;

  // These are read with the scaling and set without it: to set what was read multiplies the law by its
  // scaling.
  void GetCoefficients(double& a, double& b) const;
  void SetCoefficients(double a, double b);
  // Both without the scaling.
  void GetDefinition(double& t1, double& v1, double& t2, double& v2) const;
  void Set(double t1, double v1, double t2, double v2);
};

inline constexpr QelIID IID_QelLinearLaw = QelIIDFromName(QelLinearLaw::kName);
