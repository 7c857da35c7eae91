#include "library/CurveKvo.m/PNurbs/QelPNurbsKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelPNurbsKvo::Exchange(QelKvoStreamImpl& record) {
  constexpr unsigned kIsCompact = 0x4000000;  // option of a stream
  ExchangeSupport(record);
  ExchangeNurbs(record, record.GetOptions() & kIsCompact ? RecordForm::Compact : RecordForm::KnotsSecond);
}
