/*
 * Exchanges a line as origin, direction, unit and limits, and checks what was read before the
 * limits are cut.
 */
#include "library/CurveKvo.m/Line/QelLineKvo.h"

#include "platform/stream/QelKvoStreamImpl.h"

void QelLineKvo::Exchange(QelKvoStreamImpl& record) {
  record.Field(_origin, "Origin");
  record.Field(_direction, "Direction");
  record.Field(_unit, "Unit");
  record.Field(_start, "Start");
  record.Field(_end, "End");
  if (record.IsWriting()) return;
  // A stored unit of 0 counts as 1.
  if (_unit == 0) _unit = 1;
  if (!(_unit > 0)) RefuseRecord("Unit");
  if (!(_direction.SquareNorm() > 0)) RefuseRecord("Direction");
  if (!IsSoundSpeed(GetSpeed())) RefuseRecord("Unit");
  CutToMaxLimits();
}
