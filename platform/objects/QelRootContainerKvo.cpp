#include "platform/objects/QelRootContainerKvo.h"

#include <cmath>
#include <map>
#include <mutex>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoStreamAttribute.h"
#include "platform/objects/QelRootSharedDataKvo.h"

namespace {

// The ordinary handles of all open containers, by age.
struct Registry {
  std::mutex mutex;
  std::map<unsigned long long, QelKvoContainer*> containers;
};

Registry& TheRegistry() {
  static Registry& registry = *new Registry;
  return registry;
}

void CheckAbove(double limit, double value, const char* name) {
  if (std::isfinite(value) && value > limit) return;
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(2, name, value)
      .Explain(name, ": ", value, ", must be finite and above ", limit)
      .Throw("QelRootContainerKvo", __LINE__);
}

QelScaleCategory CheckedCategory(int category) {
  if (category < QelScaleNormal || category > QelScaleSmall) {
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Scale Category")
        .SetParameters(3, category, int{QelScaleNormal}, int{QelScaleSmall})
        .Explain("Scale Category: ", category, ", must lie between ", int{QelScaleNormal}, " and ",
                 int{QelScaleSmall})
        .Throw("QelRootContainerKvo", __LINE__);
  }
  return static_cast<QelScaleCategory>(category);
}

}  // namespace

QelKvoContainer* QelKvoContainer::Scan(const QelKvoContainer* previous) {
  Registry& registry = TheRegistry();
  const std::scoped_lock lock(registry.mutex);
  const auto next =
      previous ? registry.containers.upper_bound(previous->GetSerial()) : registry.containers.begin();
  return next == registry.containers.end() ? nullptr : next->second;
}

void QelRootContainerKvo::Releaser::operator()(QelGeoFactoryProtected* extension) const {
  extension->ChangeComponentState(1, 2, nullptr);  // it's going away
  extension->Release();
}

QelRootContainerKvo::QelRootContainerKvo(QelRootContainerKvo* partner, QelKvoMode mode, int scaleCategory)
    : QelKvoContainer(partner ? partner->_sharedData
                              : new QelRootSharedDataKvo(CheckedCategory(scaleCategory))),
      _partner(partner),
      _mode(mode),
      _ownedData(partner ? nullptr : _sharedData) {
  SetFlag(QelKvoFlagExplicit, mode == QelKvoExplicit);
  BindFactory();
  if (partner) return;
  _sharedData->SetExplicitFactory(mode == QelKvoExplicit ? 1 : 0);
  _ownedPartner = std::make_unique<QelRootContainerKvo>(
      this, mode == QelKvoExplicit ? QelKvoOrdinary : QelKvoExplicit, 0);
  _partner = _ownedPartner.get();
  Registry& registry = TheRegistry();
  const std::scoped_lock lock(registry.mutex);
  QelKvoContainer* const ordinary = GetHandle(QelKvoOrdinary);
  _sharedData->_container = ordinary;
  registry.containers.emplace(ordinary->GetSerial(), ordinary);
}

QelRootContainerKvo::~QelRootContainerKvo() {
  if (_ownedData) RemoveAllContents(1);
  SetFlag(QelKvoFlagBeingDestroyed, true);
  DetachInterface();  // before the extension that answers it
}

void QelRootContainerKvo::BindFactory() {
  const QelGeoFactoryProtected::Creator create = QelGeoFactoryProtected::GetCreator();
  _extension.reset(create ? create() : new QelGeoFactoryProtected(_mode));
  if (!_extension) return QelKvonull();
  _extension->SetImpl(this);
  BindInterface(QelGeoFactory::CreateFor(_extension.get()));
}

void QelRootContainerKvo::ForgetSharedData() {
  QelRootContainerKvo* const owner = _ownedData ? this : _partner;
  {
    Registry& registry = TheRegistry();
    const std::scoped_lock lock(registry.mutex);
    registry.containers.erase(GetHandle(QelKvoOrdinary)->GetSerial());
  }
  _sharedData = nullptr;
  if (_partner) _partner->_sharedData = nullptr;
  owner->_ownedData.reset();
}

void QelRootContainerKvo::OnInterfaceUnused() noexcept {
  // Who releases the factory once too often must not lose his model: only closing ends it.
  if (_ownedPartner && !_isOwned && !IsBeingDestroyed() && !GetSharedData()) delete this;
}

const QelMetaClass& QelRootContainerKvo::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelKvoContainer::MetaObject(),
                                 sizeof(QelRootContainerKvo));
  return meta;
}

const QelMetaClass& QelRootContainerKvo::GetMetaObject() const { return MetaObject(); }

