#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"

#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoChecks.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelInterfaceIdentifiers.h"
#include "platform/objects/QelExportTie.h"
#include "platform/objects/QelHeardObject.h"
#include "platform/objects/QelKvoMultiCopyPasteTransaction.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelKvoTopo.h"

QEL_EXPORT_TIE(QelGeoFactory, QelGeoFactoryKvo)

QelGeoFactoryKvo::QelGeoFactoryKvo(QelKvoMode mode) : QelGeoFactoryProtected(mode) {}

QelGeoFactoryKvo::~QelGeoFactoryKvo() { ChangeComponentState(1, 2, nullptr); }

QelGeoFactoryProtected* QelGeoFactoryKvo::CreateItself() { return new QelGeoFactoryKvo; }

QelGeoFactoryKvo& QelGeoFactoryKvo::Of(const QelGeoFactory& factory) {
  QelGeoFactoryProtected* const creator = GetFactoryProtectedInterface(&factory);
  if (!creator)
    QelGeoObInError(0, "GeoObInInvalidPointer")
        .SetParameters(1, factory.IsA())
        .Throw("QelGeoFactory", __LINE__);
  return Of(*creator, "QelGeoFactory::Create");
}

QelGeoFactoryKvo& QelGeoFactoryKvo::Of(QelGeoFactoryProtected& factory, const char* operation) {
  auto* const result = dynamic_cast<QelGeoFactoryKvo*>(&factory);
  if (!result) RaiseUnavailableMethod(operation);
  return *result;
}

const QelMetaClass& QelGeoFactoryKvo::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Extension, &QelBaseUnknown::MetaObject(),
                                 sizeof(QelGeoFactoryKvo), "QelRootContainerKvo");
  return meta;
}

const QelMetaClass& QelGeoFactoryKvo::GetMetaObject() const { return MetaObject(); }

bool QelGeoFactoryKvo::IsExtension() const {
  const QelRootContainerKvo* const container = FindRootContainer();
  return container && container->GetFactoryExtension() == this;
}

std::uint32_t QelGeoFactoryKvo::AddRef() noexcept {
  if (IsExtension()) FindRootContainer()->AddRef();
  return QelBaseUnknown::AddRef();
}

std::uint32_t QelGeoFactoryKvo::Release() noexcept {
  if (GetReferenceCount() <= 1) return QelBaseUnknown::Release();
  QelRootContainerKvo* const container = IsExtension() ? FindRootContainer() : nullptr;
  QelBaseUnknown::Release();
  return container ? container->Release() : 0;  // it can delete this factory
}

QelResult QelGeoFactoryKvo::ChangeComponentState(int from, int to, const void* context) {
  if (to == 2) {
    if (QelBaseUnknown* const meshFactory = std::exchange(_meshFactory, nullptr)) meshFactory->Release();
  }
  return QelBaseUnknown::ChangeComponentState(from, to, context);
}

QelGeoMeshFactory* QelGeoFactoryKvo::GetGeoMeshFactory() {
  void* found = _meshFactory;
  if (!found && QueryInterface(IID_QelGeoMeshFactory, &found) == QelResultDone)
    _meshFactory = static_cast<QelBaseUnknown*>(found);
  return static_cast<QelGeoMeshFactory*>(found);
}

void QelGeoFactoryKvo::CommonRemove(QelIKvoObject* object, int policy, QelKvoJournal* journal,
                                    QelSoftwareConfiguration* configuration) {
  if (!object) return;
  if (QelKvoNameBadAddressY8(object)) return QelKvonull();
  QelKvoObject* const implementation = object->GetImplKvo();
  if (!implementation || implementation->IsBeingDestroyed()) return;
  QelKvoContainer* const container = GetRootContainer()->GetHandle(QelKvoOrdinary);
  if (!container->GetSharedData()) return;
  if (QelKvoMultiCopyPasteTransaction::IsMultiCopyPasteProtected(
          QelKvoTransaction::TrueSearch(QelKvoMultiCopyPaste), object)) {
    return;
  }
  if (implementation->GetOwningContainer() != container)
    return QelMakeReport({QelReportKind::Unexpected, "Remove: the object belongs to another model", object, 0,
                          __FILE__, __LINE__});
  if (implementation->IsRemovalRefused()) return;
  if (implementation->CastToQelTwxTopology()) {
    auto* const factory = static_cast<QelGeoFactory*>(GetRootContainer()->GetContainerInterface());
    return QelKvoTopo::CommonRemove(factory, object, policy, journal, configuration);
  }
  const QelReleaseReferenceScope scope(policy != 0);
  if (container->RemovingObject(implementation) || !QelHeardObject::MustStay(*implementation) ||
      QelHeardObject::Is(object, QelKvoRemoved)) {
    return;
  }
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(2, "Remove", object->GetTag())
      .Explain("Remove: ", QelKvoName(object), ", must not come from the work that the callback interrupts")
      .Throw("QelGeoFactoryKvo", __LINE__);
}
