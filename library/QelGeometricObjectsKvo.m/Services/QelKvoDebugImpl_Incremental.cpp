// Incremental saves and their switches.
#include <algorithm>
#include <atomic>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelNewFactoryOwner.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelError.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

namespace {

std::atomic<bool> isActivationAskedFor{false};
std::atomic<int> testMode{1};

}  // namespace

int QelKvoDebugImpl::_IsIncrementalStreamActivated() {
  static const int isActivated = QelGetEnv("ActiveIncrementalStreamKvo")
                                     ? QelGetIntegerEnv("ActiveIncrementalStreamKvo")
                                     : int{isActivationAskedFor};
  return isActivated;
}

void QelKvoDebugImpl::_SetIncrementalStreamActivated() { isActivationAskedFor = true; }

int QelKvoDebugImpl::_IsIncrementalStreamTraceActivated() {
  static const int level = std::max(QelGetIntegerEnv("QelIncrementalStreamTrace"), 0);
  return level;
}

int QelKvoDebugImpl::_IsIncrementalStreamTest() {
  static const int isTest = QelMathDebug::_stringGetEnv("KvoIncrementalStreamTest") ? 1 : 0;
  return isTest;
}

int QelKvoDebugImpl::_GetIncrementalStreamTestMode(unsigned char toggle) {
  if (toggle == 1) testMode = 1 - testMode;
  return testMode;
}

QelGeoFactory* QelKvoDebugImpl::_KvoIncrementalLoadRootContainer(QelKvoStream&) { return nullptr; }

int QelKvoDebugImpl::_KvoIncrementalSaveContainer(QelGeoFactory* factory, QelKvoStream& stream, int version,
                                                  unsigned char flag) {
  QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  QelKvoStreamImpl* const implementation = stream.GetImpl();
  if (!data || !implementation) return kFailure;
  if (!data->GetIncrementalData()) container->StartIncrementalStream();
  QelKvoStreamKvoImpl& out = *implementation->CastToKvoImpl();
  out.SetSaveFlag(flag);
  out.Serialize_Incremental(stream, data, version, !data->GetIncrementalData()->HasBeenSavedIncrementally());
  return 0;
}

int QelKvoDebugImpl::_CheckIncrementalStream(QelGeoFactory* factory, QelGeoOperator*) {
  try {
    QelGeoFactory* copy = nullptr;
    const bool isRead = _Duplicate(factory, copy);
    const QelNewFactoryOwner owner(copy);
    return isRead ? 0 : kFailure;
  } catch (const QelError&) {
    return kFailure;
  }
}
