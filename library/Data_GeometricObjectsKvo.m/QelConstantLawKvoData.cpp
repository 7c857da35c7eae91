/*
 * Exchanges a law with one value, which Define then receives twice, after the scaling is read.
 */
#include "library/LawKvo.m/Laws/QelConstantLawKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelConstantLawKvo::Exchange(QelKvoStreamImpl& record) {
  const std::vector<double> params = ExchangeBase(record);
  double value = GetValue();
  record.Field(value, "Value");
  ExchangeScaling(record);
  if (!record.IsWriting()) Define(params, value, value);
}
