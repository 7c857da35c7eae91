#pragma once

#include <cstddef>
#include <cstdint>
#include <iosfwd>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/framework/QelGeometricType.h"
#include "platform/framework/QelIID.h"
#include "platform/framework/QelLists.h"
#include "platform/framework/QelOrderedMap.h"
#include "platform/framework/QelString.h"

class QelBaseUnknown;
class QelCompareContext;
class QelCompareGeometry;
class QelCrvParam;
class QelCurve;
class QelEdgeCurve;
class QelGeoFactory;
class QelGeoFactoryProtected;
class QelGeometry;
class QelGeoOperator;
class QelIKvoObject;
class QelKvoGraph;
class QelKvoLimOfParm;
class QelKvoOutput;
struct QelKvoPeriodicityInfo;
class QelKvoStream;
class QelKvoStreamKvoImpl;
class QelKvoVersionDefinition;
class QelMacroPoint;
class QelMathStream;
class QelPCurve;
class QelPoint;
class QelPointOnEdgeCurve;
class QelRootContainerKvo;
class QelSoftwareConfiguration;
class QelSurface;
class QelTwxTempoULONGPTR;
class QelTwxTopology;
struct QelGeoClnCheckParameter;

// What _HasBeenDone answers for, and _DefineIsDoing declares to be under way.
enum QelFactoryStatus : int {
  QelFactoryAcceptsC1 = 1  // cubic splines, and knots where second derivatives jump
};

using QelKvoObjectMap =
    QelOrderedMap<QelIKvoObject*, QelIKvoObject*>;               // from objects to those of another factory
using QelKvoContents = QelOrderedMap<unsigned, QelIKvoObject*>;  // by tag

// The services answer neutrally, so they leave their arguments alone.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"

// The library's services for the modeler: inspection, repair, saving and loading. The library starts by
// setting the object that defines them. Before that they answer neutrally, as here.
class QEL_EXPORT QelKvoDebug {
 public:
  static QelKvoDebug* GetKvoImplement() { return _implement; }
  static void SetKvoImplement(QelKvoDebug* implement) { _implement = implement; }
  // The library's object; before the start one whose services all answer neutrally.
  static QelKvoDebug& Services();

  // What services with a result code answer when a piece is missing.
  static constexpr int kFailure = static_cast<int>(QelResultFailure);

  // Whether the container's callback also hears of ordinary objects: that they are made, which it never hears
  // of explicit ones, and that their colour or visibility changes.
  static int EventsOnImplicit;

  virtual ~QelKvoDebug();
  QelKvoDebug(const QelKvoDebug&) = delete;
  QelKvoDebug& operator=(const QelKvoDebug&) = delete;

