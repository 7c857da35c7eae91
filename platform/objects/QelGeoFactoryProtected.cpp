#include "platform/objects/QelGeoFactoryProtected.h"

#include <atomic>
#include <new>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelKvoDebug.h"

namespace {
std::atomic<QelGeoFactoryProtected::Creator> creator{nullptr};
}

QelGeoFactoryProtected::QelGeoFactoryProtected(QelKvoMode mode) : _isExplicit(mode == QelKvoExplicit) {}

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
  return _container ? _container->QueryInterface(id, out) : QelResultNoInterface;
}

QelBaseUnknown* QelGeoFactoryProtected::GetImpl(int which) {
  return which == 0 ? static_cast<QelBaseUnknown*>(_container) : this;
}

void QelGeoFactoryProtected::SetImpl(QelBaseUnknown* container) {
  _container = static_cast<QelRootContainerKvo*>(container);
  _isExplicit = _container && _container->IsExplicit();
}

void QelGeoFactoryProtected::OnInterfaceUnused() noexcept {
  if (_container) _container->OnInterfaceUnused();  // it can delete this extension
}

void QelGeoFactoryProtected::InitRootContainer() {
  if (_container) return;
  _own = std::make_unique<QelRootContainerKvo>(nullptr, _isExplicit ? QelKvoExplicit : QelKvoOrdinary, 0);
  _own->SetOwned();
  _container = _own.get();
}

QelRootContainerKvo* QelGeoFactoryProtected::GetRootContainer() {
  InitRootContainer();
  return _container;
}

QelKvoContainer* QelGeoFactoryProtected::GetOpenContainer() {
  QelKvoContainer* const container = GetRootContainer()->GetHandle(QelKvoOrdinary);
  return container->GetSharedData() ? container : nullptr;
}

void QelGeoFactoryProtected::RaiseUnavailableMethod(const char* method) {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, method)
      .Throw("QelGeoFactoryProtected", __LINE__);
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
  if (!container) return nullptr;
  QelKvoObject* const object = like.NewSameType(container);
  if (!object) throw std::bad_alloc();  // a copy must not go on without it
  container->SetContainerImpl(object);
  Guard guard(*container, *object);
  if (!container->Add(object, 1)) return nullptr;
  guard.SetInserted();
  object->SetMode(_isExplicit ? QelKvoExplicit : QelKvoOrdinary);
  guard.Release();
  return object->GetInterface();
}

QelGeoFactoryProtected::Guard::~Guard() {
  if (!_object) return;
  if (_inserted) {
    _container.RemovingObject(_object);
  } else {
    _container.DeleteUnfinished(_object);
  }
}

void QelGeoFactoryProtected::FinishCreation(QelKvoContainer& container, QelKvoObject& object) {
  if (_isExplicit) {
    object.SetMode(QelKvoExplicit);
  } else if (QelKvoDebug::EventsOnImplicit != 0) {
    container.Callback(object.GetInterface(), QelKvoCreated);
  }
  object.RunCleanerRules();
}
