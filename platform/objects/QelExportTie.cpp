#include "platform/objects/QelExportTie.h"

#include "platform/framework/QelReport.h"
#include "platform/objects/QelKvoObject.h"

QelBaseUnknown* QelCreateTie(QelBaseUnknown* object, const QelIID& itf) {
  QelBaseUnknown* const implementation = object ? object->GetImpl() : nullptr;
  const QelKvoObject* const kvoObject = implementation ? implementation->CastToKvoObject() : nullptr;
  QelIKvoObject* const own = kvoObject ? kvoObject->GetInterface() : nullptr;
  // Asked of the interface alone: the object would look into the dictionary and come back here.
  void* out = nullptr;
  if (!own || own->QelBaseUnknown::QueryInterface(itf, &out) != QelResultDone) QelKvonull();
  return static_cast<QelBaseUnknown*>(out);
}
