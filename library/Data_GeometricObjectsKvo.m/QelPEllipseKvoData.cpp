/*
 * Exchanges an ellipse through local copies, which FinishExchange checks before it stores them;
 * the order of the calls here is the layout of the record.
 */
#include "library/CurveKvo.m/PConics/QelPEllipseKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelPEllipseKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  Shape shape = GetShape();
  double start = _start, end = _end, unit = GetTurn().GetUnit();
  shape.center = ExchangeCenter(record, Surface(), GetCenter(), true);
  record.Field(shape.major, "MajorAxis");
  record.Field(shape.minor, "MinorAxis");
  record.Field(shape.offset, "OffsetAngle");
  record.Field(start, "Start");
  record.Field(end, "End");
  record.Field(unit, "Unit");
  FinishExchange(record, shape, start, end, unit);
}
