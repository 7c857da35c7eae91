#include "platform/objects/QelGeoFactoryProtected.h"

#include <atomic>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoDebug.h"

namespace {
std::atomic<QelGeoFactoryProtected::Creator> creator{nullptr};
}

QelGeoFactoryProtected::QelGeoFactoryProtected(QelKvoMode mode) : isExplicit_(mode == QelKvoExplicit) {}

QelGeoFactoryProtected::~QelGeoFactoryProtected() = default;

void QelGeoFactoryProtected::SetCreator(Creator create) { creator = create; }

QelGeoFactoryProtected::Creator QelGeoFactoryProtected::GetCreator() { return creator; }

QelGeoFactoryProtected* QelGeoFactoryProtected::GetFactoryProtectedInterface(const QelGeoFactory* factory) {
  QelBaseUnknown* const extension = factory ? const_cast<QelGeoFactory*>(factory)->GetImpl(1) : nullptr;
  auto* const result = static_cast<QelGeoFactoryProtected*>(extension);
  return result && result->GetOpenContainer() ? result : nullptr;
}

QelResult QelGeoFactoryProtected::QueryInterface(const QelIID& id, void** out) {
  if (!out) return QelResultFailure;
  *out = nullptr;
  return container_ ? container_->QueryInterface(id, out) : QelResultNoInterface;
}

QelBaseUnknown* QelGeoFactoryProtected::GetImpl(int which) {
  return which == 0 ? static_cast<QelBaseUnknown*>(container_) : this;
}

void QelGeoFactoryProtected::SetImpl(QelBaseUnknown* container) {
  container_ = static_cast<QelRootContainerKvo*>(container);
  isExplicit_ = container_ && container_->IsExplicit();
}

void QelGeoFactoryProtected::OnInterfaceUnused() noexcept {
  if (container_) container_->OnInterfaceUnused();  // it can delete this extension
}

void QelGeoFactoryProtected::InitRootContainer() {
  if (container_) return;
  own_ = std::make_unique<QelRootContainerKvo>(nullptr, isExplicit_ ? QelKvoExplicit : QelKvoOrdinary, 0);
  own_->SetOwned();
  container_ = own_.get();
}

QelRootContainerKvo* QelGeoFactoryProtected::GetRootContainer() {
  InitRootContainer();
  return container_;
}

QelKvoContainer* QelGeoFactoryProtected::GetOpenContainer() {
  QelKvoContainer* const container = GetRootContainer()->GetHandle(QelKvoOrdinary);
  return container->GetSharedData() ? container : nullptr;
}

void QelGeoFactoryProtected::RaiseUnavailableMethod(const char* method) {
  QelGeometricObjectsInternalError(0x20008).SetParameters(1, method).Throw("QelGeoFactoryProtected",
                                                                           __LINE__);
}

bool QelGeoFactoryProtected::Compare(const QelMathPoint& first, const QelMathPoint& second) {
  const double resolution = GetIdenticalPointTolerance();
  return first.SquareDistanceTo(second) > resolution * resolution;
}

double QelGeoFactoryProtected::GetIdenticalPointTolerance() {
  return GetRootContainer()->GetResolution(QelResolutionLength);
}

double QelGeoFactoryProtected::GetKvoInternalTol() { return GetIdenticalPointTolerance(); }

QelGeometry* QelGeoFactoryProtected::Clone(const QelGeometry* object) {
  QelCloneManager manager(static_cast<QelGeoFactory*>(GetRootContainer()->GetInterface()), QelDuplicate);
  if (!manager.Add(object, nullptr)) return nullptr;
  manager.Run();
  return static_cast<QelGeometry*>(manager.ReadImage(object));
}

QelIKvoObject* QelGeoFactoryProtected::CreateEmpty(const QelKvoObject& like) {
  QelKvoContainer* const container = GetOpenContainer();
  QelKvoObject* const object = container ? like.NewSameType(container) : nullptr;
  if (!object) return nullptr;
  container->SetContainerImpl(object);
  Guard guard(*container, *object);
  if (!container->Add(object, 1)) return nullptr;
  guard.SetInserted();
  object->SetMode(isExplicit_ ? QelKvoExplicit : QelKvoOrdinary);
  guard.Release();
  return object->GetInterface();
}

QelGeoFactoryProtected::Guard::~Guard() {
  if (!object_) return;
  if (inserted_) {
    container_.RemovingObject(object_);
  } else {
    container_.DeleteUnfinished(object_);
  }
}

void QelGeoFactoryProtected::FinishCreation(QelKvoContainer& container, QelKvoObject& object,
                                            const QelCreation& creation) {
  if (creation.modifiedAfter) object.IsModified();
  if (isExplicit_) {
    object.SetMode(QelKvoExplicit);
  } else if (QelKvoDebug::EventsOnImplicit != 0) {
    container.Callback(object.GetInterface(), QelKvoCreated);
  }
  QelKvoCleanerRun(object.GetInterface(), creation.cleanerRule);
}
