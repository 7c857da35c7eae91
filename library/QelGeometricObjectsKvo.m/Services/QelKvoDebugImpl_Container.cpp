// Making and closing a factory's container.
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/objects/QelHeardObject.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/objects/QelRootSharedDataKvo.h"

namespace {

constexpr char kFile[] = "QelKvoDebugImpl_XXX";

// What keeps a factory from closing; null when nothing does.
const char* FindHold(const QelRootSharedDataKvo& data) {
  // The order decides which reason is told: a factory with both a user interface and a replay
  // names only the user interface.
  if (data.GetNKvoUserInterface()) return "NKvo User Interface";
  if (data.GetReplay()) return "KvoReplay";
  if (data.GetChain()) return "QelKvoChain";
  const auto isOfModel = [&](const QelIKvoObject* object, int) {
    // Objects are matched through their container, so a callback on any object of this model holds
    // the factory, not just one on the factory itself.
    return QelKvoContainer::GetContainer(object, QelKvoOrdinary) == data.GetContainer();
  };
  if (QelHeardObject::Any(isOfModel)) return "its callback";  // in the middle of work on the model
  if (QelHeardObject::MayBeNeeded(*data.GetContainer())) return "another model's callback";
  return nullptr;
}

void Warn(const char* kind, const char* text, const char* detail = "") {
  QelPrintFixedTo(QelKvoOutput::GetErr(), " *** ", kind, "::QelCloseKvoContainer *** ", text, detail, "\n");
}

}  // namespace

// On success both references are set and belong together, the factory being the container's own
// interface. On failure both are null and an error is thrown.
void QelKvoDebugImpl::NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container,
                                 int scaleCategory) {
  factory = nullptr;
  container = new (std::nothrow) QelRootContainerKvo(nullptr, QelKvoExplicit, scaleCategory);
  if (!container) {
    QelGeometricObjectsInternalError(QelErrorBadData)
        .SetParameters(1, QelRootContainerKvo::ClassName())
        .Throw(kFile, __LINE__);
  }
  factory = static_cast<QelGeoFactory*>(container->GetInterface());
  if (!factory) {
    // Freed and cleared before the throw, as the caller gets no pointer through which it could
    // free the container.
    delete container;
    container = nullptr;
    QelGeometricObjectsInternalError(QelErrorNoInterface)
        .SetParameters(2, QelRootContainerKvo::ClassName(), "Native Interface")
        .Throw(kFile, __LINE__);
  }
}

void QelKvoDebugImpl::_NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container,
                                  int scaleCategory) {
  NewFactory(factory, container, scaleCategory);
}

QelBaseUnknown* QelKvoDebugImpl::_CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container) {
  return ::CreateTIEQelGeoFactoryQelGeoFactoryKvo(container, nullptr);
}

QelGeoFactory* QelKvoDebugImpl::_QelCreateKvoContainer(int scaleCategory, double unit) {
  // Checked before anything is made, so a bad unit leaves no container behind.
  QelCheckPositive(unit, "Unit");
  QelGeoFactory* factory = nullptr;
  QelRootContainerKvo* container = nullptr;
  NewFactory(factory, container, scaleCategory);
  QelAssert(QelGeoFactoryProtected::GetFactoryProtectedInterface(factory) != nullptr,
            "pFactoryProtectedItf != NULL");
  factory->SetUnit(unit);
  return factory;
}

// Returns 0 when the factory is closed, also when it already was, and kFailure when it has no
// implementation or interface or something still holds it. The tests come before any change, so a
// factory that is kept stays as it was.
int QelKvoDebugImpl::_QelCloseKvoContainer(QelGeoFactory* factory) {
  QelKvoContainer* const container = QelKvoContainer::GetContainer(factory, QelKvoExplicit);
  if (!container) {
    Warn("BigWarning", "NULL Explicit implementation");
    return kFailure;
  }
  QelIKvoObject* const itf = container->GetInterface();
  if (!itf) {
    Warn("BigWarning", "NULL Explicite Interface");
    return kFailure;
  }
  const QelRootSharedDataKvo* const data = container->GetSharedData();
  // The shared data has to be tested before FindHold, which takes it by reference.
  if (!data || QelHeardObject::Is(itf, QelKvoClosed)) {
    Warn("BigWarning", "Already Closed");
    return 0;
  }
  if (const char* const hold = FindHold(*data)) {
    Warn("WARNING", "Factory Kept due to ", hold);
    return kFailure;
  }
  try {
    // Listeners are told while the contents are still there; the removal comes next, and the
    // interface is released last. A listener that throws can't stop either of these steps.
    container->Callback(itf, QelKvoClosed);
  } catch (...) {
    qelkvoerror();  // the model is closed all the same
  }
  container->RemoveAllContents(1);
  itf->Release();
  return 0;
}
