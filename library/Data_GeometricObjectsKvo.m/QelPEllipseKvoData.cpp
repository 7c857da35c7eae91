#include "library/CurveKvo.m/PConics/QelPEllipseKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelPEllipseKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteSupport(*out);
  WriteCenter(*out, true);
  out->WriteDouble(GetMajorAxis(), "MajorAxis");
  out->WriteDouble(GetMinorAxis(), "MinorAxis");
  out->WriteDouble(GetOffsetAngle(), "OffsetAngle");
  out->WriteDouble(_start, "Start");
  out->WriteDouble(_end, "End");
  out->WriteDouble(GetTurn().GetUnit(), "Unit");
  WriteTurn(*out);
}

void QelPEllipseKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadSupport(links);
  in->SkipRemainingLinkedObjectsToRead();
  Shape shape;
  shape.center = ReadCenter(*in, Surface(), true);
  in->ReadDouble(shape.major, "MajorAxis");
  in->ReadDouble(shape.minor, "MinorAxis");
  in->ReadDouble(shape.offset, "OffsetAngle");
  double start, end, unit;
  in->ReadDouble(start, "Start");
  in->ReadDouble(end, "End");
  in->ReadDouble(unit, "Unit");
  FinishReading(*in, shape, start, end, unit);
}
