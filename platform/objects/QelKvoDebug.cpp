#include "platform/objects/QelKvoDebug.h"

#include "platform/objects/QelKvoLimOfParm.h"

// Every service answers neutrally here, until the library's own object defines it.

namespace {
constexpr int kFailure = static_cast<int>(0x80004005u);
}

QelKvoDebug* QelKvoDebug::_implement = nullptr;
int QelKvoDebug::EventsOnImplicit = 0;

QelKvoDebug::~QelKvoDebug() = default;

bool QelKvoDebug::_QelKvoPeriodicityManager_GetInfo(const QelSurface*, unsigned char,
                                                    QelKvoPeriodicityInfo&) {
  return false;
}
bool QelKvoDebug::QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                                   QelKvoPeriodicityInfo& info) {
  return _implement ? _implement->_QelKvoPeriodicityManager_GetInfo(surface, direction, info) : false;
}

bool QelKvoDebug::_QelKvoPeriodicityManager_GetInfo(const QelCurve*, QelKvoPeriodicityInfo&) { return false; }
bool QelKvoDebug::QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info) {
  return _implement ? _implement->_QelKvoPeriodicityManager_GetInfo(curve, info) : false;
}

void QelKvoDebug::_QelKvoPeriodicityManager_SetInfo(QelCurve*, const QelKvoPeriodicityInfo&) {}
void QelKvoDebug::QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info) {
  if (_implement) _implement->_QelKvoPeriodicityManager_SetInfo(curve, info);
}

void QelKvoDebug::_QelKvoPeriodicityManager_SetInfo(QelSurface*, unsigned char,
                                                    const QelKvoPeriodicityInfo&) {}
void QelKvoDebug::QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                                   const QelKvoPeriodicityInfo& info) {
  if (_implement) _implement->_QelKvoPeriodicityManager_SetInfo(surface, direction, info);
}

void QelKvoDebug::_NewFactory(QelGeoFactory*&, QelRootContainerKvo*&, int) {}
void QelKvoDebug::NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory) {
  if (_implement) _implement->_NewFactory(factory, container, scaleCategory);
}

QelBaseUnknown* QelKvoDebug::_CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown*) { return nullptr; }
QelBaseUnknown* QelKvoDebug::CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container) {
  return _implement ? _implement->_CreateTIEQelGeoFactoryQelGeoFactoryKvo(container) : nullptr;
}

QelGeoFactory* QelKvoDebug::_QelCreateKvoContainer(int, double) { return nullptr; }
QelGeoFactory* QelKvoDebug::QelCreateKvoContainer(int scaleCategory, double unit) {
  return _implement ? _implement->_QelCreateKvoContainer(scaleCategory, unit) : nullptr;
}

int QelKvoDebug::_QelCloseKvoContainer(QelGeoFactory*) { return kFailure; }
int QelKvoDebug::QelCloseKvoContainer(QelGeoFactory* factory) {
  return _implement ? _implement->_QelCloseKvoContainer(factory) : kFailure;
}

bool QelKvoDebug::_Duplicate(QelGeoFactory*, QelGeoFactory*&) { return false; }
bool QelKvoDebug::Duplicate(QelGeoFactory* factory, QelGeoFactory*& copy) {
  return _implement ? _implement->_Duplicate(factory, copy) : false;
}

QelGeoFactoryProtected* QelKvoDebug::_GetProtectedInterface(QelGeoFactory*) { return nullptr; }
QelGeoFactoryProtected* QelKvoDebug::GetProtectedInterface(QelGeoFactory* factory) {
  return _implement ? _implement->_GetProtectedInterface(factory) : nullptr;
}

QelGeoFactory* QelKvoDebug::_IsFactoryPlint(QelGeoFactory*) { return nullptr; }
QelGeoFactory* QelKvoDebug::IsFactoryPlint(QelGeoFactory* factory) {
  return _implement ? _implement->_IsFactoryPlint(factory) : nullptr;
}

void* QelKvoDebug::_SetFactoryCurrentOperator(void*, QelGeoFactory*) { return nullptr; }
void* QelKvoDebug::SetFactoryCurrentOperator(void* currentOperator, QelGeoFactory* factory) {
  return _implement ? _implement->_SetFactoryCurrentOperator(currentOperator, factory) : nullptr;
}

