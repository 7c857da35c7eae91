/*
 * Declares the class that implements the QelKvoDebug interface for the rest of the library. A
 * caller starts the library with QelKvoDebugImpl_INIT, takes the interface from
 * QelKvoDebug::Services() and calls a virtual method, which ends up here. The methods with an
 * underscore in front are overrides, so a change to a signature has to be made in the base class
 * too. Shared state consists of static pointers that the constructor fills and the destructor
 * clears.
 */
#pragma once

#include "platform/framework/QelIID.h"
#include "platform/objects/QelKvoDebug.h"

// A forward declaration is enough, since the class holds just pointers to traces.
class QelTrace;

// The library's services for the modeler. There is one object of this class, made by QelKvoDebugImpl_INIT;
// callers reach it through QelKvoDebug.
//
// Services with a result code answer kFailure when a piece is missing. What cannot be written or read is
// thrown; only _CheckIncrementalStream and _GetCumulatedStreamSize answer it.
class QEL_EXPORT QelKvoDebugImpl final : public QelKvoDebug {
 public:
  // Enters the object in _TheOne and, if debugging is available, creates the four traces. A second
  // object would overwrite these pointers, and its end would clear them for the first one as well.
  QelKvoDebugImpl();
  // Sets _TheOne and the trace pointers back to null but does not delete the traces.
  ~QelKvoDebugImpl() override;
  // Null before the object is made and again after it is gone.
  static QelKvoDebugImpl* _TheOne;

  // Deeper checks; null unless debugging is available.
  static QelTrace *_QelKvoCheckCurve, *_QelKvoCheckEdgeCurve, *_QelKvoCheckPOEC, *_QelKvoCheckUpwardLinks;

