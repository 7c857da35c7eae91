#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"
#include "platform/stream/QelKvoStream.h"

void QelKvoPeriodicityInfo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteShort(Kind, "Kind");
  out->WriteShort(Continuity, "Continuity");
}

void QelKvoPeriodicityInfo::UnStream(QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->ReadShort(Kind, "Kind");
  in->ReadShort(Continuity, "Continuity");
}
