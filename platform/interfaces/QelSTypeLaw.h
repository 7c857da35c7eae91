#pragma once

#include "platform/interfaces/QelLaw.h"

// A smooth passage from v1 at t1 to v2 at t2: the polynomial whose first derivatives vanish at both ends, as
// many as the two orders say. Orders 0 and 0 give a straight line, 1 and 1 the cubic S.
class QEL_EXPORT QelSTypeLaw : public QelInterface<QelSTypeLaw, QelLaw> {
 public:
  static constexpr const char* kName = "QelSTypeLaw";
  static constexpr QelGeometricType TypeCode = 0x14000002;
  using QelInterface::QelInterface;

  void GetDefinition(double& t1, double& v1, double& t2, double& v2) const;
  void Set(double t1, double v1, double t2, double v2);
  void GetNullDerivativeOrders(int& order1, int& order2) const;
  void SetNullDerivativeOrders(int order1, int order2);
};

inline constexpr QelIID IID_QelSTypeLaw = QelIIDFromName(QelSTypeLaw::kName);
