#pragma once

#include <source_location>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/objects/QelKvoContainer.h"

// The implementation behind an interface; a missing one is reported.
template <class Impl, class Itf>
Impl* QelFind(const Itf* itf, std::source_location where = std::source_location::current()) {
  QelKvoObject* const object = itf ? itf->GetImplKvo(Itf::TypeCode) : nullptr;
  if (!object) QelKvonull(where);
  return static_cast<Impl*>(object);
}

// The container of a factory; a missing one is reported.
inline QelKvoContainer* QelFindContainer(const QelGeoFactory* factory,
                                         std::source_location where = std::source_location::current()) {
  QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  if (!container) QelKvonull(where);
  return container;
}

// Visits each object that is in the container now. Those that a visit removes are left out.
template <class Visit>
void QelForEachObject(const QelKvoContainer& container, Visit visit) {
  std::vector<QelPtr<QelIKvoObject>> objects;
  objects.reserve(container.GetObjectCount());
  const QelKvoObject* object = container.GetFirstInternal();
  for (unsigned i = 0; i < container.GetObjectCount(); ++i, object = container.GetNextInternal(object))
    objects.emplace_back(object->GetInterface());
  for (const QelPtr<QelIKvoObject>& held : objects)
    if (QelKvoObject* const present = QelKvoObject::GetImplKvo(held.Get())) visit(*present);
}
