#pragma once

#include <span>
#include <unordered_map>

#include "platform/objects/QelKvoNotification.h"
#include "platform/objects/QelKvoObject.h"

class QelKvoEventExtrapolation;
class QelRootSharedDataKvo;

// Owns objects. A container is a pair of handles on one store: what is created through the ordinary handle is
// ordinary, what is created through the explicit one is explicit. Objects are always bound to the ordinary
// handle.
class QEL_EXPORT QelKvoContainer : public QelKvoObject {
 public:
  static const char* ClassName() { return "QelKvoContainer"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;

  // The handle of that mode of a factory's container, or of the one that an object lives in. Null for null,
  // for an object in no container and for a factory that hasn't made its container yet.
  static QelKvoContainer* GetContainer(const QelIKvoObject* factoryOrObject, QelKvoMode mode);
  using QelKvoObject::GetContainer;
  virtual QelKvoContainer* GetHandle(QelKvoMode mode) const = 0;
  QelKvoContainer* GetImplicitOfCKvoContainer() const override { return GetHandle(QelKvoOrdinary); }
  QelIKvoObject* GetContainerInterface() const override;
  void SetContainerInterface(QelIKvoObject* itf) override;
  // Null once the container is closed.
  QelRootSharedDataKvo* GetSharedData() const { return _sharedData; }

  // --- Objects
  // Binds a new object. It is unfinished until it's inserted.
  void SetContainerImpl(QelKvoObject* object);
  // Inserts an object at the end. With giveTag 1 it gets a fresh tag; with 0 it keeps its own when that is
  // free, which is for loading. False for an object that was removed or inserted before, or that is bound to
  // another container.
  bool Add(QelKvoObject* object, int giveTag);
  // Tags from here on are never taken over from outside, so that nobody can use up the range.
  static constexpr unsigned kFirstRefusedTag = 0xF0000000;
  [[noreturn]] static void ThrowNoMoreTags();
  // Deletes a bound object that was never inserted, and the helpers that its set-up made to stand on it.
  void DeleteUnfinished(QelKvoObject* object) noexcept;
  // The ring of objects; the last one leads to the first.
  QelKvoObject* GetFirstInternal() const;
  QelKvoObject* GetNextInternal(const QelKvoObject* object) const;
  unsigned GetObjectCount() const;
  // The next object of the type after the previous one; null starts, and null ends.
  QelGeometry* GetNextChild(const QelGeometry* previous, QelGeometricType typeCode, int = 0) const;
  // Type codes 0 and 1 accept every object. The first search makes an index of all tags; QuickTagClose frees
  // it.
  QelIKvoObject* FindObjectFromTag(unsigned tag, QelGeometricType typeCode = 1) const;
  void FindObjectsFromTag(int count, const unsigned* tags, QelListPtrQelIKvoObject& objects) const;
  void QuickTagClose() const;
  // 1 or 2 for the one created first; 0 for the same object, for null and for objects of another container.
  int GetOldestElem(const QelGeometry* first, const QelGeometry* second) const;

  // --- Removal
  // Removes an object that nobody outside uses. In an explicit factory the helpers that only lived for it go
  // too, while SetReleaseReference is on. An object in use stays, becomes ordinary, and goes with the last
  // object that uses it. False when it stays.
  bool RemovingObject(QelKvoObject* object);
  // Removes an object that is waiting for its last user, if that was it: at the end of this thread's work.
  static void LetGo(QelKvoObject* object) noexcept;
  // Removes everything. With closing 1 the container can't be used any more afterwards. Needs no memory.
  void RemoveAllContents(int closing);
  // Removes objects of work that failed halfway, whatever they are used for by each other. Nothing else may
  // use them. Needs no memory.
  void RemoveTogether(std::span<QelKvoObject* const> objects) noexcept;
  // The same for one object and everything that uses it.
  void RemoveWithUsers(QelKvoObject* object) noexcept;
  // Takes back what was inserted after the object with that tag, but for what older objects or applications
  // use. Needs no memory.
  void RemoveNewer(unsigned tag) noexcept;
  // In an explicit factory, removes the ordinary objects that no explicit one needs. Mode 1: only those that
  // were made in memory.
  void CleanNewerUnused(int mode);
  bool IsCleaningNewerUnused() const;

  // --- Events
  void SetCallback(QelKvoCallback callback, void* context = nullptr);
  void Callback(QelIKvoObject* object, int what) const;
  void SubscribeEvent(int kind, QelKvoEventExtrapolation* subscriber);
  void UnsubscribeEvent(int kind);
  QelKvoEventExtrapolation* isSubscribedOn(int kind) const;

  // --- Applications' holds
  bool HasKvoGlobalAddRef() const;
  unsigned KvoGlobalAddRef_GetUseCount(const QelIKvoObject* object) const;

  // --- Walks
  // Starts the query at every object without users.
  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager);
  void InitTransactionBit(int mode) override;
  void ComputePersistentObjectsForStream(QelKvoStream& context, int mode) override;
  // All objects that the given ones need, directly or not, each once; needed ones come first.
  static void GetAllDependancies(const QelListPtrQelIKvoObject& objects, QelListPtrQelIKvoObject& result);
  // The ordinary handle after the previous one, of all containers in the process.
  static QelKvoContainer* Scan(const QelKvoContainer* previous);
  void FillGraphWithAllObjects(QelKvoGraph& graph) const;

  // --- Datum objects, which can't be removed
  QelGeometry* GetDatum(int id) const;
  void SetDatum(int id, QelGeometry* datum);

  void StartIncrementalStream();
  void SetExtKvoReplay(void* replay);
  void SetQelKvoChain(void* chain);

 protected:
  explicit QelKvoContainer(QelRootSharedDataKvo* sharedData);
  // Lets go of the interface, before what answers it goes.
  void DetachInterface() noexcept;
  // The closing of the pair took the shared data away.
  virtual void ForgetSharedData() = 0;

  QelRootSharedDataKvo* _sharedData;

 private:
  friend class QelKvoObject;

  class RemovalStack;
  class RemovalScope;
  static void Insert(QelKvoObject*& ring, QelKvoObject* object) noexcept;
  static void TakeOut(QelKvoObject*& ring, QelKvoObject* object) noexcept;
  static bool IsHeldAloneBy(const QelKvoObject* user, const QelKvoObject* object);
  static bool HasOutsideUser(const QelKvoObject* object);
  bool MayGoAsHelper(const QelKvoObject* object) const;
  void Remove(QelKvoObject* object, RemovalScope& scope, bool isAsked) noexcept;
  void End(QelKvoObject* object) noexcept;
  bool CountGlobalReference(const QelKvoObject* object, int step);
  std::unordered_map<unsigned, QelKvoObject*>& GetQuickTags() const;
  unsigned ChooseTag(const QelKvoObject* object, int giveTag) const;
};

// 1 while CleanNewerUnused runs on the object's container.
QEL_EXPORT int QelKvoCleanNewerUnused(const QelKvoObject* object);
