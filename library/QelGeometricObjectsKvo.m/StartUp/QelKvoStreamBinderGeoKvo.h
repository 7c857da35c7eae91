#pragma once

#include "platform/stream/QelKvoStreamBinder.h"

// Registers the library's persistent types with the streams: the container and every concrete class. It holds
// nothing; whoever needs one makes it.
class QEL_EXPORT QelKvoStreamBinderGeoKvo final : public QelKvoStreamBinder {
 public:
  static const char* ClassName() { return "QelKvoStreamBinderGeoKvo"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;

  // Works once in a process. A second caller waits until the registry is complete; after a failure the next
  // call tries again.
  void RegisterStreamFunctions() override;
};

// A new binder; null when there is no memory for it.
extern "C" QEL_EXPORT QelBaseUnknown* QelGeometricObjectsKvo_KvoStreamBinderCreator();
// A binder is its own interface: the answer is the given object, with one reference added.
extern "C" QEL_EXPORT QelBaseUnknown* CreateTIEQelKvoStreamBinderQelKvoStreamBinderGeoKvo(
    QelBaseUnknown* binder, QelBaseUnknown*);
