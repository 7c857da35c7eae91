/*
 * Saving and loading share one Field call, so their layouts can't drift apart.
 */
#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"
#include "platform/stream/QelKvoStream.h"

void QelKvoPeriodicityInfo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  // Field takes a reference it could also read into, so a const object hands over a copy.
  QelKvoPeriodicityInfo written = *this;
  out->Field(written, "Periodicity");
}

void QelKvoPeriodicityInfo::UnStream(QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->Field(*this, "Periodicity");
}
