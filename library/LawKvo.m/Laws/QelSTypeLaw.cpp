/*
 * Hands each call on the public S-type law to its QelSTypeLawKvo. Set changes domain and end
 * values and keeps the null derivative orders; SetNullDerivativeOrders does the reverse.
 */
#include "platform/interfaces/QelSTypeLaw.h"

#include "library/LawKvo.m/Laws/QelSTypeLawKvo.h"

void QelSTypeLaw::GetDefinition(double& t1, double& v1, double& t2, double& v2) const {
  Impl<QelSTypeLawKvo>().GetDefinition(t1, v1, t2, v2);
}

void QelSTypeLaw::Set(double t1, double v1, double t2, double v2) {
  Impl<QelSTypeLawKvo>().Set(t1, v1, t2, v2);
}

void QelSTypeLaw::GetNullDerivativeOrders(int& order1, int& order2) const {
  Impl<QelSTypeLawKvo>().GetNullDerivativeOrders(order1, order2);
}

void QelSTypeLaw::SetNullDerivativeOrders(int order1, int order2) {
  Impl<QelSTypeLawKvo>().SetNullDerivativeOrders(order1, order2);
}