  // Makes a factory with a new container of the given scale category.
  static void NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory);

  // --- Factories and their containers
  void _NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory) override;
  QelBaseUnknown* _CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container) override;
  // Called by the free function QelCreateKvoContainer, which passes both arguments on unchanged.
  QelGeoFactory* _QelCreateKvoContainer(int scaleCategory, double unit) override;
  // QelCloseKvoContainer hands this result to its caller as it is.
  int _QelCloseKvoContainer(QelGeoFactory* factory) override;
  // The copy comes back through the reference, apart from the result. QelDuplicateKvoContainer
  // drops the bool and answers the copy, which it sets to null beforehand.
  bool _Duplicate(QelGeoFactory* factory, QelGeoFactory*& copy) override;
  QelGeoFactoryProtected* _GetProtectedInterface(QelGeoFactory* factory) override;
  QelGeoFactory* _IsFactoryPlint(QelGeoFactory* factory) override;
  unsigned _GetMaxTag(QelGeoFactory* factory) override;
  unsigned _GetSessionIdNumber(QelGeoFactory* factory) override;
  int _GetLastStreamVersion(QelGeoFactory* factory) override;
  std::uint32_t _GetKvoBuildVersion(QelGeoFactory* factory) override;
  unsigned _GetUsageContext(QelIKvoObject* object) override;
  bool _Is_MixedPolyExactInputs_Allowed(const QelGeoOperator* geoOperator) override;
  bool _CompactSubd(QelGeoFactory* factory) override;
  QelTwxTempoULONGPTR* _CreateTempoULONGPTR(QelGeoFactory* factory) override;

  // --- What the modeler is doing with a factory. Changes answer the former value.
  void* _SetFactoryCurrentOperator(void* currentOperator, QelGeoFactory* factory) override;
  // For nested use, keep the answer and pass it back at the end, so that the outer iterator is in
  // force again.
  void* _SetFactoryCurrentBnddCellIter(void* iterator, QelGeoFactory* factory) override;
  // Methods are given as numbers here, not as pointers, but the former value can be kept and put
  // back in the same way.
  int _SetFactoryCurrentUpDownCallingMethod(int method, QelGeoFactory* factory) override;
  // Unlike the setters above, this answers nothing, so the former status cannot be restored from a
  // result.
  void _DefineIsDoing(QelGeoFactory* factory, int status) override;
  bool _HasBeenDone(QelGeoFactory* factory, int status) override;
  void _DetachFactoryFromReplay(QelGeoFactory* factory) override;
  void _DetachFactoryFromChain(QelGeoFactory* factory) override;

  // --- Saving and loading
  int _Save(QelGeoFactory* factory, const char* path, int flag, int version) override;
  // Serves the free function that saves to a QelKvoStream. This overload takes no version, while
  // the one for a std::ostream does.
  int _QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream) override;
  int _QelSaveKvoContainer(QelGeoFactory* factory, std::ostream& stream, int version) override;
  // The static type of the first argument chooses between this overload and the next, so a bare
  // nullptr would be ambiguous.
  int _WriteContainer(QelIKvoObject* object, const char* path) override;
  int _WriteContainer(QelGeoFactory* factory, const char* path) override;
  // The factory comes back through the reference. QelLoadKvoContainer passes a null factory and
  // flag 0, and hands its own version pointer through.
  void _Load(const char* path, QelGeoFactory*& factory, unsigned char flag, int* version) override;
  QelGeoFactory* _QelLoadKvoContainer(std::istream& stream, QelKvoVersionDefinition** version) override;
  QelGeoFactory* _KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                       unsigned char flag) override;
  void _StreamObject(QelIKvoObject* object, QelKvoStream& stream) override;
  // The sum has 64 bits, so a total of 4294967296 bytes or more still fits, which it would not in
  // 32 bits.
  std::uint64_t _GetCumulatedStreamSize(const QelListPtrQelIKvoObject& objects) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, std::size_t size,
                                               QelKvoStream* stream) override;
  // Differs from the overload above in taking a stream type and a flag instead of a size. The
  // overloads are told apart by the number and types of their arguments, so a new one must not
  // make existing calls ambiguous.
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, int streamType, unsigned char flag,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::size_t size, int streamType, unsigned char flag,
                                               QelKvoStream* stream) override;
  // A string_view need not end in a null character, so the path must be copied before it goes to a
  // function that expects a C string.
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::string_view path, int streamType, unsigned char flag,
                                               QelKvoStream* stream) override;
  // Input needs neither a size nor a flag, while the overload for output takes both.
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::istream& input, QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::ostream& output, std::size_t size, unsigned char flag,
                                               QelKvoStream* stream) override;
  // The pointer carries no length, so size must give the number of bytes that may be read from the
  // block.
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(const void* block, std::size_t size,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelKvoStream* stream) override;

  // --- Incremental saves. The switches are read at the first question.
  int _IsIncrementalStreamActivated() override;
  int _IsIncrementalStreamTraceActivated() override;
  int _IsIncrementalStreamTest() override;
  int _GetIncrementalStreamTestMode(unsigned char toggle) override;
  // Takes no argument, and this class declares no counterpart that switches incremental saves off
  // again.
  void _SetIncrementalStreamActivated() override;
  // Takes neither a version nor a flag, unlike _KvoLoadRootContainer.
  QelGeoFactory* _KvoIncrementalLoadRootContainer(QelKvoStream& stream) override;
  int _KvoIncrementalSaveContainer(QelGeoFactory* factory, QelKvoStream& stream, int version,
                                   unsigned char flag) override;
  int _CheckIncrementalStream(QelGeoFactory* factory, QelGeoOperator* geoOperator) override;

  // --- One object
  QelGeometricType _GetQelGeometricType(const char* name) override;
  QelIKvoObject* _qeltwxitf(QelIKvoObject* object) override;
  bool _IsGMPolyObject(QelIKvoObject* object) override;
  void _PutColor(QelIKvoObject* object, unsigned char red, unsigned char green, unsigned char blue) override;
  // The colour comes back in three bytes, each from 0 to 255, which leaves the int free for the
  // outcome.
  int _GetColor(QelIKvoObject* object, unsigned char& red, unsigned char& green,
                unsigned char& blue) override;
  void _Show(QelIKvoObject* object) override;
  void _NoShow(QelIKvoObject* object) override;
  int _IsNoShow(QelIKvoObject* object) override;
  // Reached through the free function QelDump. The object is const here, as it is in _GetDump,
  // which fills a string instead.
  void _Dump(const QelIKvoObject* object, QelKvoOutput& output) override;
  void _GetDump(const QelIKvoObject* object, QelUnicodeString& text) override;
  std::uint64_t _GetSize(const QelIKvoObject* object) override;
  std::uint64_t _GetStaticMemoryBytes(const QelIKvoObject* object) override;
  std::uint64_t _GetDynamicMemoryBytes(const QelIKvoObject* object) override;
  bool _QelKvoDebugUI(QelIKvoObject* object) override;
  // The increment is signed, so one method can count in both directions, and count is a reference
  // through which a number can come back.
  void _IncDecUseCount(QelIKvoObject* object, int increment, int& count, unsigned char flag,
                       void* extra) override;
  void _QelTopRibNupletCell(QelIKvoObject* cell, int add) override;
  void _SetRemovable(QelIKvoObject* object, unsigned char removable, unsigned char* previous) override;
  int _SetWasModified(QelIKvoObject* object) override;
  void _BuildGraph(QelKvoGraph* graph, QelIKvoObject* object) override;
  void _GetAllDependancies(const QelListPtrQelIKvoObject& objects, QelListPtrQelIKvoObject& result) override;

  // --- Curves, surfaces and points
  bool _QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                         QelKvoPeriodicityInfo& info) override;
  // A curve has a single parameter, so no direction is needed; the overloads for surfaces take one
  // to tell their two parameters apart.
  bool _QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info) override;
  // The curve is not const here, unlike in the matching getter.
  void _QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info) override;
  void _QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                         const QelKvoPeriodicityInfo& info) override;
  // The count has a reference of its own, so a count of 0 can be told from the answer false.
  bool _GetLockCount(QelIKvoObject* object, int& count) override;
  bool _DelKnotVectorOptData(QelIKvoObject* object) override;
  int _GetNumberOfProtectedPCurves(QelSurface* surface) override;
  // The index belongs to the curves counted by _GetNumberOfProtectedPCurves for the same surface.
  QelPCurve* _GetProtectedPCurve(QelSurface* surface, int index) override;
  QelPoint* _GetBestPoint(QelMacroPoint* point) override;
  // The two arrays carry no length, so both must hold at least count entries, with a curve and its
  // parameter at the same index.
  bool _AddParamToPOEC(QelPointOnEdgeCurve* point, int count, QelCurve** curves,
                       QelCrvParam* params) override;
  void _GetAllGeometricRep(QelPoint* point, QelListPtrQelPoint& representations) override;
  void _GetAllGeometricRep(QelCurve* curve, QelListPtrQelCurve& representations) override;
  // The vector holds unique_ptr entries, so the caller owns them and they are deleted with the
  // vector.
  void _GetMaxLimOfParms(const QelListPtrQelIKvoObject& objects, unsigned char onlyFlagged,
                         std::vector<std::unique_ptr<QelKvoLimOfParm>>& result) override;
  void _DumpStaticSharpnessDataGeom(QelGeometry* geometry, const char* prefix, QelKvoOutput& output) override;
  void _TransferSharpness(const QelListPtrQelCurve& from, QelEdgeCurve* to) override;

  // --- Comparisons
  QelCompareGeometry* _CreateCompareGeometry(QelCompareContext* context) override;
  bool _CompareFactories(QelGeoFactory* first, QelGeoFactory* second,
                         QelListPtrQelIKvoObject& differences) override;
  // The answer is a squared length. A tolerance of 0.001 has to be squared to 0.000001 before it
  // is compared with it.
  double _MaxSquareDistanceCrvCrv(const QelCurve* first, const QelCurve* second) override;
  double _MaxSquareDistanceSurSur(const QelSurface* first, const QelSurface* second) override;
  bool _CompareExactAndApproxNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                   QelListPtrQelIKvoObject& differences) override;
  bool _CompareExactAndApproxPNurbs(QelGeoFactory* exact, QelGeoFactory* approximated,
                                    QelListPtrQelIKvoObject& differences) override;

  // --- All objects of a factory
  void _SynchroShow(QelGeoFactory* factory, const QelListPtrQelIKvoObject& objects) override;
  void _GetFederators(QelGeoFactory* factory, QelListPtrQelIKvoObject& federators, unsigned options,
                      QelGeometricType type) override;
  // Two lists come back, one for each kind of finding, so an object's list tells why it was
  // reported.
  bool _GetNewObjectLeaks(QelGeoFactory* factory, const QelListPtrQelIKvoObject& references,
                          QelListPtrQelIKvoObject& unused, QelListPtrQelIKvoObject& unreached) override;
  bool _GetNotPersistent(QelGeoFactory* factory, QelListPtrQelIKvoObject& unused,
                         QelListPtrQelIKvoObject& unreached) override;
  // Takes no factory, unlike its neighbours, so a caller cannot name one to limit the work to.
  void _PurgeNonPersistent(unsigned mode) override;
  void _SynchronizeExplicitWithNullUseCount(QelGeoFactory* factory) override;
  void _SynchronizeTags(QelGeoFactory* factory, const QelKvoObjectMap* map) override;
  // The pointer itself is passed by reference, so the caller's variable can be made to point to
  // another object.
  void _GetContents(QelGeoFactory* factory, QelKvoContents*& contents) override;
  void _DumpStatsGeometricTypes(const QelListPtrQelIKvoObject& objects, QelKvoOutput& output) override;

  // --- Checks
  int _CheckCurveActive() override;
  // The matching trace _QelKvoCheckEdgeCurve is null without debugging, so it must be tested
  // before it is used. The same goes for the other traces.
  int _CheckEdgeCurveActive() override;
  int _CheckPOECActive() override;
  int _CheckUpwardLinksIsOn() override;
  int _CheckUpwardLinksTemporaryChange(int state) override;
  void _KvoCleanerCheckSelectRuleBegin(int rule, const QelGeoClnCheckParameter* parameter) override;
  void _KvoCleanerCheckSelectRuleAdd(int rule, const QelGeoClnCheckParameter* parameter) override;
  void _KvoCleanerSpecificCheck(QelIKvoObject* object, const char* text) override;

  // --- Topology's own services, when it is there
  bool _GetUselessComponent(QelGeoFactory* factory, QelListPtrQelIKvoObject& first,
                            QelListPtrQelIKvoObject& second, unsigned char flag) override;
  void _UnlinkUselessGeometry(QelTwxTopology* topology, int event, QelPoint* point,
                              unsigned char flag) override;
  // Besides the bool, five values are passed by reference: the edge curve, the orientation, the
  // done flag and the two end points. A caller needs a variable for each, and should expect them
  // to be changed.
  bool _SimplifyEdgeCurve(QelSoftwareConfiguration* configuration, QelGeometry* geometry,
                          QelEdgeCurve*& edgeCurve, short& orientation, unsigned char& done,
                          QelPointOnEdgeCurve*& start, QelPointOnEdgeCurve*& end) override;
};

// Starts the library, once in a process: registers its classes and its services. Safe from every thread.
QEL_EXPORT void QelKvoDebugImpl_INIT();
