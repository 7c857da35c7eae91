// Inspecting and marking single objects.
#include "library/QelGeometricObjectsKvo.m/Comparison/QelGeometricTypeTable.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelKvoDynObject.h"
#include "platform/objects/QelRootSharedDataKvo.h"

QelGeometricType QelKvoDebugImpl::_GetQelGeometricType(const char* name) {
  return QelGeometricTypeOfName(name);
}

QelIKvoObject* QelKvoDebugImpl::_qeltwxitf(QelIKvoObject* object) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation) return object;  // another library's
  QelIKvoObject* const own = implementation->GetInterface();
  return own == object || !implementation->HasFlag(QelKvoFlagInterfaceOutOfLine) ? own : nullptr;
}

bool QelKvoDebugImpl::_IsGMPolyObject(QelIKvoObject* object) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  const int type = implementation ? implementation->GetType() : 0;
  return type == 410 || (type >= 430 && type < 450);
}

// --- Appearance

void QelKvoDebugImpl::_PutColor(QelIKvoObject* object, unsigned char red, unsigned char green,
                                unsigned char blue) {
  if (QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object))
    implementation->PutColor(red, green, blue, 1);
}

int QelKvoDebugImpl::_GetColor(QelIKvoObject* object, unsigned char& red, unsigned char& green,
                               unsigned char& blue) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  const QelKvoDynObject* const dynObject = implementation ? implementation->GetDynObject() : nullptr;
  if (!dynObject || !dynObject->HasFlag(QelKvoDynHasColor)) return 0;
  implementation->GetColor(red, green, blue);
  return 1;
}

void QelKvoDebugImpl::_Show(QelIKvoObject* object) {
  if (QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object)) implementation->Show();
}

void QelKvoDebugImpl::_NoShow(QelIKvoObject* object) {
  if (QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object)) implementation->NoShow();
}

int QelKvoDebugImpl::_IsNoShow(QelIKvoObject* object) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  return implementation && implementation->IsShown() ? 0 : 1;
}

// --- Dumps and sizes

void QelKvoDebugImpl::_Dump(const QelIKvoObject* object, QelKvoOutput& output) {
  if (const auto* const implementation = QelFind<const QelKvoObject>(object)) implementation->Dump(output);
}

void QelKvoDebugImpl::_GetDump(const QelIKvoObject* object, QelUnicodeString& text) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation) return;
  QelKvoOutput output(QelKvoOutput::Memory);
  implementation->DumpElem(output);
  text = output.GetText();
}

std::uint64_t QelKvoDebugImpl::_GetSize(const QelIKvoObject* object) {
  return _GetStaticMemoryBytes(object) + _GetDynamicMemoryBytes(object);
}

std::uint64_t QelKvoDebugImpl::_GetStaticMemoryBytes(const QelIKvoObject* object) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  return implementation ? implementation->GetStaticMemoryBytes() : 0;
}

std::uint64_t QelKvoDebugImpl::_GetDynamicMemoryBytes(const QelIKvoObject* object) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  return implementation ? implementation->GetDynamicMemoryBytes() : 0;
}

bool QelKvoDebugImpl::_QelKvoDebugUI(QelIKvoObject* object) {
  const QelKvoContainer* const container = QelKvoContainer::GetContainer(object, QelKvoOrdinary);
  const QelRootSharedDataKvo* const data = container ? container->GetSharedData() : nullptr;
  return data && data->GetDebugUI() != 0;
}

// --- Uses and marks

void QelKvoDebugImpl::_IncDecUseCount(QelIKvoObject* object, int increment, int& count, unsigned char flag,
                                      void* extra) {
  QelKvoObject* const implementation = QelFind<QelKvoObject>(object);
  if (!implementation) return;
  // The user stays anonymous: a link from the object to itself would not keep it.
  count = static_cast<int>(increment != 0 ? implementation->AddReference()
                                          : implementation->ReleaseReference(nullptr, flag, extra));
}

void QelKvoDebugImpl::_QelTopRibNupletCell(QelIKvoObject* cell, int add) {
  QelKvoObject* const implementation = QelKvoObject::GetImplKvo(cell);
  if (!implementation) return;
  if (add != 0) {
    implementation->AddReference();
  } else {
    implementation->ReleaseReference(nullptr, 1);
  }
}

void QelKvoDebugImpl::_SetRemovable(QelIKvoObject* object, unsigned char removable, unsigned char* previous) {
  QelKvoObject* const implementation = QelFind<QelKvoObject>(object);
  if (!implementation) return;
  if (previous) *previous = implementation->IsRemovable() ? 1 : 0;
  implementation->SetRemovable(removable != 0);
}

int QelKvoDebugImpl::_SetWasModified(QelIKvoObject* object) {
  QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation) return kFailure;
  implementation->SetDiff_Modified(1);
  return 0;
}

// --- Dependences

void QelKvoDebugImpl::_BuildGraph(QelKvoGraph* graph, QelIKvoObject* object) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!graph || !implementation) return;
  if (!implementation->HasFlag(QelKvoFlagInterfaceOutOfLine)) {
    implementation->FillGraphWithDependancies(*graph);
  } else if (const QelKvoContainer* const container = implementation->GetOwningContainer()) {
    container->FillGraphWithAllObjects(*graph);
  }
}

void QelKvoDebugImpl::_GetAllDependancies(const QelListPtrQelIKvoObject& objects,
                                          QelListPtrQelIKvoObject& result) {
  QelKvoContainer::GetAllDependancies(objects, result);
}
