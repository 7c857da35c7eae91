/*
 * Enters the library's persistent types in the stream registry. RegisterStreamFunctions runs
 * RegisterAll, which gives the root container its constructor and stream functions under V2R0, and
 * each listed class its constructor under the version in its entry. The two free functions at the
 * end make a binder and hand out its interface.
 */
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoStreamBinderGeoKvo.h"

#include <new>

#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/stream/QelKvoVersions.h"

namespace {

constexpr int kRootContainerType = 1;

void RegisterAll() {
  QelKvoVersionDefinition::_DoMakeSureInit();
  if (QelKvoVersionDefinition* const version = QelKvoVersionV2R0::GetDefinition()) {
    version->RegisterConstructor(kRootContainerType, &QelRootContainerKvo::CreationKvo);
    version->RegisterUnstreaming(kRootContainerType, &QelRootContainerKvo::UnStreamV2R0);
    version->RegisterStreaming(kRootContainerType, &QelRootContainerKvo::StreamV2R0);
    version->RegisterCorrection(kRootContainerType, &QelRootContainerKvo::ConvertToV2R1);
  }
  // A class with a null version is passed over; the others are still registered.
  for (const QelKvoListedClass& listed : QelKvoGetClassList())
    if (listed.version) listed.version->RegisterConstructor(listed.persistentType, listed.constructor);
}

}  // namespace

const QelMetaClass& QelKvoStreamBinderGeoKvo::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelKvoStreamBinder::MetaObject(),
                                 sizeof(QelKvoStreamBinderGeoKvo), "QelGeometricObjectsKvo");
  return meta;
}

const QelMetaClass& QelKvoStreamBinderGeoKvo::GetMetaObject() const { return MetaObject(); }

void QelKvoStreamBinderGeoKvo::RegisterStreamFunctions() {
  // RegisterAll returns nothing, so the comma supplies the value true. That lets the
  // initialisation of a local static carry the call, with the language's guarantee that it
  // completes once.
  [[maybe_unused]] static const bool isDone = (RegisterAll(), true);  // begins again after a lack of memory
}

QelBaseUnknown* QelGeometricObjectsKvo_KvoStreamBinderCreator() {
  return new (std::nothrow) QelKvoStreamBinderGeoKvo;
}

QelBaseUnknown* CreateTIEQelKvoStreamBinderQelKvoStreamBinderGeoKvo(QelBaseUnknown* binder, QelBaseUnknown*) {
  void* itf = nullptr;
  // The null test comes first because the query is made on the binder itself. For a null binder,
  // itf keeps its initial null, which is the answer if the report returns.
  if (!binder || binder->QueryInterface(IID_QelKvoStreamBinder, &itf) != QelResultDone) QelKvonull();
  return static_cast<QelBaseUnknown*>(itf);
}
