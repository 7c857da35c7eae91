#include "library/CurveKvo.m/PForeign/QelForeignPCurveKvo.h"

// The data itself is written with the attributes.
void QelForeignPCurveKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  _data.Exchange(record);
}