void* QelKvoDebug::_SetFactoryCurrentBnddCellIter(void*, QelGeoFactory*) { return nullptr; }
void* QelKvoDebug::SetFactoryCurrentBnddCellIter(void* iterator, QelGeoFactory* factory) {
  return _implement ? _implement->_SetFactoryCurrentBnddCellIter(iterator, factory) : nullptr;
}

int QelKvoDebug::_SetFactoryCurrentUpDownCallingMethod(int, QelGeoFactory*) { return -1; }
int QelKvoDebug::SetFactoryCurrentUpDownCallingMethod(int method, QelGeoFactory* factory) {
  return _implement ? _implement->_SetFactoryCurrentUpDownCallingMethod(method, factory) : -1;
}

unsigned QelKvoDebug::_GetMaxTag(QelGeoFactory*) { return 0; }
unsigned QelKvoDebug::GetMaxTag(QelGeoFactory* factory) {
  return _implement ? _implement->_GetMaxTag(factory) : 0;
}

unsigned QelKvoDebug::_GetSessionIdNumber(QelGeoFactory*) { return 0; }
unsigned QelKvoDebug::GetSessionIdNumber(QelGeoFactory* factory) {
  return _implement ? _implement->_GetSessionIdNumber(factory) : 0;
}

int QelKvoDebug::_GetLastStreamVersion(QelGeoFactory*) { return 999; }
int QelKvoDebug::GetLastStreamVersion(QelGeoFactory* factory) {
  return _implement ? _implement->_GetLastStreamVersion(factory) : 999;
}

void QelKvoDebug::_DefineIsDoing(QelGeoFactory*, int) {}
void QelKvoDebug::DefineIsDoing(QelGeoFactory* factory, int status) {
  if (_implement) _implement->_DefineIsDoing(factory, status);
}

bool QelKvoDebug::_HasBeenDone(QelGeoFactory*, int) { return true; }
bool QelKvoDebug::HasBeenDone(QelGeoFactory* factory, int status) {
  return _implement ? _implement->_HasBeenDone(factory, status) : true;
}

void QelKvoDebug::_DetachFactoryFromReplay(QelGeoFactory*) {}
void QelKvoDebug::DetachFactoryFromReplay(QelGeoFactory* factory) {
  if (_implement) _implement->_DetachFactoryFromReplay(factory);
}

void QelKvoDebug::_DetachFactoryFromChain(QelGeoFactory*) {}
void QelKvoDebug::DetachFactoryFromChain(QelGeoFactory* factory) {
  if (_implement) _implement->_DetachFactoryFromChain(factory);
}

std::uint32_t QelKvoDebug::_GetKvoBuildVersion(QelGeoFactory*) { return 0xFFFFFFFF; }
std::uint32_t QelKvoDebug::GetKvoBuildVersion(QelGeoFactory* factory) {
  return _implement ? _implement->_GetKvoBuildVersion(factory) : 0xFFFFFFFF;
}

QelTwxTempoULONGPTR* QelKvoDebug::_CreateTempoULONGPTR(QelGeoFactory*) { return nullptr; }
QelTwxTempoULONGPTR* QelKvoDebug::CreateTempoULONGPTR(QelGeoFactory* factory) {
  return _implement ? _implement->_CreateTempoULONGPTR(factory) : nullptr;
}

bool QelKvoDebug::_Is_MixedPolyExactInputs_Allowed(const QelGeoOperator*) { return false; }
bool QelKvoDebug::Is_MixedPolyExactInputs_Allowed(const QelGeoOperator* geoOperator) {
  return _implement ? _implement->_Is_MixedPolyExactInputs_Allowed(geoOperator) : false;
}

bool QelKvoDebug::_CompactSubd(QelGeoFactory*) { return false; }
bool QelKvoDebug::CompactSubd(QelGeoFactory* factory) {
  return _implement ? _implement->_CompactSubd(factory) : false;
}

int QelKvoDebug::_Save(QelGeoFactory*, const char*, int, int) { return kFailure; }
int QelKvoDebug::Save(QelGeoFactory* factory, const char* path, int flag, int version) {
  return _implement ? _implement->_Save(factory, path, flag, version) : kFailure;
}

