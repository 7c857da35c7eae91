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
  QelKvoContainer* GetContainer() const { return container_; }

  // --- Model values. Only the unit may change while the container holds objects; the container checks that.
  const QelTolerance& GetToleranceObject() const { return *tolerance_; }
  void SetScaleCategory(QelScaleCategory category);  // takes over the category's sizes
  double GetUnit() const { return unit_; }           // millimetres per model unit
  void SetUnit(double unit) { unit_ = unit; }
  double GetModelSize() const { return modelSize_; }
  double GetInfinite() const { return infinite_; }
  double GetResolution(QelResolutionType) const { return resolution_; }
  void SetModelSize(double size);
  void SetResolution(double resolution) { resolution_ = resolution; }

  // --- Counters
  unsigned GetObjectCount() const { return objectCount_; }
  unsigned GetLastTag() const { return lastTag_; }
  void SetLastTag(unsigned tag) { lastTag_ = tag; }
  unsigned GetSessionNumber() const {
    return sessionNumber_;
  }                                                        // from 1, one for each container of the process
  int GetStreamVersion() const { return streamVersion_; }  // 999: made in memory
  void SetStreamVersion(int version) { streamVersion_ = version; }
  std::uint32_t GetBuildNumber() const { return buildNumber_; }  // of the library that wrote the container
  void SetBuildNumber(std::uint32_t number) { buildNumber_ = number; }

  // --- Words that applications set
  unsigned GetExplicitFactory() const { return explicitFactory_; }
  void SetExplicitFactory(unsigned on) { explicitFactory_ = on; }
  unsigned GetDebugUI() const { return debugUI_; }
  void SetDebugUI(unsigned value) { debugUI_ = value; }
  unsigned GetUsageContext() const { return usageContext_; }
  void SetUsageContext(unsigned value) { usageContext_ = value; }
  unsigned GetOptions() const { return options_; }
  void SetOptions(unsigned value) { options_ = value; }
  bool AreMixedPolyExactInputsAllowed() const { return (options_ & 0x2000000) != 0; }
  const void* GetTemporaryMapMarker() const { return temporaryMapMarker_; }  // refuses temporary pointer maps
  void SetTemporaryMapMarker(const void* marker) { temporaryMapMarker_ = marker; }

  // --- Links that keep the factory from closing
  void* GetNKvoUserInterface() const { return nKvoUserInterface_; }
  void SetNKvoUserInterface(void* link) { nKvoUserInterface_ = link; }
  void* GetReplay() const { return replay_; }
  void SetReplay(void* link) { replay_ = link; }
  void* GetChain() const { return chain_; }
  void SetChain(void* link) { chain_ = link; }

  // What the modeler is doing just now.
  struct CurrentContext {
    void* currentOperator = nullptr;
    void* boundedCellsIterator = nullptr;
    int upDownCallingMethod = 0;
  };
  CurrentContext* GetCurrentContext() { return &context_; }

  // Null until the incremental save follows the container.
  QelKvoIncrementalData* GetIncrementalData() const { return incrementalData_.get(); }

  // A status is done unless it was declared under way. Status 0 ends all that are.
  bool HasBeenDone(int status) const;
  void DefineIsDoing(int status);

  // Attributes that the kernel keeps for itself.
  std::vector<const QelKvoAttrId*>& GetKernelAttributeKeys() { return kernelAttributeKeys_; }

  static int _HistoricalBinary;

 private:
  friend class QelKvoContainer;
  friend class QelRootContainerKvo;

  QelKvoContainer* container_ = nullptr;
  const QelTolerance* tolerance_;
  double unit_ = 1.0;
  double modelSize_, infinite_, resolution_;

  QelKvoObject* first_ = nullptr;       // ring of the inserted objects, in the order of insertion
  QelKvoObject* unfinished_ = nullptr;  // ring of the bound objects that aren't inserted yet
  unsigned objectCount_ = 0;
  unsigned lastTag_ = 0;
  unsigned sessionNumber_;
  int streamVersion_ = 999;
  std::uint32_t buildNumber_;
  std::unique_ptr<std::unordered_map<unsigned, QelKvoObject*>> quickTags_;
  std::unordered_map<const QelKvoObject*, unsigned> globalReferences_;  // applications' holds
  std::map<int, QelGeometry*> datums_;

  QelKvoCallback callback_ = nullptr;
  void* callbackContext_ = nullptr;
  std::map<int, QelKvoEventExtrapolation*> subscribers_;  // by event kind
  void* removal_ = nullptr;                               // the removal that is going on
  bool cleaning_ = false;

  unsigned explicitFactory_ = 0, debugUI_ = 0, usageContext_ = 0, options_ = 0;
  const void* temporaryMapMarker_ = nullptr;
  void *nKvoUserInterface_ = nullptr, *replay_ = nullptr, *chain_ = nullptr;
  CurrentContext context_;
  std::unique_ptr<QelKvoIncrementalData> incrementalData_;
  std::vector<int> underWay_;
  std::vector<const QelKvoAttrId*> kernelAttributeKeys_;
};
