// What the records of parabolas and hyperbolas in the parameter plane have in common.
#include <cmath>

#include "library/CurveKvo.m/PConics/QelPBranchKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

// A null b means that the record has no second length; a is then taken for both. The axis goes
// through local values and is rebuilt once its directions are checked.
void QelPBranchKvo::ExchangeBranch(QelKvoStreamImpl& record, const char* u, const char* v, const char* a,
                                   const char* b) {
  ExchangeSupport(record);
  double x = _shape.axis.GetOrigin().GetX(), y = _shape.axis.GetOrigin().GetY();
  QelMathVector2D first, second;
  _shape.axis.GetDirections(first, second);
  record.Field(x, u);
  record.Field(y, v);
  record.Field(first, "FirstAxis");
  record.Field(second, "SecondAxis");
  record.Field(_shape.a, a);
  if (b) record.Field(_shape.b, b);
  record.Field(_start, "StartParam");
  record.Field(_end, "EndParam");
  if (record.IsWriting()) return;

  if (!b) _shape.b = _shape.a;
  if (!(std::abs(first ^ second) > 0)) RefuseRecord("SecondAxis");
  if (!(_shape.a > 0)) RefuseRecord(a);
  // Can't fail with a null label: b is then equal to a, which was just checked.
  if (!(_shape.b > 0)) RefuseRecord(b);
  _shape.axis = QelMathAxis2D({x, y}, first, second);
  SaveLimitData(record);
}
