// What a factory knows about itself, and what the modeler is doing with it.
#include <utility>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "platform/framework/QelKvoChecks.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelGeoOperator.h"
#include "platform/objects/QelKvoTopo.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTwxTempoULONGPTR.h"

// A missing extension goes through QelNoObject, whose result is what the caller receives.
QelGeoFactoryProtected* QelKvoDebugImpl::_GetProtectedInterface(QelGeoFactory* factory) {
  if (QelGeoFactoryProtected* const extension = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory))
    return extension;
  return QelNoObject();
}

// The answer is the interface that the implementation itself holds, rather than the pointer passed
// in; it is null when there is no implementation.
QelGeoFactory* QelKvoDebugImpl::_IsFactoryPlint(QelGeoFactory* factory) {
  const QelKvoObject* const container = QelKvoObject::GetImplKvo(factory);
  return container ? static_cast<QelGeoFactory*>(container->GetInterface()) : nullptr;
}

// Tells two missing things apart: 0 when there is no container, 1 when there is a container
// without shared data.
unsigned QelKvoDebugImpl::_GetMaxTag(QelGeoFactory* factory) {
  const QelKvoContainer* const container = QelFindContainer(factory);
  if (!container) return 0;
  const QelRootSharedDataKvo* const data = container->GetSharedData();
  return data ? data->GetLastTag() : 1;
}

unsigned QelKvoDebugImpl::_GetSessionIdNumber(QelGeoFactory* factory) {
  const QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory);
  return data ? data->GetSessionNumber() : 0;
}

std::uint32_t QelKvoDebugImpl::_GetKvoBuildVersion(QelGeoFactory* factory) {
  const QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory);
  if (!data) {
    QelKvonull();
    // Stands for a factory without shared data. Callers have to test for it before comparing
    // builds, since as an unsigned number it is larger than any other.
    return 0xFFFFFFFF;
  }
  // A model made in memory has the build that is running now; otherwise the number kept in its
  // shared data counts.
  return data->IsMadeInMemory() ? QelKvoBreakPoint::CurrentBuild() : data->GetBuildNumber();
}

unsigned QelKvoDebugImpl::_GetUsageContext(QelIKvoObject* object) {
  enum : unsigned { kNone = 0, kInContext = 1, kInReplay = 2, kUnknown = 3 };
  const QelKvoContainer* const container = QelKvoContainer::GetContainer(object, QelKvoOrdinary);
  if (!container) return kUnknown;
  const QelRootSharedDataKvo* const data = container->GetSharedData();
  if (!data) return kNone;
  // The context is asked first and wins: a model that has both a usage context and a replay
  // answers 1, not 2.
  if (data->GetUsageContext() != 0) return kInContext;
  return data->GetReplay() ? kInReplay : kNone;
}

// A null operator is allowed. It leads to a lookup with a null factory, and without shared data
// the answer is false.
bool QelKvoDebugImpl::_Is_MixedPolyExactInputs_Allowed(const QelGeoOperator* geoOperator) {
  const QelRootSharedDataKvo* const data =
      QelRootSharedDataKvo::GetSharedData(geoOperator ? geoOperator->GetFactory() : nullptr);
  return data && data->AreMixedPolyExactInputsAllowed();
}

bool QelKvoDebugImpl::_CompactSubd(QelGeoFactory* factory) {
  QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoOrdinary);
  return container && QelKvoTopo::CompactSubd(container);
}

QelTwxTempoULONGPTR* QelKvoDebugImpl::_CreateTempoULONGPTR(QelGeoFactory* factory) {
  const QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory);
  if (!data) return QelNoObject();
  // Null also comes back when the factory already has a marker for a temporary map, so it doesn't
  // always mean a bad factory. Otherwise the caller gets a new object.
  return data->GetTemporaryMapMarker() ? nullptr : new QelTwxTempoULONGPTR(factory);
}

// --- What the modeler is doing

namespace {

// Answers the former value, and "none" for a factory without a context.
template <class Value>
Value ExchangeInContext(QelGeoFactory* factory, Value QelRootSharedDataKvo::CurrentContext::*member,
                        Value value, Value none) {
  QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory);
  // Reading the old value and writing the new one in a single step lets a caller put the old one
  // back afterwards. The exchange isn't atomic.
  return data ? std::exchange(data->GetCurrentContext()->*member, value) : none;
}

}  // namespace

void* QelKvoDebugImpl::_SetFactoryCurrentOperator(void* currentOperator, QelGeoFactory* factory) {
  // The type is given explicitly because nullptr would otherwise be deduced as another type than
  // void*. A null answer can mean no former operator or no shared data.
  return ExchangeInContext<void*>(factory, &QelRootSharedDataKvo::CurrentContext::currentOperator,
                                  currentOperator, nullptr);
}

void* QelKvoDebugImpl::_SetFactoryCurrentBnddCellIter(void* iterator, QelGeoFactory* factory) {
  return ExchangeInContext<void*>(factory, &QelRootSharedDataKvo::CurrentContext::boundedCellsIterator,
                                  iterator, nullptr);
}

int QelKvoDebugImpl::_SetFactoryCurrentUpDownCallingMethod(int method, QelGeoFactory* factory) {
  // Here -1 marks a factory without shared data; nothing has been stored then.
  return ExchangeInContext(factory, &QelRootSharedDataKvo::CurrentContext::upDownCallingMethod, method, -1);
}

void QelKvoDebugImpl::_DefineIsDoing(QelGeoFactory* factory, int status) {
  if (QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory))
    data->DefineIsDoing(status);
}

bool QelKvoDebugImpl::_HasBeenDone(QelGeoFactory* factory, int status) {
  const QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory);
  // Without shared data the answer is true, so a caller that waits for the status or does the work
  // only when it is missing won't go on with such a factory.
  return !data || data->HasBeenDone(status);
}

void QelKvoDebugImpl::_DetachFactoryFromReplay(QelGeoFactory* factory) {
  // A factory without a container is passed over silently, as there is nothing to detach.
  if (QelKvoContainer* const container = QelFindContainer(factory)) container->SetExtKvoReplay(nullptr);
}

void QelKvoDebugImpl::_DetachFactoryFromChain(QelGeoFactory* factory) {
  if (QelKvoContainer* const container = QelFindContainer(factory)) container->SetQelKvoChain(nullptr);
}
