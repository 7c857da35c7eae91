/*
 * Routes reading and setting of the law's two value pairs and two derivative orders to
 * QelUnavailable, arguments included.
 */
#include "platform/interfaces/QelSTypeLaw.h"

#include "platform/interfaces/QelUnavailable.h"

void QelSTypeLaw::GetDefinition(double& t1, double& v1, double& t2, double& v2) const {
  QelUnavailable("QelSTypeLaw::GetDefinition", t1, v1, t2, v2);
}

// Arguments go pair by pair, t1 with v1 before t2 with v2, as in GetDefinition.
void QelSTypeLaw::Set(double t1, double v1, double t2, double v2) {
  QelUnavailable("QelSTypeLaw::Set", t1, v1, t2, v2);
}

void QelSTypeLaw::GetNullDerivativeOrders(int& order1, int& order2) const {
  QelUnavailable("QelSTypeLaw::GetNullDerivativeOrders", order1, order2);
}

void QelSTypeLaw::SetNullDerivativeOrders(int order1, int order2) {
  QelUnavailable("QelSTypeLaw::SetNullDerivativeOrders", order1, order2);
}
