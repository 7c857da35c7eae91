#pragma once

#include "platform/framework/QelIID.h"
#include "platform/objects/QelKvoDebug.h"

class QelTrace;

// The library's services for the modeler. There is one object of this class, made by QelKvoDebugImpl_INIT;
// callers reach it through QelKvoDebug. Services that it doesn't define answer neutrally.
//
// Services with a result code answer kFailure when a piece is missing. What cannot be written or read is
// thrown by all of them.
class QEL_EXPORT QelKvoDebugImpl final : public QelKvoDebug {
 public:
  QelKvoDebugImpl();
  ~QelKvoDebugImpl() override;
  static QelKvoDebugImpl* _TheOne;

  // Deeper checks; null unless debugging is available.
  static QelTrace *_QelKvoCheckCurve, *_QelKvoCheckEdgeCurve, *_QelKvoCheckPOEC, *_QelKvoCheckUpwardLinks;

  // Makes a factory with a new container of the given scale category.
  static void NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory);

  // --- Factories and their containers
  void _NewFactory(QelGeoFactory*& factory, QelRootContainerKvo*& container, int scaleCategory) override;
  QelBaseUnknown* _CreateTIEQelGeoFactoryQelGeoFactoryKvo(QelBaseUnknown* container) override;
  QelGeoFactory* _QelCreateKvoContainer(int scaleCategory, double unit) override;
  int _QelCloseKvoContainer(QelGeoFactory* factory) override;
  bool _Duplicate(QelGeoFactory* factory, QelGeoFactory*& copy) override;
  int _GetLastStreamVersion(QelGeoFactory* factory) override;
  bool _HasBeenDone(QelGeoFactory* factory, int status) override;

  // --- Saving and loading
  int _Save(QelGeoFactory* factory, const char* path, int flag, int version) override;
  int _QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream) override;
  int _QelSaveKvoContainer(QelGeoFactory* factory, std::ostream& stream, int version) override;
  int _WriteContainer(QelIKvoObject* object, const char* path) override;
  int _WriteContainer(QelGeoFactory* factory, const char* path) override;
  void _Load(const char* path, QelGeoFactory*& factory, unsigned char flag, int* version) override;
  QelGeoFactory* _QelLoadKvoContainer(std::istream& stream, QelKvoVersionDefinition** version) override;
  QelGeoFactory* _KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                       unsigned char flag) override;
  void _StreamObject(QelIKvoObject* object, QelKvoStream& stream) override;
  std::uint64_t _GetCumulatedStreamSize(const QelListPtrQelIKvoObject& objects) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, std::size_t size,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelMathStream& base, int streamType, unsigned char flag,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::size_t size, int streamType, unsigned char flag,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::string_view path, int streamType, unsigned char flag,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::istream& input, QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(std::ostream& output, std::size_t size, unsigned char flag,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(const void* block, std::size_t size,
                                               QelKvoStream* stream) override;
  QelKvoStreamKvoImpl* _CreateQelKvoStreamImpl(QelKvoStream* stream) override;

  // --- Incremental saves. The switches are read at the first question.
  int _IsIncrementalStreamActivated() override;
  int _IsIncrementalStreamTraceActivated() override;
  int _IsIncrementalStreamTest() override;
  int _GetIncrementalStreamTestMode(unsigned char toggle) override;
  void _SetIncrementalStreamActivated() override;
  QelGeoFactory* _KvoIncrementalLoadRootContainer(QelKvoStream& stream) override;
  int _KvoIncrementalSaveContainer(QelGeoFactory* factory, QelKvoStream& stream, int version,
                                   unsigned char flag) override;
  int _CheckIncrementalStream(QelGeoFactory* factory, QelGeoOperator* geoOperator) override;

  // --- One object
  QelGeometricType _GetQelGeometricType(const char* name) override;
  void _Dump(const QelIKvoObject* object, QelKvoOutput& output) override;

  // --- Curves, surfaces and points
  bool _QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                         QelKvoPeriodicityInfo& info) override;
  bool _QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info) override;
  void _QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info) override;
  void _QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                         const QelKvoPeriodicityInfo& info) override;
  QelCompareGeometry* _CreateCompareGeometry(QelCompareContext* context) override;
};

// Starts the library, once in a process: registers its classes and its services. Safe from every thread.
QEL_EXPORT void QelKvoDebugImpl_INIT();
