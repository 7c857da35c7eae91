#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"

// The data itself is written with the attributes.
void QelForeignCurveKvo::Exchange(QelKvoStreamImpl& record) { _data.Exchange(record); }