void QelKvoDebug::_Load(const char*, QelGeoFactory*&, unsigned char, int*) {}
void QelKvoDebug::Load(const char* path, QelGeoFactory*& factory, unsigned char flag, int* version) {
  if (_implement) _implement->_Load(path, factory, flag, version);
}

QelGeoFactory* QelKvoDebug::_QelLoadKvoContainer(std::istream&, QelKvoVersionDefinition**) { return nullptr; }
QelGeoFactory* QelKvoDebug::QelLoadKvoContainer(std::istream& stream, QelKvoVersionDefinition** version) {
  return _implement ? _implement->_QelLoadKvoContainer(stream, version) : nullptr;
}

QelGeoFactory* QelKvoDebug::_KvoLoadRootContainer(QelKvoStream&, QelKvoVersionDefinition**, unsigned char) {
  return nullptr;
}
QelGeoFactory* QelKvoDebug::KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                                 unsigned char flag) {
  return _implement ? _implement->_KvoLoadRootContainer(stream, version, flag) : nullptr;
}

int QelKvoDebug::_QelSaveKvoContainer(QelGeoFactory*, QelKvoStream&) { return kFailure; }
int QelKvoDebug::QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream) {
  return _implement ? _implement->_QelSaveKvoContainer(factory, stream) : kFailure;
}

int QelKvoDebug::_QelSaveKvoContainer(QelGeoFactory*, std::ostream&, int) { return kFailure; }
int QelKvoDebug::QelSaveKvoContainer(QelGeoFactory* factory, std::ostream& stream, int version) {
  return _implement ? _implement->_QelSaveKvoContainer(factory, stream, version) : kFailure;
}

int QelKvoDebug::_WriteContainer(QelIKvoObject*, const char*) { return kFailure; }
int QelKvoDebug::WriteContainer(QelIKvoObject* object, const char* path) {
  return _implement ? _implement->_WriteContainer(object, path) : kFailure;
}

int QelKvoDebug::_WriteContainer(QelGeoFactory*, const char*) { return kFailure; }
int QelKvoDebug::WriteContainer(QelGeoFactory* factory, const char* path) {
  return _implement ? _implement->_WriteContainer(factory, path) : kFailure;
}

void QelKvoDebug::_StreamObject(QelIKvoObject*, QelKvoStream&) {}
void QelKvoDebug::StreamObject(QelIKvoObject* object, QelKvoStream& stream) {
  if (_implement) _implement->_StreamObject(object, stream);
}

std::uint64_t QelKvoDebug::_GetCumulatedStreamSize(const QelListPtrQelIKvoObject&) { return 0; }
std::uint64_t QelKvoDebug::GetCumulatedStreamSize(const QelListPtrQelIKvoObject& objects) {
  return _implement ? _implement->_GetCumulatedStreamSize(objects) : 0;
}

int QelKvoDebug::_IsIncrementalStreamActivated() { return 0; }
int QelKvoDebug::IsIncrementalStreamActivated() {
  return _implement ? _implement->_IsIncrementalStreamActivated() : 0;
}

int QelKvoDebug::_IsIncrementalStreamTraceActivated() { return 0; }
int QelKvoDebug::IsIncrementalStreamTraceActivated() {
  return _implement ? _implement->_IsIncrementalStreamTraceActivated() : 0;
}

int QelKvoDebug::_IsIncrementalStreamTest() { return 0; }
int QelKvoDebug::IsIncrementalStreamTest() { return _implement ? _implement->_IsIncrementalStreamTest() : 0; }

int QelKvoDebug::_GetIncrementalStreamTestMode(unsigned char) { return 0; }
int QelKvoDebug::GetIncrementalStreamTestMode(unsigned char toggle) {
  return _implement ? _implement->_GetIncrementalStreamTestMode(toggle) : 0;
}

void QelKvoDebug::_SetIncrementalStreamActivated() {}
void QelKvoDebug::SetIncrementalStreamActivated() {
  if (_implement) _implement->_SetIncrementalStreamActivated();
}

