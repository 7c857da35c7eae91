#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

int QelForeignCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  return _data.Get()._IsStreamable(version, exact);
}

// The data itself is written with the attributes.
void QelForeignCurveKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  _data.Get();
  out->WriteLinkedObjectsCount(this, 0, 0);
  _data.Write(*out);
}

void QelForeignCurveKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  _data.Read(*in);
}
