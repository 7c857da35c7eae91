#pragma once

#include <algorithm>
#include <cstddef>
#include <memory>

#include "platform/framework/QelLists.h"
#include "platform/framework/QelString.h"
#include "platform/objects/QelIKvoObject.h"
#include "platform/objects/QelKvoFusion.h"
#include "platform/objects/QelKvoMode.h"
#include "platform/objects/QelKvoUses.h"

class QelCurve;
class QelGeometry;
class QelGeoFactory;
class QelKnotVector;
class QelKvoAttrReframeDesignLimits;
class QelKvoDynObject;
class QelKvoGraph;
class QelKvoLinkList;
class QelKvoOutput;
class QelKvoQueryManager;
class QelKvoSharpnessData;
class QelKvoStream;
class QelKvoStreamImpl;
class QelMathFunctionGeneral;
class QelMathTransformation1D;
class QelMathTransformation2D;
class QelTransfoManager;
class QelTwxTopology;
struct LimitCompactInfo;
struct QelKvoObjectExtras;
enum QelKvoLimitsRequest : int { QelKvoAskLimits = 1 };

// What a curve or surface tells of its limits; bits of the answer of GetLimitsManagement and
// QueryLimitsManagement. Nothing in the library asks for those marked *. When a model is cut back to what it
// uses, only QelLimitsWantRequest counts: what is cut, PropagateQuery decides.
enum QelKvoLimitsManagement : unsigned {
  QelLimitsFollow = 1,            // * those of an object that this one stands on
  QelLimitsHaveNatural = 2,       // * QueryLimitsManagement fills in those before any extrapolation
  QelLimitsCanBeCut = 4,          // the greatest ones too
  QelLimitsDecidedElsewhere = 8,  // * by whoever supplied the object, or by its definition
  QelLimitsGrowInU = 16,          // the object can be extended
  QelLimitsGrowInV = 32,
  QelLimitsGrow = 48,        // in both; also the answer of curves
  QelLimitsWantRequest = 64  // DoLimitsRequest has a say before the cut
};

// Base of every implementation object: a curve, surface, point, law or container.
//
// A container owns its objects. Callers hold an object's interface, which has a count of its own. An object
// that depends on another one subscribes to it; it never owns it. How often an object is used this way is its
// use count, and while it isn't 0, a removal leaves the object where it is, but for a surface that only its
// own curves use.
//
// How changes travel. An object asks what it stands on anew each time. It keeps only what it computed, and
// forgets that when it hears of a change:
//   IsModified      The definition changed. All who subscribed to the object, and all who subscribed to
//                   them, get a new stamp and drop their caches; their own IsModified isn't called. Most
//                   changes of curves and surfaces end with DefinitionHasChanged, which comes here once the
//                   object is in a container.
//   IsTrimmed       Only the current limits changed. The same, but only along links of the kind
//                   QelKvoTrimSubscription: an edge curve has these to its curves, a p-curve none to its
//                   surface.
//   QelKnotChange   The knots of a curve changed: points on it find their places on the new arcs.
//   PrepareMotion   The object is about to move in place, and brings along what has to move with it.
//   QelKvoEventExtrapolation   The object was extended. All who depend on it drop their caches, as above. The
//                   container's subscriber hears it. The object keeps its own functions.
// Apart from that users keep what they store, as an edge curve does the map-x between its curves. An offset
// surface can keep its shape: see QelOffsetSurface. Functions that were taken under a lock don't follow, and
// have to be taken anew.
//
// If something doesn't follow, look in GetUses() for its link, and the kind of that; QelKvoUses::Tell visits
// all who hear of a change. An edge curve has the shape of its reference curve alone: a change below another
// one of its curves can only widen its box.
//
// Const operations of one object may run together; changes of a factory's objects come from one thread at a
// time.
class QEL_EXPORT QelKvoObject : public QelKvoFusion {
 public:
  // The container is there for constructors that read its tolerance; the object isn't bound to it yet.
  explicit QelKvoObject(QelKvoContainer* container = nullptr);
  ~QelKvoObject() override;