QelGeoFactory* QelKvoDebug::_KvoIncrementalLoadRootContainer(QelKvoStream&) { return nullptr; }
QelGeoFactory* QelKvoDebug::KvoIncrementalLoadRootContainer(QelKvoStream& stream) {
  return _implement ? _implement->_KvoIncrementalLoadRootContainer(stream) : nullptr;
}

int QelKvoDebug::_KvoIncrementalSaveContainer(QelGeoFactory*, QelKvoStream&, int, unsigned char) {
  return kFailure;
}
int QelKvoDebug::KvoIncrementalSaveContainer(QelGeoFactory* factory, QelKvoStream& stream, int version,
                                             unsigned char flag) {
  return _implement ? _implement->_KvoIncrementalSaveContainer(factory, stream, version, flag) : kFailure;
}

int QelKvoDebug::_CheckIncrementalStream(QelGeoFactory*, QelGeoOperator*) { return kFailure; }
int QelKvoDebug::CheckIncrementalStream(QelGeoFactory* factory, QelGeoOperator* geoOperator) {
  return _implement ? _implement->_CheckIncrementalStream(factory, geoOperator) : kFailure;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(QelMathStream&, std::size_t, QelKvoStream*) {
  return nullptr;
}
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(QelMathStream& base, std::size_t size,
                                                         QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(base, size, stream) : nullptr;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(QelMathStream&, int, unsigned char, QelKvoStream*) {
  return nullptr;
}
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(QelMathStream& base, int streamType,
                                                         unsigned char flag, QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(base, streamType, flag, stream) : nullptr;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(std::size_t, int, unsigned char, QelKvoStream*) {
  return nullptr;
}
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(std::size_t size, int streamType, unsigned char flag,
                                                         QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(size, streamType, flag, stream) : nullptr;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(std::string_view, int, unsigned char,
                                                          QelKvoStream*) {
  return nullptr;
}
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(std::string_view path, int streamType,
                                                         unsigned char flag, QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(path, streamType, flag, stream) : nullptr;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(std::istream&, QelKvoStream*) { return nullptr; }
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(std::istream& input, QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(input, stream) : nullptr;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(std::ostream&, std::size_t, unsigned char,
                                                          QelKvoStream*) {
  return nullptr;
}
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(std::ostream& output, std::size_t size,
                                                         unsigned char flag, QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(output, size, flag, stream) : nullptr;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(const void*, std::size_t, QelKvoStream*) {
  return nullptr;
}
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(const void* block, std::size_t size,
                                                         QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(block, size, stream) : nullptr;
}

QelKvoStreamKvoImpl* QelKvoDebug::_CreateQelKvoStreamImpl(QelKvoStream*) { return nullptr; }
QelKvoStreamKvoImpl* QelKvoDebug::CreateQelKvoStreamImpl(QelKvoStream* stream) {
  return _implement ? _implement->_CreateQelKvoStreamImpl(stream) : nullptr;
}

QelGeometricType QelKvoDebug::_GetQelGeometricType(const char*) { return 0; }
QelGeometricType QelKvoDebug::GetQelGeometricType(const char* name) {
  return _implement ? _implement->_GetQelGeometricType(name) : 0;
}

unsigned QelKvoDebug::_GetUsageContext(QelIKvoObject*) { return 0; }
unsigned QelKvoDebug::GetUsageContext(QelIKvoObject* object) {
  return _implement ? _implement->_GetUsageContext(object) : 0;
}

void QelKvoDebug::_PutColor(QelIKvoObject*, unsigned char, unsigned char, unsigned char) {}
void QelKvoDebug::PutColor(QelIKvoObject* object, unsigned char red, unsigned char green,
                           unsigned char blue) {
  if (_implement) _implement->_PutColor(object, red, green, blue);
}

int QelKvoDebug::_GetColor(QelIKvoObject*, unsigned char&, unsigned char&, unsigned char&) { return 0; }
int QelKvoDebug::GetColor(QelIKvoObject* object, unsigned char& red, unsigned char& green,
                          unsigned char& blue) {
  return _implement ? _implement->_GetColor(object, red, green, blue) : 0;
}

void QelKvoDebug::_Show(QelIKvoObject*) {}
void QelKvoDebug::Show(QelIKvoObject* object) {
  if (_implement) _implement->_Show(object);
}

void QelKvoDebug::_NoShow(QelIKvoObject*) {}
void QelKvoDebug::NoShow(QelIKvoObject* object) {
  if (_implement) _implement->_NoShow(object);
}

int QelKvoDebug::_IsNoShow(QelIKvoObject*) { return 1; }
int QelKvoDebug::IsNoShow(QelIKvoObject* object) { return _implement ? _implement->_IsNoShow(object) : 1; }

void QelKvoDebug::_SynchroShow(QelGeoFactory*, const QelListPtrQelIKvoObject&) {}
void QelKvoDebug::SynchroShow(QelGeoFactory* factory, const QelListPtrQelIKvoObject& objects) {
  if (_implement) _implement->_SynchroShow(factory, objects);
}

bool QelKvoDebug::_GetLockCount(QelIKvoObject*, int&) { return false; }
bool QelKvoDebug::GetLockCount(QelIKvoObject* object, int& count) {
  return _implement ? _implement->_GetLockCount(object, count) : false;
}

bool QelKvoDebug::_DelKnotVectorOptData(QelIKvoObject*) { return false; }
bool QelKvoDebug::DelKnotVectorOptData(QelIKvoObject* object) {
  return _implement ? _implement->_DelKnotVectorOptData(object) : false;
}

void QelKvoDebug::_Dump(const QelIKvoObject*, QelKvoOutput&) {}
void QelKvoDebug::Dump(const QelIKvoObject* object, QelKvoOutput& output) {
  if (_implement) _implement->_Dump(object, output);
}

void QelKvoDebug::_GetDump(const QelIKvoObject*, QelUnicodeString&) {}
void QelKvoDebug::GetDump(const QelIKvoObject* object, QelUnicodeString& text) {
  if (_implement) _implement->_GetDump(object, text);
}

std::uint64_t QelKvoDebug::_GetSize(const QelIKvoObject*) { return 0; }
std::uint64_t QelKvoDebug::GetSize(const QelIKvoObject* object) {
  return _implement ? _implement->_GetSize(object) : 0;
}

std::uint64_t QelKvoDebug::_GetStaticMemoryBytes(const QelIKvoObject*) { return 0; }
std::uint64_t QelKvoDebug::GetStaticMemoryBytes(const QelIKvoObject* object) {
  return _implement ? _implement->_GetStaticMemoryBytes(object) : 0;
}

std::uint64_t QelKvoDebug::_GetDynamicMemoryBytes(const QelIKvoObject*) { return 0; }
std::uint64_t QelKvoDebug::GetDynamicMemoryBytes(const QelIKvoObject* object) {
  return _implement ? _implement->_GetDynamicMemoryBytes(object) : 0;
}

bool QelKvoDebug::_QelKvoDebugUI(QelIKvoObject*) { return false; }
bool QelKvoDebug::QelKvoDebugUI(QelIKvoObject* object) {
  return _implement ? _implement->_QelKvoDebugUI(object) : false;
}

int QelKvoDebug::_SetWasModified(QelIKvoObject*) { return kFailure; }
int QelKvoDebug::SetWasModified(QelIKvoObject* object) {
  return _implement ? _implement->_SetWasModified(object) : kFailure;
}

void QelKvoDebug::_IncDecUseCount(QelIKvoObject*, int, int&, unsigned char, void*) {}
void QelKvoDebug::IncDecUseCount(QelIKvoObject* object, int increment, int& count, unsigned char flag,
                                 void* extra) {
  if (_implement) _implement->_IncDecUseCount(object, increment, count, flag, extra);
}

void QelKvoDebug::_SetRemovable(QelIKvoObject*, unsigned char, unsigned char*) {}
void QelKvoDebug::SetRemovable(QelIKvoObject* object, unsigned char removable, unsigned char* previous) {
  if (_implement) _implement->_SetRemovable(object, removable, previous);
}

void QelKvoDebug::_QelTopRibNupletCell(QelIKvoObject*, int) {}
void QelKvoDebug::QelTopRibNupletCell(QelIKvoObject* cell, int add) {
  if (_implement) _implement->_QelTopRibNupletCell(cell, add);
}

QelIKvoObject* QelKvoDebug::_qeltwxitf(QelIKvoObject*) { return nullptr; }
QelIKvoObject* QelKvoDebug::qeltwxitf(QelIKvoObject* object) {
  return _implement ? _implement->_qeltwxitf(object) : nullptr;
}

bool QelKvoDebug::_IsGMPolyObject(QelIKvoObject*) { return false; }
bool QelKvoDebug::IsGMPolyObject(QelIKvoObject* object) {
  return _implement ? _implement->_IsGMPolyObject(object) : false;
}

void QelKvoDebug::_BuildGraph(QelKvoGraph*, QelIKvoObject*) {}
void QelKvoDebug::BuildGraph(QelKvoGraph* graph, QelIKvoObject* object) {
  if (_implement) _implement->_BuildGraph(graph, object);
}

QelPCurve* QelKvoDebug::_GetProtectedPCurve(QelSurface*, int) { return nullptr; }
QelPCurve* QelKvoDebug::GetProtectedPCurve(QelSurface* surface, int index) {
  return _implement ? _implement->_GetProtectedPCurve(surface, index) : nullptr;
}

int QelKvoDebug::_GetNumberOfProtectedPCurves(QelSurface*) { return 0; }
int QelKvoDebug::GetNumberOfProtectedPCurves(QelSurface* surface) {
  return _implement ? _implement->_GetNumberOfProtectedPCurves(surface) : 0;
}

QelPoint* QelKvoDebug::_GetBestPoint(QelMacroPoint*) { return nullptr; }
QelPoint* QelKvoDebug::GetBestPoint(QelMacroPoint* point) {
  return _implement ? _implement->_GetBestPoint(point) : nullptr;
}

bool QelKvoDebug::_AddParamToPOEC(QelPointOnEdgeCurve*, int, QelCurve**, QelCrvParam*) { return false; }
bool QelKvoDebug::AddParamToPOEC(QelPointOnEdgeCurve* point, int count, QelCurve** curves,
                                 QelCrvParam* params) {
  return _implement ? _implement->_AddParamToPOEC(point, count, curves, params) : false;
}

void QelKvoDebug::_GetAllGeometricRep(QelPoint*, QelListPtrQelPoint&) {}
void QelKvoDebug::GetAllGeometricRep(QelPoint* point, QelListPtrQelPoint& representations) {
  if (_implement) _implement->_GetAllGeometricRep(point, representations);
}

void QelKvoDebug::_GetAllGeometricRep(QelCurve*, QelListPtrQelCurve&) {}
void QelKvoDebug::GetAllGeometricRep(QelCurve* curve, QelListPtrQelCurve& representations) {
  if (_implement) _implement->_GetAllGeometricRep(curve, representations);
}

void QelKvoDebug::_DumpStaticSharpnessDataGeom(QelGeometry*, const char*, QelKvoOutput&) {}
void QelKvoDebug::DumpStaticSharpnessDataGeom(QelGeometry* geometry, const char* prefix,
                                              QelKvoOutput& output) {
  if (_implement) _implement->_DumpStaticSharpnessDataGeom(geometry, prefix, output);
}

void QelKvoDebug::_TransferSharpness(const QelListPtrQelCurve&, QelEdgeCurve*) {}
void QelKvoDebug::TransferSharpness(const QelListPtrQelCurve& from, QelEdgeCurve* to) {
  if (_implement) _implement->_TransferSharpness(from, to);
}

bool QelKvoDebug::_SimplifyEdgeCurve(QelSoftwareConfiguration*, QelGeometry*, QelEdgeCurve*&, short&,
                                     unsigned char&, QelPointOnEdgeCurve*&, QelPointOnEdgeCurve*&) {
  return false;
}
bool QelKvoDebug::SimplifyEdgeCurve(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                                    QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                                    QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end) {
  return _implement ? _implement->_SimplifyEdgeCurve(configuration, geometry, edgeCurve, orientation, done,
                                                     start, end)
                    : false;
}

double QelKvoDebug::_MaxSquareDistanceSurSur(const QelSurface*, const QelSurface*) { return 0.0; }
double QelKvoDebug::MaxSquareDistanceSurSur(const QelSurface* first, const QelSurface* second) {
  return _implement ? _implement->_MaxSquareDistanceSurSur(first, second) : 0.0;
}

double QelKvoDebug::_MaxSquareDistanceCrvCrv(const QelCurve*, const QelCurve*) { return 0.0; }
double QelKvoDebug::MaxSquareDistanceCrvCrv(const QelCurve* first, const QelCurve* second) {
  return _implement ? _implement->_MaxSquareDistanceCrvCrv(first, second) : 0.0;
}

QelCompareGeometry* QelKvoDebug::_CreateCompareGeometry(QelCompareContext*) { return nullptr; }
QelCompareGeometry* QelKvoDebug::CreateCompareGeometry(QelCompareContext* context) {
  return _implement ? _implement->_CreateCompareGeometry(context) : nullptr;
}

bool QelKvoDebug::_CompareFactories(QelGeoFactory*, QelGeoFactory*, QelListPtrQelIKvoObject&) {
  return false;
}
bool QelKvoDebug::CompareFactories(QelGeoFactory* first, QelGeoFactory* second,
                                   QelListPtrQelIKvoObject& differences) {
  return _implement ? _implement->_CompareFactories(first, second, differences) : false;
}

bool QelKvoDebug::_CompareExactAndApproxNurbs(QelGeoFactory*, QelGeoFactory*, QelListPtrQelIKvoObject&) {
  return false;
}
bool QelKvoDebug::CompareExactAndApproxNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                             QelListPtrQelIKvoObject& differences) {
  return _implement ? _implement->_CompareExactAndApproxNurbs(exact, approximated, differences) : false;
}

bool QelKvoDebug::_CompareExactAndApproxPNurbs(QelGeoFactory*, QelGeoFactory*, QelListPtrQelIKvoObject&) {
  return false;
}
bool QelKvoDebug::CompareExactAndApproxPNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                              QelListPtrQelIKvoObject& differences) {
  return _implement ? _implement->_CompareExactAndApproxPNurbs(exact, approximated, differences) : false;
}

void QelKvoDebug::_GetFederators(QelGeoFactory*, QelListPtrQelIKvoObject&, unsigned, QelGeometricType) {}
void QelKvoDebug::GetFederators(QelGeoFactory* factory, QelListPtrQelIKvoObject& federators, unsigned options,
                                QelGeometricType type) {
  if (_implement) _implement->_GetFederators(factory, federators, options, type);
}

bool QelKvoDebug::_GetNewObjectLeaks(QelGeoFactory*, const QelListPtrQelIKvoObject&, QelListPtrQelIKvoObject&,
                                     QelListPtrQelIKvoObject&) {
  return false;
}
bool QelKvoDebug::GetNewObjectLeaks(QelGeoFactory* factory, const QelListPtrQelIKvoObject& references,
                                    QelListPtrQelIKvoObject& unused, QelListPtrQelIKvoObject& unreached) {
  return _implement ? _implement->_GetNewObjectLeaks(factory, references, unused, unreached) : false;
}

bool QelKvoDebug::_GetNotPersistent(QelGeoFactory*, QelListPtrQelIKvoObject&, QelListPtrQelIKvoObject&) {
  return false;
}
bool QelKvoDebug::GetNotPersistent(QelGeoFactory* factory, QelListPtrQelIKvoObject& unused,
                                   QelListPtrQelIKvoObject& unreached) {
  return _implement ? _implement->_GetNotPersistent(factory, unused, unreached) : false;
}

bool QelKvoDebug::_GetUselessComponent(QelGeoFactory*, QelListPtrQelIKvoObject&, QelListPtrQelIKvoObject&,
                                       unsigned char) {
  return false;
}
bool QelKvoDebug::GetUselessComponent(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                      QelListPtrQelIKvoObject& second, unsigned char flag) {
  return _implement ? _implement->_GetUselessComponent(factory, first, second, flag) : false;
}

void QelKvoDebug::_PurgeNonPersistent(unsigned) {}
void QelKvoDebug::PurgeNonPersistent(unsigned mode) {
  if (_implement) _implement->_PurgeNonPersistent(mode);
}

void QelKvoDebug::_SynchronizeExplicitWithNullUseCount(QelGeoFactory*) {}
void QelKvoDebug::SynchronizeExplicitWithNullUseCount(QelGeoFactory* factory) {
  if (_implement) _implement->_SynchronizeExplicitWithNullUseCount(factory);
}

void QelKvoDebug::_SynchronizeTags(QelGeoFactory*, const QelKvoObjectMap*) {}
void QelKvoDebug::SynchronizeTags(QelGeoFactory* factory, const QelKvoObjectMap* map) {
  if (_implement) _implement->_SynchronizeTags(factory, map);
}

void QelKvoDebug::_GetContents(QelGeoFactory*, QelKvoContents*&) {}
void QelKvoDebug::GetContents(QelGeoFactory* factory, QelKvoContents*& contents) {
  if (_implement) _implement->_GetContents(factory, contents);
}

void QelKvoDebug::_GetAllDependancies(const QelListPtrQelIKvoObject&, QelListPtrQelIKvoObject&) {}
void QelKvoDebug::GetAllDependancies(const QelListPtrQelIKvoObject& objects,
                                     QelListPtrQelIKvoObject& result) {
  if (_implement) _implement->_GetAllDependancies(objects, result);
}

void QelKvoDebug::_GetMaxLimOfParms(const QelListPtrQelIKvoObject&, unsigned char,
                                    std::vector<std::unique_ptr<QelKvoLimOfParm>>&) {}
void QelKvoDebug::GetMaxLimOfParms(const QelListPtrQelIKvoObject& objects, unsigned char onlyFlagged,
                                   std::vector<std::unique_ptr<QelKvoLimOfParm>>& result) {
  if (_implement) _implement->_GetMaxLimOfParms(objects, onlyFlagged, result);
}

void QelKvoDebug::_DumpStatsGeometricTypes(const QelListPtrQelIKvoObject&, QelKvoOutput&) {}
void QelKvoDebug::DumpStatsGeometricTypes(const QelListPtrQelIKvoObject& objects, QelKvoOutput& output) {
  if (_implement) _implement->_DumpStatsGeometricTypes(objects, output);
}

int QelKvoDebug::_CheckCurveActive() { return 0; }
int QelKvoDebug::CheckCurveActive() { return _implement ? _implement->_CheckCurveActive() : 0; }

int QelKvoDebug::_CheckEdgeCurveActive() { return 0; }
int QelKvoDebug::CheckEdgeCurveActive() { return _implement ? _implement->_CheckEdgeCurveActive() : 0; }

int QelKvoDebug::_CheckPOECActive() { return 0; }
int QelKvoDebug::CheckPOECActive() { return _implement ? _implement->_CheckPOECActive() : 0; }

int QelKvoDebug::_CheckUpwardLinksIsOn() { return 0; }
int QelKvoDebug::CheckUpwardLinksIsOn() { return _implement ? _implement->_CheckUpwardLinksIsOn() : 0; }

int QelKvoDebug::_CheckUpwardLinksTemporaryChange(int) { return 0; }
int QelKvoDebug::CheckUpwardLinksTemporaryChange(int state) {
  return _implement ? _implement->_CheckUpwardLinksTemporaryChange(state) : 0;
}

void QelKvoDebug::_UnlinkUselessGeometry(QelTwxTopology*, int, QelPoint*, unsigned char) {}
void QelKvoDebug::UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point,
                                        unsigned char flag) {
  if (_implement) _implement->_UnlinkUselessGeometry(topology, event, point, flag);
}

void QelKvoDebug::_KvoCleanerCheckSelectRuleBegin(int, const QelGeoClnCheckParameter*) {}
void QelKvoDebug::KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter) {
  if (_implement) _implement->_KvoCleanerCheckSelectRuleBegin(rule, parameter);
}

void QelKvoDebug::_KvoCleanerCheckSelectRuleAdd(int, const QelGeoClnCheckParameter*) {}
void QelKvoDebug::KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter) {
  if (_implement) _implement->_KvoCleanerCheckSelectRuleAdd(rule, parameter);
}

void QelKvoDebug::_KvoCleanerSpecificCheck(QelIKvoObject*, const char*) {}
void QelKvoDebug::KvoCleanerSpecificCheck(QelIKvoObject* object, const char* text) {
  if (_implement) _implement->_KvoCleanerSpecificCheck(object, text);
}
