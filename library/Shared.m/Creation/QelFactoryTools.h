#pragma once

#include "platform/objects/QelOngoingWork.h"

class QelGeoFactory;
class QelGeoFactoryProtected;
class QelIKvoObject;
class QelKvoContainer;
class QelKvoObject;
class QelSoftwareConfiguration;

// For classes that make further objects.

// The creating side of a factory, which must be open.
QelGeoFactoryProtected& QelCreatorOf(const QelGeoFactory* factory);

// What an object made in the factory can stand on: the given one when it lives there, else its copy. Null
// when it can't be copied.
QelIKvoObject* QelBringIntoFactory(const QelKvoObject& object, QelGeoFactory* factory,
                                   QelSoftwareConfiguration* configuration);

// Work that makes several objects in a factory, of which none stays unless it's finished.
class QelUnfinishedWork {
 public:
  explicit QelUnfinishedWork(const QelGeoFactory* factory);
  ~QelUnfinishedWork();
  QelUnfinishedWork(const QelUnfinishedWork&) = delete;
  QelUnfinishedWork& operator=(const QelUnfinishedWork&) = delete;
  void Finish() { _container = nullptr; }

 private:
  QelOngoingWork _work;
  QelKvoContainer* _container;
  unsigned _lastTag = 0;
};
