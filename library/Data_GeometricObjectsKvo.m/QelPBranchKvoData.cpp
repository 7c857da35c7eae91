#include <cmath>

#include "library/CurveKvo.m/PConics/QelPBranchKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelPBranchKvo::WriteRecord(QelKvoStream& stream, const char* u, const char* v, const char* a,
                                const char* b) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  QelMathVector2D first, second;
  _shape.axis.GetDirections(first, second);
  WriteSupport(*out);
  out->WriteDouble(_shape.axis.GetOrigin().GetX(), u);
  out->WriteDouble(_shape.axis.GetOrigin().GetY(), v);
  out->WriteVector2D(first, "FirstAxis");
  out->WriteVector2D(second, "SecondAxis");
  out->WriteDouble(_shape.a, a);
  if (b) out->WriteDouble(_shape.b, b);
  out->WriteDouble(_start, "StartParam");
  out->WriteDouble(_end, "EndParam");
}

void QelPBranchKvo::ReadRecord(QelListPtrQelIKvoObject& links, QelKvoStream& stream, const char* u,
                               const char* v, const char* a, const char* b) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadSupport(links);
  in->SkipRemainingLinkedObjectsToRead();
  double x, y;
  QelMathVector2D first, second;
  in->ReadDouble(x, u);
  in->ReadDouble(y, v);
  in->ReadVector2D(first, "FirstAxis");
  in->ReadVector2D(second, "SecondAxis");
  if (!(std::abs(first ^ second) > 0)) in->ThrowBadValue("SecondAxis");
  _shape.axis = QelMathAxis2D({x, y}, first, second);
  in->ReadDouble(_shape.a, a);
  if (!(_shape.a > 0)) in->ThrowBadValue(a);
  _shape.b = _shape.a;
  if (b) in->ReadDouble(_shape.b, b);
  if (!(_shape.b > 0)) in->ThrowBadValue(b);
  in->ReadDouble(_start, "StartParam");
  in->ReadDouble(_end, "EndParam");
  SaveLimitData(*in);
}
