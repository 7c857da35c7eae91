#include "library/PointKvo.m/Points/QelCartesianPointKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelCartesianPointKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLinkedObjectsCount(this, 0, 0);
  out->WritePoint(_location, "Point");
}

void QelCartesianPointKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  in->ReadPoint(_location, "Point");
}
