/*
 * Exchanges a trimmed PCurve: the reference, its support, the greatest range and the range in use.
 * The four parameters go straight into the members and are checked afterwards; the curve
 * subscribes to its reference last.
 */
#include "library/CurveKvo.m/PTrimmed/QelTrimmedPCurveKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

int QelTrimmedPCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  constexpr int kFirstVersion = 1012;
  return exact = version >= kFirstVersion;
}

void QelTrimmedPCurveKvo::Exchange(QelKvoStreamImpl& record) {
  QelPCurve* reference = GetReference();
  record.PlainLink(reference, "Reference");
  // Holds for writing as well.
  if (!reference) RefuseRecord("Reference");
  ExchangeSupport(record);
  record.Field(_maxStart, "MaxStart");
  record.Field(_maxEnd, "MaxEnd");
  record.Field(_start, "Start");
  record.Field(_end, "End");
  if (record.IsWriting()) return;
  // The greatest range must have a length, but the one in use may be a single point: 2 to 2 within
  // 0 to 5 passes.
  if (!(_maxStart < _maxEnd)) RefuseRecord("MaxEnd");
  if (!(_maxStart <= _start && _start <= _end && _end <= _maxEnd)) RefuseRecord("End");
  SubscribeToReference(reference);
}
