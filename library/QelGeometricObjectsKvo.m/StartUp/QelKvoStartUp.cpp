/*
 * Starts the library on demand and takes its debug services down at exit. QelKvoDebugImpl_INIT
 * enters the classes, the stream binder and the factory creator once per process, then installs a
 * QelKvoDebugImpl and books CleanUp. Two flags part this work: isRegistered stays set, while
 * CleanUp resets isStarted, so that a later call renews only the services.
 */
#include <atomic>
#include <cstdint>
#include <mutex>

#include "library/Data_GeometricObjectsKvo.m/QelGetFunctionXYUnStreamKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelIDweGeomObjKvoItfBldr.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoStreamBinderGeoKvo.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/interfaces/QelGeoFactory.h"

// Tells other libraries that this one is there.
extern "C" QEL_EXPORT const std::int32_t QelKvoLibrary;
// The extern declaration above is needed: a const at namespace scope would otherwise have internal
// linkage and be invisible to other libraries.
const std::int32_t QelKvoLibrary = 1;

namespace {

std::atomic<bool> isStarted{false};

void RegisterLibrary() {
  QelFillDictionary(QelKvoStreamBinderGeoKvo::MetaObject(), QelKvoStreamBinder::MetaObject(),
                    &CreateTIEQelKvoStreamBinderQelKvoStreamBinderGeoKvo);
  QelFillDictionary(QelGeoFactoryKvo::MetaObject(), QelGeoFactory::MetaObject(),
                    &CreateTIEQelGeoFactoryQelGeoFactoryKvo);
  for (const QelKvoListedClass& entry : QelKvoGetClassList())
    QelFillDictionary(*entry.implementation, *entry.itf, entry.tie);
  QelFillDictionary(QelIDweGeomObjKvoItfBldr::ClassId(), QelIIDFromName("QelMetaClass"),
                    QelIDweGeomObjKvoItfBldr::MetaObject());
  QelKvoStreamBinder::Declare(&QelGeometricObjectsKvo_KvoStreamBinderCreator);
  // Functions can be read without any model.
  QelMathFunctionGeneral::RegisterSelector(&QelGetFunctionXYUnStreamKvo);
  QelGeoFactoryProtected::SetCreator(&QelGeoFactoryKvo::CreateItself);
}

void CleanUp() {
  // The exchange lets one run through for each start, so a CleanUp that was booked twice does not
  // delete twice.
  if (!isStarted.exchange(false)) return;
  // Detached before the delete, so that QelKvoDebug is not left with a pointer to a dead object.
  QelKvoDebug::SetKvoImplement(nullptr);
  delete QelKvoDebugImpl::_TheOne;
}

}  // namespace

void QelKvoDebugImpl_INIT() {
  // The acquire pairs with the release store below: a thread that reads true also sees the
  // finished registration and services, and needs no lock.
  if (isStarted.load(std::memory_order_acquire)) return;
  static std::mutex mutex;
  static bool isRegistered = false;
  const std::scoped_lock lock(mutex);
  // Another thread may have finished the start while this one waited for the lock.
  if (isStarted.load(std::memory_order_relaxed)) return;
  if (!isRegistered) RegisterLibrary();
  isRegistered = true;
  // A program can close its last factory after the clean-up at exit. The services are then made once more.
  QelKvoDebug::SetKvoImplement(new QelKvoDebugImpl);
  isStarted.store(true, std::memory_order_release);
  QelPtxMEM_AtExit(&CleanUp);
}
