/*
 * Streams the support, then the curve data in the layout that the record's options select.
 */
#include "library/CurveKvo.m/PNurbs/QelPNurbsKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelPNurbsKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  ExchangeNurbs(record,
                record.GetOptions() & QelOptionCompactPNurbs ? RecordForm::Compact : RecordForm::KnotsSecond);
}