  static const char* ClassName() { return "QelKvoObject"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;
  const char* GetShortName() const { return IsA(); }
  QelKvoObject* CastToKvoObject() noexcept final { return this; }

  // --- Identity and interface
  // The object's own interface; null when nobody, not even the object's container, holds it any more.
  QelIKvoObject* GetInterface() const;
  // The implementation behind an interface; null when there is none in this library, or none any more.
  static QelKvoObject* GetImplKvo(const QelIKvoObject* itf);
  // Takes over the object's interface. A second one is refused, reported and deleted.
  void BindInterface(QelIKvoObject* itf);
  virtual QelIKvoObject* GetContainerInterface() const;
  virtual void SetContainerInterface(QelIKvoObject* itf);

  using QelBaseUnknown::QueryInterface;
  QelResult QueryInterface(const QelIID& id, void** out) override;
  std::uint32_t AddRef() noexcept override;
  std::uint32_t Release() noexcept override;
  void OnInterfaceUnused() noexcept override;

  // Identifier in the container, 0 until the object is inserted.
  unsigned GetTag() const { return _tag; }
  // False while the object is being made: nobody has seen it yet, and nobody is told of changes.
  bool IsInserted() const { return _state == State::Inserted; }
  void SetTag(unsigned tag);
  // Number of the object in the process, never used again.
  unsigned long long GetSerial() const { return _serial; }
  static unsigned long long GetNextSerial() noexcept;
  // Grows with every change of the object or of something that it depends on.
  unsigned GetStamp() const { return _stamp; }
  // The class name without "Kvo"; classes append what sets their kinds apart.
  virtual void GetSessionType(QelUnicodeString& type) const;
  // 1 once the object was removed.
  int IsImplementKvoRemoved(unsigned = 0) const { return IsBeingDestroyed() ? 1 : 0; }
  // The factory of that mode in which the object lives; null when it is in none.
  QelGeoFactory* GetContainer(int, QelKvoMode mode) const;

  void SetMode(QelKvoMode mode);
  void SetExplicit() { SetMode(QelKvoExplicit); }

  // --- Uses
  // What the object uses, and who uses it.
  const QelKvoUses& GetUses() const { return _uses; }
  // One more user; answers the new count. Without a holder the use is anonymous.
  unsigned AddReference(const QelIKvoObject* from = nullptr);
  // Drops one use by that holder and answers the new count. Never destroys the object.
  virtual unsigned ReleaseReference(const QelIKvoObject* from, unsigned char flag = 0, void* extra = nullptr);
  // Kind 11: the use count; other kinds are the class's own.
  unsigned GetUseCount(int kind = 11) const {
    return kind == 11 ? GetTrueUseCount() : SpecificGetUseCount(kind);
  }
  virtual unsigned SpecificGetUseCount(int kind) const;
  virtual unsigned GetTrueUseCount() const { return _uses.GetCount(); }
  // The marks, and the use count in the low bits.
  std::uint32_t GetFlags() const {
    return _flags | std::min<std::uint32_t>(_uses.GetCount(), QelKvoFlagUseCount);
  }
  // An application's hold on the object. Its container counts it too.
  virtual void QelAddRefFrom(const void* from);
  virtual void QelReleaseFrom(const void* from);
  // Whether removals take helpers along. Answers the previous setting; use QelReleaseReferenceScope.
  static bool SetReleaseReference(bool on);
  static bool GetReleaseReference();
  // Depends on the new target and no longer on the old one: see QelKvoUses::Exchange. An old target that was
  // removed while it was in use goes with its last user.
  void SubscribeTo(QelIKvoObject* newTarget, QelIKvoObject* oldTarget, int kind = QelKvoSubscription);

  // --- Links
  // The objects that this one needs: QelKvoOwnLinks, those of its attributes, or both. No entry is null.
  void GetLinks(QelListPtrQelIKvoObject& links, QelKvoLinkType type, QelRawCollint* kinds = nullptr,
                QelListValQelString* names = nullptr) const;
  void GetAllLinks(QelListPtrQelIKvoObject& links) const { GetLinks(links, QelKvoAllLinks); }
  // The same as lists side by side, with the kinds of QelNeeded.
  virtual void GetLinksKvo(QelListPtrQelIKvoObject& links, QelKvoLinkType type, QelRawCollint* kinds,
                           QelListValQelString* names) const;
  // What a class defines: it names each object that it needs.
  virtual void ListLinks(const QelKvoLinkList& list) const;

  // --- Changes
  // A command, not a question: the definition changed. The object's stamp rises, and everything that depends
  // on it forgets what it has computed.
  virtual void IsModified();
  // Drops boxes and cached functions, without any report.
  virtual void DropCaches();
  // Heard before that, when something that the object depends on has got another definition, and not only
  // other limits.
  virtual void ForgetMeasures() {}
  virtual void DestroyOptData() { DropCaches(); }
  virtual bool IsOptData() const { return false; }
  // Takes over a function that was replaced. While the object is locked, borrowers still use it: it lives
  // until the last unlock.
  void RetireFunction(QelMathFunctionGeneral* function);
  void DeleteRetiredFunctions();
  virtual bool IsLocked(int* count = nullptr) const;
  virtual void LockEquation(void* owner);
  virtual void UnLockEquation(void* owner);

  // --- End
  // Refuses a half-made object: it gives back what it holds and counts as removed. Whoever created it deletes
  // it. On an object in a container this is an error and does nothing.
  void SelfDestruction();
  // Gives back everything the object holds; runs once, before the destruction.
  virtual void Clear();

  // --- Attributes, dynamic object, appearance
  virtual void PutAttribute(QelKvoStreamAttribute* attribute);
  virtual QelKvoStreamAttribute* GetAttribute(const QelKvoAttrId* id) const;
  virtual void ReleaseAttribute(QelKvoStreamAttribute* attribute);
  void DeleteAttribute(QelKvoStreamAttribute* attribute) { ReleaseAttribute(attribute); }
  virtual void DeleteAllAttribute();
  virtual void GetListAttribute(QelListPtr<QelKvoStreamAttribute>& attributes) const;
  // The attribute after the given one; the first after null.
  virtual QelKvoStreamAttribute* GetNextAttribute(const QelKvoStreamAttribute* previous) const;

  QelKvoDynObject* GetDynObject() const;
  // Makes it, and keeps it. Null, with a report, when there is one already.
  virtual QelKvoDynObject* CreateDynObject();
  virtual short DynObjectIsUseless() const;  // 1 when it carries no flag
  void FreeIfUselessDynObject();
  // Marks the object for the incremental save, if that follows it.
  void SetDiff_Modified(unsigned char on);

  // Changes of explicit objects are told to the container's callback, and those of ordinary ones while
  // QelKvoDebug::EventsOnImplicit is set, or when the call asks for it.
  void PutColor(unsigned char red, unsigned char green, unsigned char blue, unsigned char alwaysTell = 0);
  void GetColor(unsigned char& red, unsigned char& green, unsigned char& blue) const;
  void Show();
  void NoShow();

  // --- What classes define
  virtual int GetType() const = 0;  // number of the persistent type
  virtual std::size_t GetStaticMemoryBytes() const = 0;
  virtual std::size_t GetDynamicMemoryBytes() const;
  // The cleaner's rule for new and changed objects of the class; 0: none.
  virtual int GetCleanerRule() const { return 0; }
  // For classes with several rules: runs all of them.
  virtual void RunCleanerRules() const;
  // An empty object of the same class, neither bound nor inserted.
  virtual QelKvoObject* NewSameType(QelKvoContainer* container) const = 0;
  // 1 when a record of this stream version can hold the object; 0 refuses the save. `exact` tells whether it
  // comes back without loss, and refuses nothing.
  virtual int _IsStreamable(int version, unsigned char& exact) const = 0;
  // The record, for both directions: QelKvoStreamImpl tells how. It changes no member while it writes.
  virtual void Exchange(QelKvoStreamImpl& record);
  virtual void Stream(QelKvoStream& stream) const = 0;
  virtual void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) = 0;
  // What these two do in classes that define Exchange.
  void WriteExchange(QelKvoStream& stream) const;
  void ReadExchange(QelListPtrQelIKvoObject& links, QelKvoStream& stream);
  // The record that is being read holds what the object can't work with. The field at fault, where it's
  // known.
  [[noreturn]] void RefuseRecord(const char* field = nullptr) const;

