/*
 * Gets a factory's creating side, brings objects into its container and undoes work that was
 * broken off. Undoing rests on tags: QelUnfinishedWork notes the container's last tag when it is
 * made, and its destructor removes what is newer, unless Finish has cleared the container pointer.
 */
#include "library/Shared.m/Creation/QelFactoryTools.h"

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelRootSharedDataKvo.h"

QelGeoFactoryProtected& QelCreatorOf(const QelGeoFactory* factory) {
  QelGeoFactoryProtected* const creator = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory);
  QelAssert(creator != nullptr, "pFactoryProtectedItf != NULL");
  return *creator;
}

QelIKvoObject* QelBringIntoFactory(const QelKvoObject& object, QelGeoFactory* factory,
                                   QelSoftwareConfiguration* configuration) {
  QelIKvoObject* const itf = object.GetInterface();
  if (QelKvoContainer::GetContainer(factory, QelKvoOrdinary) == object.GetOwningContainer()) return itf;
  return QelCloneManager(factory, QelDuplicate, configuration).ReadImage(itf);
}

QelUnfinishedWork::QelUnfinishedWork(const QelGeoFactory* factory)
    : _container(QelKvoContainer::GetContainer(factory, QelKvoOrdinary)) {
  const QelRootSharedDataKvo* const data = _container ? _container->GetSharedData() : nullptr;
  if (data) _lastTag = data->GetLastTag();
}

QelUnfinishedWork::~QelUnfinishedWork() {
  // With a last tag of 40, objects tagged 41 and up go when an exception or an early return skips
  // Finish.
  if (_container) _container->RemoveNewer(_lastTag);
}
