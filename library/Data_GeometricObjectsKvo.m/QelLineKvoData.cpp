#include "library/CurveKvo.m/Line/QelLineKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelLineKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLinkedObjectsCount(this, 0, 0);
  out->WritePoint(_origin, "Origin");
  out->WriteVector(_direction, "Direction");
  out->WriteDouble(_unit, "Unit");
  out->WriteDouble(_start, "Start");
  out->WriteDouble(_end, "End");
}

void QelLineKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  in->ReadPoint(_origin, "Origin");
  in->ReadVector(_direction, "Direction");
  in->ReadDouble(_unit, "Unit");
  in->ReadDouble(_start, "Start");
  in->ReadDouble(_end, "End");
  if (_unit == 0) _unit = 1;
  if (!(_unit > 0 && _direction.SquareNorm() > 0))
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelLineKvo", __LINE__);
  CutToMaxLimits();
}
