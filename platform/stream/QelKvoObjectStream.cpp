/*
 * Both directions of a record go through the same ExchangeRecord; each entry leaves through
 * QelKvonull when the stream has no implementation or runs the other way, before the object is
 * touched.
 */
#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/stream/QelKvoStream.h"

void QelKvoObject::WriteExchange(QelKvoStream& stream) const {
  QelKvoStreamImpl* const record = stream.GetImpl();
  if (!record || !record->IsWriting()) return QelKvonull();
  record->ExchangeRecord(const_cast<QelKvoObject&>(*this), stream, nullptr);  // which only reads it
}

void QelKvoObject::ReadExchange(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const record = stream.GetImpl();
  if (!record || record->IsWriting()) return QelKvonull();
  record->ExchangeRecord(*this, stream, &links);
}