  void DumpElem(QelKvoOutput& output) const;
  virtual void Dump(QelKvoOutput& output) const;

  // A copy of the same class in the manager's factory: an empty object that takes over the definition. Null,
  // with a report, when something is missing; a half-made copy never stays. Where the copy can be of another
  // class, the class defines Clone itself.
  virtual QelIKvoObject* Clone(QelCloneManager& manager) const;
  // Takes over the definition of another object of the same class, bit for bit, and tells nobody. In place of
  // what that one depends on it takes the manager's images; false when one of these is missing.
  virtual bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager);
  // In place, before anything has moved, for every added object: brings along what has to move with it, and
  // lets others keep what they would lose.
  virtual void PrepareMotion(QelTransfoManager& manager);
  virtual void Move3D(QelTransfoManager& manager);
  virtual QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const;
  virtual bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const;
  // Fits limits that reach the old factory's infinite length to this one's, and answers how parameters
  // changed.
  virtual QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                             const QelCloneManager* manager);
  static void ReframeDesignRange(QelKvoObject* copy, const double& oldInfinite, QelCloneManager& manager);
  // An empty object of the same class in the factory's container; null when that fails.
  QelIKvoObject* CreateOfSameType(QelGeoFactory* factory) const;
  static QelIKvoObject* CreateOfSameType(const QelIKvoObject* source, QelGeoFactory* factory);

  virtual void CheckUp(QelTwx_CHECKUP* report);
  int Check(QelTwx_CHECKUP* report);
  // True the first time in the collector's life.
  bool EnterCheckPass(const QelTwx_CHECKUP* report) const;
  // Checks the object, writes the faults to the error output and answers their number. Never throws.
  virtual int Completed(int mode = 0, const char* text = nullptr, void* = nullptr);
  virtual void CompletedFreeze();
  virtual bool HasBeenCompletedAsNoMoreModifiable() const;

  virtual void DoLimitsRequest(QelKvoLimitsRequest request, QelKvoQueryManager& manager);
  virtual void StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager);
  virtual unsigned GetLimitsManagement() const;  // bits of QelKvoLimitsManagement
  virtual int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive);
  virtual void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short second = 0);

  virtual const QelKnotVector* GetKnotVectorU() const;
  virtual const QelKnotVector* GetKnotVectorV() const;

  // Called before the object is saved, and when a file has given it its record and the attributes that other
  // records need. Throws when it lacks what every use needs: its file could not be loaded.
  virtual void CheckLoaded() const;
  // Links that would close a circle in a file, such as a surface's own curves: read after everything else.
  virtual void GetLateStreamLinks(QelListPtrQelIKvoObject& links) const;
  virtual void SetLateStreamLinks(QelListPtrQelIKvoObject& links);
  virtual int GetStreamPreferedRank() const;
  virtual bool AllLinkedObjectsAlreadyStreamed() const;
  virtual bool IsSmallerThan255BytesOnDisk() const;
  virtual int GetMaxSimilarityLevel() const;
  virtual void SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                          QelListPtrQelIKvoObject& links,
                                                          LimitCompactInfo& limits);
  virtual int GetNumberOfLinkedObjects() const;

  virtual void LinkSharpnessDataAsMain(QelKvoSharpnessData* data);
  virtual void UnlinkSharpnessDataAsMain(QelKvoSharpnessData* data);
  virtual void LinkSharpnessDataAsBounded(QelKvoSharpnessData* data);
  virtual void UnlinkSharpnessDataAsBounded(QelKvoSharpnessData* data);
  virtual QelTwxTopology* CastToQelTwxTopology();
  unsigned GetCountOfStrongTopoLink() const { return 0; }
  unsigned GetCountOfWeakTopoLink() const { return 0; }

  // Marks the object and all that it links to as persistent; a container: its datum objects.
  virtual void ComputePersistentObjectsForStream(QelKvoStream& context, int mode);
  virtual void InitTransactionBit(int mode);
  void FillGraphWithDependancies(QelKvoGraph& graph) const;

 protected:
  void RaiseStamp() { ++_stamp; }
  // Internal error QelErrorNotPossible with the names of the class and of the operation, which it doesn't
  // offer.
  [[noreturn]] void RefuseOperation(const char* operation) const;
  // Keeps a new dynamic object. One that exists already is reported and stays: null.
  QelKvoDynObject* StoreDynObject(std::unique_ptr<QelKvoDynObject> created);

 private:
  friend class QelKvoContainer;
  friend class QelKvoUses;

  QelKvoObjectExtras& Extras();
  void AppearanceChanged(bool alwaysTell = false);
  // The end: Clear, then everything that it forgot.
  void GiveBack() noexcept;

  enum class State : unsigned char { Unbound, Unfinished, Inserted, Removed };

  QelIKvoObject* _interface = nullptr;
  QelKvoObject* _next = nullptr;  // in the container
  QelKvoObject* _previous = nullptr;
  QelKvoObject* _nextToRemove = nullptr;  // during a removal
  QelKvoUses _uses{*this};
  std::unique_ptr<QelKvoObjectExtras> _extras;  // what few objects have
  unsigned long long _serial;
  unsigned _tag = 0;
  unsigned _stamp = 1;
  State _state = State::Unbound;
};

// Sets whether removals take helpers along, and restores it.
class QelReleaseReferenceScope {
 public:
  explicit QelReleaseReferenceScope(bool on) : _previous(QelKvoObject::SetReleaseReference(on)) {}
  ~QelReleaseReferenceScope() { QelKvoObject::SetReleaseReference(_previous); }
  QelReleaseReferenceScope(const QelReleaseReferenceScope&) = delete;
  QelReleaseReferenceScope& operator=(const QelReleaseReferenceScope&) = delete;

 private:
  bool _previous;
};