  // --- Periodicity
  virtual bool _QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                                 QelKvoPeriodicityInfo& info) {
    return false;
  }
  virtual bool _QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info) {
    return false;
  }
  virtual void _QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info) {}
  virtual void _QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                                 const QelKvoPeriodicityInfo& info) {}

  // --- Factories and their containers. Results: 0 or kFailure.
  virtual void _NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory) {}
  virtual QelBaseUnknown* _CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container) {
    return nullptr;
  }
  virtual QelGeoFactory* _QelCreateKvoContainer(int scaleCategory, double unit) { return nullptr; }
  virtual int _QelCloseKvoContainer(QelGeoFactory* factory) { return kFailure; }
  virtual bool _Duplicate(QelGeoFactory* factory, QelGeoFactory*& copy) { return false; }
  virtual QelGeoFactoryProtected* _GetProtectedInterface(QelGeoFactory* factory) { return nullptr; }
  // The same factory, by its container's own interface.
  virtual QelGeoFactory* _IsFactoryPlint(QelGeoFactory* factory) { return nullptr; }
  // What the modeler is doing with the factory. These three answer the former value.
  virtual void* _SetFactoryCurrentOperator(void* currentOperator, QelGeoFactory* factory) { return nullptr; }
  virtual void* _SetFactoryCurrentBnddCellIter(void* iterator, QelGeoFactory* factory) { return nullptr; }
  virtual int _SetFactoryCurrentUpDownCallingMethod(int method, QelGeoFactory* factory) { return -1; }
  virtual unsigned _GetMaxTag(QelGeoFactory* factory) { return 0; }
  virtual unsigned _GetSessionIdNumber(QelGeoFactory* factory) { return 0; }
  virtual int _GetLastStreamVersion(QelGeoFactory* factory) { return 999; }
  virtual void _DefineIsDoing(QelGeoFactory* factory, int status) {}
  virtual bool _HasBeenDone(QelGeoFactory* factory, int status) { return true; }
  virtual void _DetachFactoryFromReplay(QelGeoFactory* factory) {}
  virtual void _DetachFactoryFromChain(QelGeoFactory* factory) {}
  // The build of the library that made the model, or wrote its file. ~0 when nothing tells.
  virtual std::uint32_t _GetKvoBuildVersion(QelGeoFactory* factory) { return 0xFFFFFFFF; }
  // The caller deletes it.
  virtual QelTwxTempoULONGPTR* _CreateTempoULONGPTR(QelGeoFactory* factory) { return nullptr; }
  virtual bool _Is_MixedPolyExactInputs_Allowed(const QelGeoOperator* geoOperator) { return false; }
  virtual bool _CompactSubd(QelGeoFactory* factory) { return false; }

  // --- Saving and loading
  virtual int _Save(QelGeoFactory* factory, const char* path, int flag, int version) { return kFailure; }
  virtual void _Load(const char* path, QelGeoFactory*& factory, unsigned char flag, int* version) {}
  virtual QelGeoFactory* _QelLoadKvoContainer(std::istream& stream, QelKvoVersionDefinition** version) {
    return nullptr;
  }
  virtual QelGeoFactory* _KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                               unsigned char flag) {
    return nullptr;
  }
  virtual int _QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream) { return kFailure; }
  virtual int _QelSaveKvoContainer(QelGeoFactory* factory, std::ostream& stream, int version) {
    return kFailure;
  }
  virtual int _WriteContainer(QelIKvoObject* object, const char* path) { return kFailure; }
  virtual int _WriteContainer(QelGeoFactory* factory, const char* path) { return kFailure; }
  virtual void _StreamObject(QelIKvoObject* object, QelKvoStream& stream) {}
  virtual std::uint64_t _GetCumulatedStreamSize(const QelListPtrQelIKvoObject& objects) { return 0; }
  virtual int _IsIncrementalStreamActivated() { return 0; }
  virtual int _IsIncrementalStreamTraceActivated() { return 0; }
  virtual int _IsIncrementalStreamTest() { return 0; }
  virtual int _GetIncrementalStreamTestMode(unsigned char toggle) { return 0; }
  virtual void _SetIncrementalStreamActivated() {}
  virtual QelGeoFactory* _KvoIncrementalLoadRootContainer(QelKvoStream& stream) { return nullptr; }
  virtual int _KvoIncrementalSaveContainer(QelGeoFactory* factory, QelKvoStream& stream, int version,
                                           unsigned char flag) {
    return kFailure;
  }
  virtual int _CheckIncrementalStream(QelGeoFactory* factory, QelGeoOperator* geoOperator) {
    return kFailure;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, std::size_t size,
                                                       QelKvoStream* stream) {
    return nullptr;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, int streamType,
                                                       unsigned char flag, QelKvoStream* stream) {
    return nullptr;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::size_t size, int streamType, unsigned char flag,
                                                       QelKvoStream* stream) {
    return nullptr;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::string_view path, int streamType,
                                                       unsigned char flag, QelKvoStream* stream) {
    return nullptr;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::istream& input, QelKvoStream* stream) {
    return nullptr;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::ostream& output, std::size_t size,
                                                       unsigned char flag, QelKvoStream* stream) {
    return nullptr;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(const void* block, std::size_t size,
                                                       QelKvoStream* stream) {
    return nullptr;
  }
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelKvoStream* stream) { return nullptr; }

  // --- One object
  virtual QelGeometricType _GetQelGeometricType(const char* name) { return 0; }
  // 0 none, 1 in a context, 2 in a replay, 3 unknown.
  virtual unsigned _GetUsageContext(QelIKvoObject* object) { return 0; }
  // Tells the container's callback, also of ordinary objects.
  virtual void _PutColor(QelIKvoObject* object, unsigned char red, unsigned char green, unsigned char blue) {}
  virtual int _GetColor(QelIKvoObject* object, unsigned char& red, unsigned char& green,
                        unsigned char& blue) {
    return 0;
  }
  virtual void _Show(QelIKvoObject* object) {}
  virtual void _NoShow(QelIKvoObject* object) {}
  virtual int _IsNoShow(QelIKvoObject* object) { return 1; }
  // Makes the chosen objects explicit, and shows them and no others.
  virtual void _SynchroShow(QelGeoFactory* factory, const QelListPtrQelIKvoObject& objects) {}
  virtual bool _GetLockCount(QelIKvoObject* object, int& count) { return false; }
  // No other thread may be evaluating the object.
  virtual bool _DelKnotVectorOptData(QelIKvoObject* object) { return false; }
  virtual void _Dump(const QelIKvoObject* object, QelKvoOutput& output) {}
  virtual void _GetDump(const QelIKvoObject* object, QelUnicodeString& text) {}
  virtual std::uint64_t _GetSize(const QelIKvoObject* object) { return 0; }
  virtual std::uint64_t _GetStaticMemoryBytes(const QelIKvoObject* object) { return 0; }
  virtual std::uint64_t _GetDynamicMemoryBytes(const QelIKvoObject* object) { return 0; }
  virtual bool _QelKvoDebugUI(QelIKvoObject* object) { return false; }
  virtual int _SetWasModified(QelIKvoObject* object) { return kFailure; }
  virtual void _IncDecUseCount(QelIKvoObject* object, int increment, int& count, unsigned char flag,
                               void* extra) {}
  virtual void _SetRemovable(QelIKvoObject* object, unsigned char removable, unsigned char* previous) {}
  virtual void _QelTopRibNupletCell(QelIKvoObject* cell, int add) {}
  // The object's own interface.
  virtual QelIKvoObject* _qeltwxitf(QelIKvoObject* object) { return nullptr; }
  // Whether it is a mesh.
  virtual bool _IsGMPolyObject(QelIKvoObject* object) { return false; }
  virtual void _BuildGraph(QelKvoGraph* graph, QelIKvoObject* object) {}

  // --- Curves, surfaces and points
  // Counted from 1.
  virtual QelPCurve* _GetProtectedPCurve(QelSurface* surface, int index) { return nullptr; }
  virtual int _GetNumberOfProtectedPCurves(QelSurface* surface) { return 0; }
  virtual QelPoint* _GetBestPoint(QelMacroPoint* point) { return nullptr; }
  virtual bool _AddParamToPOEC(QelPointOnEdgeCurve* point, int count, QelCurve** curves,
                               QelCrvParam* params) {
    return false;
  }
  virtual void _GetAllGeometricRep(QelPoint* point, QelListPtrQelPoint& representations) {}
  virtual void _GetAllGeometricRep(QelCurve* curve, QelListPtrQelCurve& representations) {}
  // One line for each pair of p-curves between whose surfaces the sharpness is known.
  virtual void _DumpStaticSharpnessDataGeom(QelGeometry* geometry, const char* prefix, QelKvoOutput& output) {
  }
  // What edge curves know of p-curves that another one contains too.
  virtual void _TransferSharpness(const QelListPtrQelCurve& from, QelEdgeCurve* to) {}
  virtual bool _SimplifyEdgeCurve(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                                  QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                                  QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end) {
    return false;
  }
  // The greatest distance of points with the same relative parameters between the maximum limits, squared;
  // infinite when it can't be measured.
  virtual double _MaxSquareDistanceSurSur(const QelSurface* first, const QelSurface* second) { return 0.0; }
  virtual double _MaxSquareDistanceCrvCrv(const QelCurve* first, const QelCurve* second) { return 0.0; }
  virtual QelCompareGeometry* _CreateCompareGeometry(QelCompareContext* context) { return nullptr; }

  // --- All objects of a factory
  // Whether the objects of two factories have the same tags, classes and dumps. Lists those of the second one
  // that differ, and writes the differences to the standard output.
  virtual bool _CompareFactories(QelGeoFactory* first, QelGeoFactory* second,
                                 QelListPtrQelIKvoObject& differences) {
    return false;
  }
  // Whether all NURBS surfaces, or NURBS p-curves, lie within a thousandth of those with their tags.
  virtual bool _CompareExactAndApproxNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                           QelListPtrQelIKvoObject& differences) {
    return false;
  }
  virtual bool _CompareExactAndApproxPNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                            QelListPtrQelIKvoObject& differences) {
    return false;
  }
  // The objects of a type that the user asked for. Options: 1 only shown ones, 2 only those that no other
  // object uses, 16 without objects of other libraries, 32 only these.
  virtual void _GetFederators(QelGeoFactory* factory, QelListPtrQelIKvoObject& federators, unsigned options,
                              QelGeometricType type) {}
  // Lists the objects made in memory that the references don't need, and those among them that nobody uses.
  virtual bool _GetNewObjectLeaks(QelGeoFactory* factory, const QelListPtrQelIKvoObject& references,
                                  QelListPtrQelIKvoObject& unused, QelListPtrQelIKvoObject& unreached) {
    return false;
  }
  // The same for all that explicit objects don't need.
  virtual bool _GetNotPersistent(QelGeoFactory* factory, QelListPtrQelIKvoObject& unused,
                                 QelListPtrQelIKvoObject& unreached) {
    return false;
  }
  virtual bool _GetUselessComponent(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                    QelListPtrQelIKvoObject& second, unsigned char flag) {
    return false;
  }
  // Removes what no explicit object needs, from all explicit factories of the process. Mode 1: only what was
  // made in memory.
  virtual void _PurgeNonPersistent(unsigned mode) {}
  // Makes explicit what no other object uses, and the rest helpers.
  virtual void _SynchronizeExplicitWithNullUseCount(QelGeoFactory* factory) {}
  // Gives objects of the factory the tags, and the visibility, of objects elsewhere. Others make room.
  virtual void _SynchronizeTags(QelGeoFactory* factory, const QelKvoObjectMap* map) {}
  // A new map, which the caller deletes. The pointer must be null before.
  virtual void _GetContents(QelGeoFactory* factory, QelKvoContents*& contents) {}
  virtual void _GetAllDependancies(const QelListPtrQelIKvoObject& objects, QelListPtrQelIKvoObject& result) {}
  virtual void _GetMaxLimOfParms(const QelListPtrQelIKvoObject& objects, unsigned char onlyFlagged,
                                 std::vector<std::unique_ptr<QelKvoLimOfParm>>& result) {}
  // How many objects there are of each type, the most frequent first.
  virtual void _DumpStatsGeometricTypes(const QelListPtrQelIKvoObject& objects, QelKvoOutput& output) {}

  // --- Checks
  virtual int _CheckCurveActive() { return 0; }
  virtual int _CheckEdgeCurveActive() { return 0; }
  virtual int _CheckPOECActive() { return 0; }
  virtual int _CheckUpwardLinksIsOn() { return 0; }
  // 0 suspends the checks of upward links, 1 goes on with them. Answers the former state.
  virtual int _CheckUpwardLinksTemporaryChange(int state) { return 0; }
  virtual void _UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point,
                                      unsigned char flag) {}
  virtual void _KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter) {}
  virtual void _KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter) {}
  virtual void _KvoCleanerSpecificCheck(QelIKvoObject* object, const char* text) {}

  // --- The same, through the library's object
  static int CheckCurveActive() { return Services()._CheckCurveActive(); }
  static int CheckEdgeCurveActive() { return Services()._CheckEdgeCurveActive(); }
  static int CheckPOECActive() { return Services()._CheckPOECActive(); }
  static int IsIncrementalStreamActivated() { return Services()._IsIncrementalStreamActivated(); }
  static QelGeoFactory* KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                             unsigned char flag) {
    return Services()._KvoLoadRootContainer(stream, version, flag);
  }

 protected:
  QelKvoDebug() = default;

 private:
  static QelKvoDebug* _implement;
};

#pragma GCC diagnostic pop
