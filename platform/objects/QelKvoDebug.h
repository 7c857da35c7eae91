#pragma once

#include <cstddef>
#include <cstdint>
#include <iosfwd>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/framework/QelGeometricType.h"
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

using QelKvoObjectMap =
    QelOrderedMap<QelIKvoObject*, QelIKvoObject*>;               // from objects to those of another factory
using QelKvoContents = QelOrderedMap<unsigned, QelIKvoObject*>;  // by tag

// The library's services for the modeler: inspection, repair, saving and loading. The library starts by
// setting the object that defines them. Each service _X is reached through the static X with the same
// arguments; before the start, and where nothing is defined, that answers neutrally (0, false, null).
class QEL_EXPORT QelKvoDebug {
 public:
  static QelKvoDebug* GetKvoImplement() { return _implement; }
  static void SetKvoImplement(QelKvoDebug* implement) { _implement = implement; }

  // Whether ordinary objects send their creation and change events too.
  static int EventsOnImplicit;

  virtual ~QelKvoDebug();
  QelKvoDebug(const QelKvoDebug&) = delete;
  QelKvoDebug& operator=(const QelKvoDebug&) = delete;

  // --- Periodicity
  virtual bool _QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                                 QelKvoPeriodicityInfo& info);
  virtual bool _QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info);
  virtual void _QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info);
  virtual void _QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                                 const QelKvoPeriodicityInfo& info);

  // --- Factories and their containers. Results: 0, or 0x80004005 for a failure.
  virtual void _NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory);
  virtual QelBaseUnknown* _CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container);
  virtual QelGeoFactory* _QelCreateKvoContainer(int scaleCategory, double unit);
  virtual int _QelCloseKvoContainer(QelGeoFactory* factory);
  virtual bool _Duplicate(QelGeoFactory* factory, QelGeoFactory*& copy);
  virtual QelGeoFactoryProtected* _GetProtectedInterface(QelGeoFactory* factory);
  virtual QelGeoFactory* _IsFactoryPlint(QelGeoFactory* factory);
  virtual void* _SetFactoryCurrentOperator(void* currentOperator, QelGeoFactory* factory);
  virtual void* _SetFactoryCurrentBnddCellIter(void* iterator, QelGeoFactory* factory);
  virtual int _SetFactoryCurrentUpDownCallingMethod(int method, QelGeoFactory* factory);
  virtual unsigned _GetMaxTag(QelGeoFactory* factory);
  virtual unsigned _GetSessionIdNumber(QelGeoFactory* factory);
  virtual int _GetLastStreamVersion(QelGeoFactory* factory);
  virtual void _DefineIsDoing(QelGeoFactory* factory, int status);
  virtual bool _HasBeenDone(QelGeoFactory* factory, int status);
  virtual void _DetachFactoryFromReplay(QelGeoFactory* factory);
  virtual void _DetachFactoryFromChain(QelGeoFactory* factory);
  virtual std::uint32_t _GetKvoBuildVersion(QelGeoFactory* factory);
  virtual QelTwxTempoULONGPTR* _CreateTempoULONGPTR(QelGeoFactory* factory);
  virtual bool _Is_MixedPolyExactInputs_Allowed(const QelGeoOperator* geoOperator);
  virtual bool _CompactSubd(QelGeoFactory* factory);

  // --- Saving and loading
  virtual int _Save(QelGeoFactory* factory, const char* path, int flag, int version);
  virtual void _Load(const char* path, QelGeoFactory*& factory, unsigned char flag, int* version);
  virtual QelGeoFactory* _QelLoadKvoContainer(std::istream& stream, QelKvoVersionDefinition** version);
  virtual QelGeoFactory* _KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                               unsigned char flag);
  virtual int _QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream);
  virtual int _QelSaveKvoContainer(QelGeoFactory* factory, std::ostream& stream, int version);
  virtual int _WriteContainer(QelIKvoObject* object, const char* path);
  virtual int _WriteContainer(QelGeoFactory* factory, const char* path);
  virtual void _StreamObject(QelIKvoObject* object, QelKvoStream& stream);
  virtual std::uint64_t _GetCumulatedStreamSize(const QelListPtrQelIKvoObject& objects);
  virtual int _IsIncrementalStreamActivated();
  virtual int _IsIncrementalStreamTraceActivated();
  virtual int _IsIncrementalStreamTest();
  virtual int _GetIncrementalStreamTestMode(unsigned char toggle);
  virtual void _SetIncrementalStreamActivated();
  virtual QelGeoFactory* _KvoIncrementalLoadRootContainer(QelKvoStream& stream);
  virtual int _KvoIncrementalSaveContainer(QelGeoFactory* factory, QelKvoStream& stream, int version,
                                           unsigned char flag);
  virtual int _CheckIncrementalStream(QelGeoFactory* factory, QelGeoOperator* geoOperator);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, std::size_t size,
                                                       QelKvoStream* stream);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, int streamType,
                                                       unsigned char flag, QelKvoStream* stream);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::size_t size, int streamType, unsigned char flag,
                                                       QelKvoStream* stream);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::string_view path, int streamType,
                                                       unsigned char flag, QelKvoStream* stream);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::istream& input, QelKvoStream* stream);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::ostream& output, std::size_t size,
                                                       unsigned char flag, QelKvoStream* stream);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(const void* block, std::size_t size,
                                                       QelKvoStream* stream);
  virtual QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelKvoStream* stream);

  // --- One object
  virtual QelGeometricType _GetQelGeometricType(const char* name);
  virtual unsigned _GetUsageContext(QelIKvoObject* object);
  virtual void _PutColor(QelIKvoObject* object, unsigned char red, unsigned char green, unsigned char blue);
  virtual int _GetColor(QelIKvoObject* object, unsigned char& red, unsigned char& green, unsigned char& blue);
  virtual void _Show(QelIKvoObject* object);
  virtual void _NoShow(QelIKvoObject* object);
  virtual int _IsNoShow(QelIKvoObject* object);
  virtual void _SynchroShow(QelGeoFactory* factory, const QelListPtrQelIKvoObject& objects);
  virtual bool _GetLockCount(QelIKvoObject* object, int& count);
  virtual bool _DelKnotVectorOptData(QelIKvoObject* object);
  virtual void _Dump(const QelIKvoObject* object, QelKvoOutput& output);
  virtual void _GetDump(const QelIKvoObject* object, QelUnicodeString& text);
  virtual std::uint64_t _GetSize(const QelIKvoObject* object);
  virtual std::uint64_t _GetStaticMemoryBytes(const QelIKvoObject* object);
  virtual std::uint64_t _GetDynamicMemoryBytes(const QelIKvoObject* object);
  virtual bool _QelKvoDebugUI(QelIKvoObject* object);
  virtual int _SetWasModified(QelIKvoObject* object);
  virtual void _IncDecUseCount(QelIKvoObject* object, int increment, int& count, unsigned char flag,
                               void* extra);
  virtual void _SetRemovable(QelIKvoObject* object, unsigned char removable, unsigned char* previous);
  virtual void _QelTopRibNupletCell(QelIKvoObject* cell, int add);
  virtual QelIKvoObject* _qeltwxitf(QelIKvoObject* object);
  virtual bool _IsGMPolyObject(QelIKvoObject* object);
  virtual void _BuildGraph(QelKvoGraph* graph, QelIKvoObject* object);

  // --- Curves, surfaces and points
  virtual QelPCurve* _GetProtectedPCurve(QelSurface* surface, int index);
  virtual int _GetNumberOfProtectedPCurves(QelSurface* surface);
  virtual QelPoint* _GetBestPoint(QelMacroPoint* point);
  virtual bool _AddParamToPOEC(QelPointOnEdgeCurve* point, int count, QelCurve** curves, QelCrvParam* params);
  virtual void _GetAllGeometricRep(QelPoint* point, QelListPtrQelPoint& representations);
  virtual void _GetAllGeometricRep(QelCurve* curve, QelListPtrQelCurve& representations);
  virtual void _DumpStaticSharpnessDataGeom(QelGeometry* geometry, const char* prefix, QelKvoOutput& output);
  virtual void _TransferSharpness(const QelListPtrQelCurve& from, QelEdgeCurve* to);
  virtual bool _SimplifyEdgeCurve(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                                  QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                                  QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end);
  virtual double _MaxSquareDistanceSurSur(const QelSurface* first, const QelSurface* second);
  virtual double _MaxSquareDistanceCrvCrv(const QelCurve* first, const QelCurve* second);
  virtual QelCompareGeometry* _CreateCompareGeometry(QelCompareContext* context);

  // --- All objects of a factory
  virtual bool _CompareFactories(QelGeoFactory* first, QelGeoFactory* second,
                                 QelListPtrQelIKvoObject& differences);
  virtual bool _CompareExactAndApproxNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                           QelListPtrQelIKvoObject& differences);
  virtual bool _CompareExactAndApproxPNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                            QelListPtrQelIKvoObject& differences);
  virtual void _GetFederators(QelGeoFactory* factory, QelListPtrQelIKvoObject& federators, unsigned options,
                              QelGeometricType type);
  virtual bool _GetNewObjectLeaks(QelGeoFactory* factory, const QelListPtrQelIKvoObject& references,
                                  QelListPtrQelIKvoObject& unused, QelListPtrQelIKvoObject& unreached);
  virtual bool _GetNotPersistent(QelGeoFactory* factory, QelListPtrQelIKvoObject& unused,
                                 QelListPtrQelIKvoObject& unreached);
  virtual bool _GetUselessComponent(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                    QelListPtrQelIKvoObject& second, unsigned char flag);
  virtual void _PurgeNonPersistent(unsigned mode);
  virtual void _SynchronizeExplicitWithNullUseCount(QelGeoFactory* factory);
  virtual void _SynchronizeTags(QelGeoFactory* factory, const QelKvoObjectMap* map);
  virtual void _GetContents(QelGeoFactory* factory, QelKvoContents*& contents);
  virtual void _GetAllDependancies(const QelListPtrQelIKvoObject& objects, QelListPtrQelIKvoObject& result);
  virtual void _GetMaxLimOfParms(const QelListPtrQelIKvoObject& objects, unsigned char onlyFlagged,
                                 std::vector<std::unique_ptr<QelKvoLimOfParm>>& result);
  virtual void _DumpStatsGeometricTypes(const QelListPtrQelIKvoObject& objects, QelKvoOutput& output);

  // --- Checks
  virtual int _CheckCurveActive();
  virtual int _CheckEdgeCurveActive();
  virtual int _CheckPOECActive();
  virtual int _CheckUpwardLinksIsOn();
  virtual int _CheckUpwardLinksTemporaryChange(int state);
  virtual void _UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point,
                                      unsigned char flag);
  virtual void _KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter);
  virtual void _KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter);
  virtual void _KvoCleanerSpecificCheck(QelIKvoObject* object, const char* text);

  // --- The same, through the library's object
  static bool QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                               QelKvoPeriodicityInfo& info);
  static bool QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info);
  static void QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info);
  static void QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                               const QelKvoPeriodicityInfo& info);
  static void NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory);
  static QelBaseUnknown* CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container);
  static QelGeoFactory* QelCreateKvoContainer(int scaleCategory, double unit);
  static int QelCloseKvoContainer(QelGeoFactory* factory);
  static bool Duplicate(QelGeoFactory* factory, QelGeoFactory*& copy);
  static QelGeoFactoryProtected* GetProtectedInterface(QelGeoFactory* factory);
  static QelGeoFactory* IsFactoryPlint(QelGeoFactory* factory);
  static void* SetFactoryCurrentOperator(void* currentOperator, QelGeoFactory* factory);
  static void* SetFactoryCurrentBnddCellIter(void* iterator, QelGeoFactory* factory);
  static int SetFactoryCurrentUpDownCallingMethod(int method, QelGeoFactory* factory);
  static unsigned GetMaxTag(QelGeoFactory* factory);
  static unsigned GetSessionIdNumber(QelGeoFactory* factory);
  static int GetLastStreamVersion(QelGeoFactory* factory);
  static void DefineIsDoing(QelGeoFactory* factory, int status);
  static bool HasBeenDone(QelGeoFactory* factory, int status);
  static void DetachFactoryFromReplay(QelGeoFactory* factory);
  static void DetachFactoryFromChain(QelGeoFactory* factory);
  static std::uint32_t GetKvoBuildVersion(QelGeoFactory* factory);
  static QelTwxTempoULONGPTR* CreateTempoULONGPTR(QelGeoFactory* factory);
  static bool Is_MixedPolyExactInputs_Allowed(const QelGeoOperator* geoOperator);
  static bool CompactSubd(QelGeoFactory* factory);
  static int Save(QelGeoFactory* factory, const char* path, int flag, int version);
  static void Load(const char* path, QelGeoFactory*& factory, unsigned char flag, int* version);
  static QelGeoFactory* QelLoadKvoContainer(std::istream& stream, QelKvoVersionDefinition** version);
  static QelGeoFactory* KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                             unsigned char flag);
  static int QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream);
  static int QelSaveKvoContainer(QelGeoFactory* factory, std::ostream& stream, int version);
  static int WriteContainer(QelIKvoObject* object, const char* path);
  static int WriteContainer(QelGeoFactory* factory, const char* path);
  static void StreamObject(QelIKvoObject* object, QelKvoStream& stream);
  static std::uint64_t GetCumulatedStreamSize(const QelListPtrQelIKvoObject& objects);
  static int IsIncrementalStreamActivated();
  static int IsIncrementalStreamTraceActivated();
  static int IsIncrementalStreamTest();
  static int GetIncrementalStreamTestMode(unsigned char toggle);
  static void SetIncrementalStreamActivated();
  static QelGeoFactory* KvoIncrementalLoadRootContainer(QelKvoStream& stream);
  static int KvoIncrementalSaveContainer(QelGeoFactory* factory, QelKvoStream& stream, int version,
                                         unsigned char flag);
  static int CheckIncrementalStream(QelGeoFactory* factory, QelGeoOperator* geoOperator);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(QelMathStream& base, std::size_t size,
                                                     QelKvoStream* stream);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(QelMathStream& base, int streamType, unsigned char flag,
                                                     QelKvoStream* stream);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(std::size_t size, int streamType, unsigned char flag,
                                                     QelKvoStream* stream);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(std::string_view path, int streamType,
                                                     unsigned char flag, QelKvoStream* stream);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(std::istream& input, QelKvoStream* stream);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(std::ostream& output, std::size_t size,
                                                     unsigned char flag, QelKvoStream* stream);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(const void* block, std::size_t size,
                                                     QelKvoStream* stream);
  static QelKvoStreamKvoImpl* CreateQelKvoStreamImpl(QelKvoStream* stream);
  static QelGeometricType GetQelGeometricType(const char* name);
  static unsigned GetUsageContext(QelIKvoObject* object);
  static void PutColor(QelIKvoObject* object, unsigned char red, unsigned char green, unsigned char blue);
  static int GetColor(QelIKvoObject* object, unsigned char& red, unsigned char& green, unsigned char& blue);
  static void Show(QelIKvoObject* object);
  static void NoShow(QelIKvoObject* object);
  static int IsNoShow(QelIKvoObject* object);
  static void SynchroShow(QelGeoFactory* factory, const QelListPtrQelIKvoObject& objects);
  static bool GetLockCount(QelIKvoObject* object, int& count);
  static bool DelKnotVectorOptData(QelIKvoObject* object);
  static void Dump(const QelIKvoObject* object, QelKvoOutput& output);
  static void GetDump(const QelIKvoObject* object, QelUnicodeString& text);
  static std::uint64_t GetSize(const QelIKvoObject* object);
  static std::uint64_t GetStaticMemoryBytes(const QelIKvoObject* object);
  static std::uint64_t GetDynamicMemoryBytes(const QelIKvoObject* object);
  static bool QelKvoDebugUI(QelIKvoObject* object);
  static int SetWasModified(QelIKvoObject* object);
  static void IncDecUseCount(QelIKvoObject* object, int increment, int& count, unsigned char flag,
                             void* extra);
  static void SetRemovable(QelIKvoObject* object, unsigned char removable, unsigned char* previous);
  static void QelTopRibNupletCell(QelIKvoObject* cell, int add);
  static QelIKvoObject* qeltwxitf(QelIKvoObject* object);
  static bool IsGMPolyObject(QelIKvoObject* object);
  static void BuildGraph(QelKvoGraph* graph, QelIKvoObject* object);
  static QelPCurve* GetProtectedPCurve(QelSurface* surface, int index);
  static int GetNumberOfProtectedPCurves(QelSurface* surface);
  static QelPoint* GetBestPoint(QelMacroPoint* point);
  static bool AddParamToPOEC(QelPointOnEdgeCurve* point, int count, QelCurve** curves, QelCrvParam* params);
  static void GetAllGeometricRep(QelPoint* point, QelListPtrQelPoint& representations);
  static void GetAllGeometricRep(QelCurve* curve, QelListPtrQelCurve& representations);
  static void DumpStaticSharpnessDataGeom(QelGeometry* geometry, const char* prefix, QelKvoOutput& output);
  static void TransferSharpness(const QelListPtrQelCurve& from, QelEdgeCurve* to);
  static bool SimplifyEdgeCurve(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                                QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                                QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end);
  static double MaxSquareDistanceSurSur(const QelSurface* first, const QelSurface* second);
  static double MaxSquareDistanceCrvCrv(const QelCurve* first, const QelCurve* second);
  static QelCompareGeometry* CreateCompareGeometry(QelCompareContext* context);
  static bool CompareFactories(QelGeoFactory* first, QelGeoFactory* second,
                               QelListPtrQelIKvoObject& differences);
  static bool CompareExactAndApproxNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                         QelListPtrQelIKvoObject& differences);
  static bool CompareExactAndApproxPNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                          QelListPtrQelIKvoObject& differences);
  static void GetFederators(QelGeoFactory* factory, QelListPtrQelIKvoObject& federators, unsigned options,
                            QelGeometricType type);
  static bool GetNewObjectLeaks(QelGeoFactory* factory, const QelListPtrQelIKvoObject& references,
                                QelListPtrQelIKvoObject& unused, QelListPtrQelIKvoObject& unreached);
  static bool GetNotPersistent(QelGeoFactory* factory, QelListPtrQelIKvoObject& unused,
                               QelListPtrQelIKvoObject& unreached);
  static bool GetUselessComponent(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                                  QelListPtrQelIKvoObject& second, unsigned char flag);
  static void PurgeNonPersistent(unsigned mode);
  static void SynchronizeExplicitWithNullUseCount(QelGeoFactory* factory);
  static void SynchronizeTags(QelGeoFactory* factory, const QelKvoObjectMap* map);
  static void GetContents(QelGeoFactory* factory, QelKvoContents*& contents);
  static void GetAllDependancies(const QelListPtrQelIKvoObject& objects, QelListPtrQelIKvoObject& result);
  static void GetMaxLimOfParms(const QelListPtrQelIKvoObject& objects, unsigned char onlyFlagged,
                               std::vector<std::unique_ptr<QelKvoLimOfParm>>& result);
  static void DumpStatsGeometricTypes(const QelListPtrQelIKvoObject& objects, QelKvoOutput& output);
  static int CheckCurveActive();
  static int CheckEdgeCurveActive();
  static int CheckPOECActive();
  static int CheckUpwardLinksIsOn();
  static int CheckUpwardLinksTemporaryChange(int state);
  static void UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point, unsigned char flag);
  static void KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter);
  static void KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter);
  static void KvoCleanerSpecificCheck(QelIKvoObject* object, const char* text);

 protected:
  QelKvoDebug() = default;

 private:
  static QelKvoDebug* _implement;
};
