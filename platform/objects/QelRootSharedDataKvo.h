#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelResolutionType.h"
#include "platform/objects/QelKvoIncrementalData.h"
#include "platform/objects/QelKvoNotification.h"

class QelGeoFactory;
class QelGeometry;
class QelKvoAttrId;
class QelIKvoObject;
class QelKvoEventExtrapolation;
class QelKvoContainer;
class QelKvoObject;
class QelRootContainerKvo;
class QelTolerance;

enum QelScaleCategory : int;

// What the two handles of a root container share: the values of the model and the store of objects. Both
// point to it until the container is closed.
class QEL_EXPORT QelRootSharedDataKvo {
 public:
  explicit QelRootSharedDataKvo(QelScaleCategory category);
  ~QelRootSharedDataKvo();
  QelRootSharedDataKvo(const QelRootSharedDataKvo&) = delete;
  QelRootSharedDataKvo& operator=(const QelRootSharedDataKvo&) = delete;

  // Null for null, for a closed factory and for one without container.
  static QelRootSharedDataKvo* GetSharedData(const QelGeoFactory* factory);

  // The ordinary handle on this data.
  QelKvoContainer* GetContainer() const { return _container; }

  // --- Model values. Only the unit may change while the container holds objects; the container checks that.
  const QelTolerance& GetToleranceObject() const { return *_tolerance; }
  void SetScaleCategory(QelScaleCategory category);  // takes over the category's sizes
  double GetUnit() const { return _unit; }           // millimetres per model unit
  void SetUnit(double unit) { _unit = unit; }
  double GetModelSize() const { return _modelSize; }
  double GetInfinite() const { return _infinite; }
  double GetResolution(QelResolutionType) const { return _resolution; }
  void SetModelSize(double size);
  void SetResolution(double resolution) { _resolution = resolution; }

  // --- Counters
  unsigned GetObjectCount() const { return _objectCount; }
  unsigned GetLastTag() const { return _lastTag; }
  void SetLastTag(unsigned tag) { _lastTag = tag; }
  // From 1, one for each container of the process.
  unsigned GetSessionNumber() const { return _sessionNumber; }
  // Of the file that the container came from; 999 when it was made in memory.
  int GetStreamVersion() const { return _streamVersion; }
  bool IsMadeInMemory() const { return _streamVersion == kNoStream; }
  void SetStreamVersion(int version) { _streamVersion = version; }
  std::uint32_t GetBuildNumber() const { return _buildNumber; }  // of the library that wrote the container
  void SetBuildNumber(std::uint32_t number) { _buildNumber = number; }

  // --- Words that applications set
  unsigned GetExplicitFactory() const { return _explicitFactory; }
  void SetExplicitFactory(unsigned on) { _explicitFactory = on; }
  unsigned GetDebugUI() const { return _debugUI; }
  void SetDebugUI(unsigned value) { _debugUI = value; }
  unsigned GetUsageContext() const { return _usageContext; }
  void SetUsageContext(unsigned value) { _usageContext = value; }
  unsigned GetOptions() const { return _options; }
  void SetOptions(unsigned value) { _options = value; }
  bool AreMixedPolyExactInputsAllowed() const { return (_options & 0x2000000) != 0; }
  const void* GetTemporaryMapMarker() const { return _temporaryMapMarker; }  // refuses temporary pointer maps
  void SetTemporaryMapMarker(const void* marker) { _temporaryMapMarker = marker; }

  // --- Links that keep the factory from closing
  void* GetNKvoUserInterface() const { return _nKvoUserInterface; }
  void SetNKvoUserInterface(void* link) { _nKvoUserInterface = link; }
  void* GetReplay() const { return _replay; }
  void SetReplay(void* link) { _replay = link; }
  void* GetChain() const { return _chain; }
  void SetChain(void* link) { _chain = link; }

  // What the modeler is doing just now.
  struct CurrentContext {
    void* currentOperator = nullptr;
    void* boundedCellsIterator = nullptr;
    int upDownCallingMethod = 0;
  };
  CurrentContext* GetCurrentContext() { return &_context; }

  // Null until the incremental save follows the container.
  QelKvoIncrementalData* GetIncrementalData() const { return _incrementalData.get(); }

  // A status is done unless it was declared under way. Status 0 ends all that are.
  bool HasBeenDone(int status) const;
  void DefineIsDoing(int status);

  // Attributes that the kernel keeps for itself.
  std::vector<const QelKvoAttrId*>& GetKernelAttributeKeys() { return _kernelAttributeKeys; }

  static int _HistoricalBinary;

 private:
  friend class QelKvoContainer;
  friend class QelRootContainerKvo;

  QelKvoContainer* _container = nullptr;
  const QelTolerance* _tolerance;
  double _unit = 1.0;
  double _modelSize, _infinite, _resolution;

  QelKvoObject* _first = nullptr;       // ring of the inserted objects, in the order of insertion
  QelKvoObject* _unfinished = nullptr;  // ring of the bound objects that aren't inserted yet
  unsigned _objectCount = 0;
  unsigned _lastTag = 0;
  unsigned _sessionNumber;
  static constexpr int kNoStream = 999;
  int _streamVersion = kNoStream;
  std::uint32_t _buildNumber;
  std::unique_ptr<std::unordered_map<unsigned, QelKvoObject*>> _quickTags;
  std::unordered_map<const QelKvoObject*, unsigned> _globalReferences;  // applications' holds
  std::map<int, QelGeometry*> _datums;

  QelKvoCallback _callback = nullptr;
  void* _callbackContext = nullptr;
  std::map<int, QelKvoEventExtrapolation*> _subscribers;  // by event kind
  void* _removal = nullptr;                               // the removal that is going on
  bool _cleaning = false;

  unsigned _explicitFactory = 0, _debugUI = 0, _usageContext = 0, _options = 0;
  const void* _temporaryMapMarker = nullptr;
  void *_nKvoUserInterface = nullptr, *_replay = nullptr, *_chain = nullptr;
  CurrentContext _context;
  std::unique_ptr<QelKvoIncrementalData> _incrementalData;
  std::vector<int> _underWay;
  std::vector<const QelKvoAttrId*> _kernelAttributeKeys;
};
