/*
 * Exchanges a law given by two values; the common part comes first and yields the parameters that
 * Define needs.
 */
#include "library/LawKvo.m/Laws/QelLinearLawKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelLinearLawKvo::Exchange(QelKvoStreamImpl& record) {
  const std::vector<double> params = ExchangeBase(record);
  double values[] = {GetFirstValue(), GetSecondValue()};
  record.Fields(values, 2, "Values");
  ExchangeScaling(record);
  if (!record.IsWriting()) Define(params, values[0], values[1]);
}
