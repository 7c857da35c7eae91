#include "library/CurveKvo.m/PForeign/QelForeignPCurveKvo.h"

int QelForeignPCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  return _data.Get()._IsStreamable(version, exact);
}

// The data itself is written with the attributes.
void QelForeignPCurveKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  _data.Exchange(record);
}
