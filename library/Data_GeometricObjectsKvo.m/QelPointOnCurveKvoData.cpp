#include "library/PointKvo.m/Points/QelPointOnCurveKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/stream/QelKvoStream.h"

void QelPointOnCurveKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteSupport(*out);
  out->WriteCrvParam(_place, "U");
}

void QelPointOnCurveKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadSupport<QelCurve>(links, stream);
  in->SkipRemainingLinkedObjectsToRead();
  in->ReadCrvParam(_place, nullptr, "U");
}
