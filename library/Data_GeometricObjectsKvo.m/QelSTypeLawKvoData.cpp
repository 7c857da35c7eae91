/*
 * Exchanges an S-type law: the base's parameters, two values, two orders from 0 to kMaxOrder and
 * the scaling. Orders are read straight into the members, the rest of the law's own data reaches
 * it through Define at the end.
 */
#include "library/LawKvo.m/Laws/QelSTypeLawKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelSTypeLawKvo::Exchange(QelKvoStreamImpl& record) {
  const std::vector<double> params = ExchangeBase(record);
  double values[] = {GetFirstValue(), GetSecondValue()};
  record.Fields(values, 2, "Values");
  for (int* const order : {&_order1, &_order2}) {
    record.Field(*order, "NullDerivatives");
    record.CheckIndex(*order, 0, kMaxOrder, "NullDerivatives");
  }
  ExchangeScaling(record);
  if (!record.IsWriting()) Define(params, values[0], values[1]);
}