QelKvoContainer* QelRootContainerKvo::GetHandle(QelKvoMode mode) const {
  return mode == _mode ? const_cast<QelRootContainerKvo*>(this) : _partner;
}

// --- Attributes

void QelRootContainerKvo::PutAttribute(QelKvoStreamAttribute* attribute) {
  QelRootContainerKvo* const owner = _ownedPartner ? this : _partner;
  owner->_partner->QelKvoContainer::PutAttribute(attribute);
  try {
    owner->QelKvoContainer::PutAttribute(attribute);
  } catch (...) {
    ReleaseAttribute(attribute);
    throw;
  }
}

void QelRootContainerKvo::ReleaseAttribute(QelKvoStreamAttribute* attribute) {
  if (!attribute) return;
  attribute->AddRef();  // for the second one
  QelKvoContainer::ReleaseAttribute(attribute);
  _partner->QelKvoContainer::ReleaseAttribute(attribute);
  attribute->Release();
}

void QelRootContainerKvo::DeleteAllAttribute() {
  QelKvoContainer::DeleteAllAttribute();
  _partner->QelKvoContainer::DeleteAllAttribute();
}

// --- Model values

double QelRootContainerKvo::GetModelSize() const {
  return _sharedData ? _sharedData->GetModelSize() : QelGetDefaultTolerance().GetModelSize();
}

double QelRootContainerKvo::GetInfinite() const {
  return _sharedData ? _sharedData->GetInfinite() : QelGetDefaultTolerance().GetInfinite();
}

double QelRootContainerKvo::GetUnit() const { return _sharedData ? _sharedData->GetUnit() : 1.0; }

double QelRootContainerKvo::GetResolution(QelResolutionType type) const {
  return _sharedData ? _sharedData->GetResolution(type) : QelGetDefaultTolerance().GetLengthResolution();
}

void QelRootContainerKvo::CheckIsEmpty() const {
  if (GetObjectCount() == 0) return;
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(2, "Container Not Empty", GetObjectCount())
      .Explain("The container holds objects, so its scale must stay: ", GetObjectCount())
      .Throw("QelRootContainerKvo", __LINE__);
}

void QelRootContainerKvo::SetUnit(double unit) {
  CheckAbove(0.0, unit, "Unit");
  if (_sharedData) _sharedData->SetUnit(unit);
}

void QelRootContainerKvo::SetModelSize(const double& size) {
  CheckAbove(GetResolution(QelResolutionLength), size, "Model Size");
  CheckIsEmpty();
  if (_sharedData) _sharedData->SetModelSize(size);
}

void QelRootContainerKvo::SetModelSizeAndResolution(double size, unsigned char withResolution,
                                                    double resolution) {
  const double newResolution = withResolution != 0 ? resolution : size * 1e-9;
  CheckAbove(0.0, newResolution, "Resolution");
  CheckAbove(newResolution, size, "Model Size");
  CheckIsEmpty();
  if (!_sharedData) return;
  _sharedData->SetModelSize(size);
  _sharedData->SetResolution(newResolution);
}

void QelRootContainerKvo::SetScaleCategory(int category) {
  const QelScaleCategory checked = CheckedCategory(category);
  CheckIsEmpty();
  if (_sharedData) _sharedData->SetScaleCategory(checked);
}

int QelRootContainerKvo::CompareTolerances(const QelGeoFactory* other, unsigned char) const {
  const QelRootSharedDataKvo* const theirs = QelRootSharedDataKvo::GetSharedData(other);
  if (!_sharedData || !theirs) {
    QelKvonull();
    return 2;
  }
  if (&_sharedData->GetToleranceObject() != &theirs->GetToleranceObject()) return 2;
  const bool isEqual = GetModelSize() == theirs->GetModelSize() &&
                       GetResolution(QelResolutionLength) == theirs->GetResolution(QelResolutionLength);
  return isEqual ? 0 : 1;
}

// --- Class facts

QelKvoObject* QelRootContainerKvo::NewSameType(QelKvoContainer*) const {
  return new QelRootContainerKvo(nullptr, _mode,
                                 _sharedData ? int{_sharedData->GetToleranceObject().GetScaleCategory()} : 0);
}

int QelRootContainerKvo::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}

void QelRootContainerKvo::Stream(QelKvoStream&) const {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, "QelRootContainerKvo::Stream")
      .Throw("QelRootContainerKvo", __LINE__);
}

void QelRootContainerKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, "QelRootContainerKvo::UnStream")
      .Throw("QelRootContainerKvo", __LINE__);
}
