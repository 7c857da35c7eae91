#pragma once

class QelIKvoObject;

// What a container's callback is told.
enum QelKvoNotification : int {
  QelKvoCreated = 0,  // while QelKvoDebug::EventsOnImplicit is set; not of explicit objects, nor of copies
  QelKvoRemoved = 1,
  QelKvoClosed = 2,
  QelKvoAppearanceChanged = 3
};
using QelKvoCallback = void (*)(QelIKvoObject* object, int what, void* context);
