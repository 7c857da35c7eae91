#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"

int QelForeignCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  return _data.Get()._IsStreamable(version, exact);
}

// The data itself is written with the attributes.
void QelForeignCurveKvo::Exchange(QelKvoStreamImpl& record) { _data.Exchange(record); }
