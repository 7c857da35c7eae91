#include "platform/objects/QelKvoContainer.h"

#include <mutex>
#include <unordered_set>
#include <vector>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/objects/QelKvoDynObject.h"
#include "platform/objects/QelKvoGraph.h"
#include "platform/objects/QelRootSharedDataKvo.h"

namespace {

// Tags from here on are never taken over from outside, so that a file can't use up the range.
constexpr unsigned kFirstRefusedTag = 0xF0000000;

template <class Visit>
void ForEach(QelKvoObject* first, const QelKvoContainer& container, Visit visit) {
  QelKvoObject* object = first;
  while (object) {
    visit(*object);
    object = container.GetNextInternal(object);
    if (object == first) break;
  }
}

}  // namespace

// One removal: what goes is deleted at its end, so that objects that give back their links never touch freed
// memory. A removal that starts inside another one joins it.
class QelKvoContainer::RemovalScope {
 public:
  explicit RemovalScope(QelRootSharedDataKvo& data)
      : data_(data), outer_(static_cast<RemovalScope*>(data.removal_)) {
    if (!outer_) data.removal_ = this;
  }
  ~RemovalScope() {
    if (outer_) return;
    data_.removal_ = nullptr;
    for (QelKvoObject* object : removed) delete object;
  }
  RemovalScope(const RemovalScope&) = delete;
  RemovalScope& operator=(const RemovalScope&) = delete;

  RemovalScope& Outermost() { return outer_ ? *outer_ : *this; }

  std::vector<QelKvoObject*> removed;

 private:
  QelRootSharedDataKvo& data_;
  RemovalScope* outer_;
};

QelKvoContainer::QelKvoContainer(QelRootSharedDataKvo* sharedData) : sharedData_(sharedData) {
  SetFlag(QelKvoFlagInterfaceOutOfLine, true);
}

const QelMetaClass& QelKvoContainer::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelKvoObject::MetaObject(),
                                 sizeof(QelKvoContainer));
  return meta;
}

const QelMetaClass& QelKvoContainer::GetMetaObject() const { return MetaObject(); }

QelKvoContainer* QelKvoContainer::GetContainer(const QelIKvoObject* factoryOrObject, QelKvoMode mode) {
  const QelKvoObject* const object = GetImplKvo(factoryOrObject);
  const QelKvoContainer* const container = object ? object->GetOwningContainer() : nullptr;
  return container ? container->GetHandle(mode) : nullptr;
}

QelIKvoObject* QelKvoContainer::GetContainerInterface() const {
  return interface_ && interface_->GetInterfaceCount() > 0 ? interface_ : nullptr;
}

void QelKvoContainer::SetContainerInterface(QelIKvoObject* itf) {
  DetachInterface();
  interface_ = itf;
}

void QelKvoContainer::DetachInterface() noexcept {
  if (interface_) interface_->Detach();
  interface_ = nullptr;
}

// --- Objects

void QelKvoContainer::Insert(QelKvoObject*& ring, QelKvoObject* object) noexcept {
  if (ring) {
    object->next_ = ring;
    object->previous_ = ring->previous_;
    object->previous_->next_ = object;
    ring->previous_ = object;
  } else {
    ring = object->next_ = object->previous_ = object;
  }
}

void QelKvoContainer::TakeOut(QelKvoObject*& ring, QelKvoObject* object) noexcept {
  object->previous_->next_ = object->next_;
  object->next_->previous_ = object->previous_;
  if (ring == object) ring = object->next_ == object ? nullptr : object->next_;
  object->next_ = object->previous_ = nullptr;
}

void QelKvoContainer::SetContainerImpl(QelKvoObject* object) {
  if (!sharedData_ || !object || object->state_ != State::Unbound) return QelKvonull();
  object->container_ = GetHandle(QelKvoOrdinary);
  object->state_ = State::Unfinished;
  Insert(sharedData_->unfinished_, object);
}

std::unordered_map<unsigned, QelKvoObject*>& QelKvoContainer::GetQuickTags() const {
  if (!sharedData_->quickTags_) {
    auto tags = std::make_unique<std::unordered_map<unsigned, QelKvoObject*>>();
    tags->reserve(sharedData_->objectCount_);
    ForEach(sharedData_->first_, *this,
            [&](QelKvoObject& object) { tags->emplace(object.GetTag(), &object); });
    sharedData_->quickTags_ = std::move(tags);
  }
  return *sharedData_->quickTags_;
}

unsigned QelKvoContainer::ChooseTag(const QelKvoObject* object, int giveTag) const {
  const unsigned own = object->GetTag();
  const unsigned last = sharedData_->lastTag_;
  if (giveTag == 0 && own != 0 && own < kFirstRefusedTag && (own > last || !GetQuickTags().contains(own)))
    return own;
  if (last == ~0u) {
    QelGeometricObjectsInternalError(0x20002).SetParameters(1, "Tag").Throw("QelKvoContainer", __LINE__);
  }
  return last + 1;
}

bool QelKvoContainer::Add(QelKvoObject* object, int giveTag) {
  if (!sharedData_ || !object) {
    QelKvonull();
    return false;
  }
  if (object->IsBeingDestroyed() || object->state_ == State::Inserted) return false;
  if (object->state_ == State::Unbound) SetContainerImpl(object);
  if (object->container_ != GetHandle(QelKvoOrdinary)) return false;

  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  const unsigned tag = ChooseTag(object, giveTag);
  if (sharedData_->incrementalData_) {
    QelKvoDynObject* const dynObject =
        object->GetDynObject() ? object->GetDynObject() : object->CreateDynObject();
    if (dynObject) dynObject->SetFlag(QelKvoDynFollowed, true);
  }
  if (sharedData_->quickTags_) sharedData_->quickTags_->emplace(tag, object);
  TakeOut(sharedData_->unfinished_, object);
  Insert(sharedData_->first_, object);
  object->tag_ = tag;
  object->state_ = State::Inserted;
  sharedData_->lastTag_ = std::max(sharedData_->lastTag_, tag);
  ++sharedData_->objectCount_;
  return true;
}

void QelKvoContainer::DeleteUnfinished(QelKvoObject* object) noexcept {
  if (!object || object->state_ == State::Inserted || object->state_ == State::Unbound) return QelKvonull();
  object->SelfDestruction();
  if (sharedData_ && object->next_) TakeOut(sharedData_->unfinished_, object);
  delete object;
}

QelKvoObject* QelKvoContainer::GetFirstInternal() const {
  return sharedData_ ? sharedData_->first_ : nullptr;
}

QelKvoObject* QelKvoContainer::GetNextInternal(const QelKvoObject* object) const {
  return object ? object->next_ : nullptr;
}

QelKvoObject* QelKvoContainer::GetPreviousInternal(const QelKvoObject* object) const {
  return object ? object->previous_ : nullptr;
}

unsigned QelKvoContainer::GetObjectCount() const { return sharedData_ ? sharedData_->objectCount_ : 0; }

QelGeometry* QelKvoContainer::GetNextChild(const QelGeometry* previous, QelGeometricType typeCode,
                                           int) const {
  QelKvoObject* const first = GetFirstInternal();
  QelKvoObject* object = first;
  if (previous) {
    const QelKvoObject* const before = GetImplKvo(previous);
    if (!before || before->state_ != State::Inserted || before->container_ != GetHandle(QelKvoOrdinary)) {
      return nullptr;
    }
    object = before->next_ == first ? nullptr : before->next_;
  }
  while (object) {
    QelIKvoObject* const itf = object->GetInterface();
    if (itf && object->IsATypeOf(QelGeometry::TypeCode) && object->IsATypeOf(typeCode)) {
      return static_cast<QelGeometry*>(itf);
    }
    object = object->next_ == first ? nullptr : object->next_;
  }
  return nullptr;
}

QelIKvoObject* QelKvoContainer::FindObjectFromTag(unsigned tag, QelGeometricType typeCode) const {
  if (!sharedData_ || tag == 0) return nullptr;
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  const auto& tags = GetQuickTags();
  const auto found = tags.find(tag);
  if (found == tags.end()) return nullptr;
  const QelKvoObject* const object = found->second;
  return typeCode <= 1 || object->IsATypeOf(typeCode) ? object->GetInterface() : nullptr;
}

void QelKvoContainer::FindObjectsFromTag(int count, const unsigned* tags,
                                         QelListPtrQelIKvoObject& objects) const {
  objects.RemoveAll();
  if (count > 0 && !tags) return QelKvonull();
  for (int i = 0; i < count; ++i) objects.Append(FindObjectFromTag(tags[i]));
}

void QelKvoContainer::QuickTagClose() const {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (sharedData_) sharedData_->quickTags_.reset();
}

bool QelKvoContainer::HasQuickTags() const { return sharedData_ && sharedData_->quickTags_; }

int QelKvoContainer::GetOldestElem(const QelGeometry* first, const QelGeometry* second) const {
  const QelKvoObject *const a = GetImplKvo(first), *const b = GetImplKvo(second);
  const QelKvoContainer* const own = GetHandle(QelKvoOrdinary);
  if (!a || !b || a == b || a->container_ != own || b->container_ != own) return 0;
  return a->GetSerial() < b->GetSerial() ? 1 : 2;
}

// --- Removal

// An ordinary object that only this one uses, and that uses it: a surface's own curve.
bool QelKvoContainer::IsHeldAloneBy(const QelKvoObject* user, const QelKvoObject* object) {
  if (user->IsExplicit() || user->IsRemovalRefused() || user->state_ != State::Inserted ||
      user->container_ != object->container_ || user->anonymousUses_ > 0 || !user->firstUser_) {
    return false;
  }
  for (const QelKvoLink* link = user->firstUser_; link; link = link->nextOfTarget) {
    if (link->holder != object && link->holder != user) return false;
  }
  return true;
}

bool QelKvoContainer::HasOutsideUser(const QelKvoObject* object) {
  if (object->anonymousUses_ > 0) return true;
  for (const QelKvoLink* link = object->firstUser_; link; link = link->nextOfTarget) {
    if (link->holder != object && !IsHeldAloneBy(link->holder, object)) return true;
  }
  return false;
}

bool QelKvoContainer::MayGoAsHelper(const QelKvoObject* object) const {
  if (object->IsBeingDestroyed() || object->IsRemovalRefused() || object->state_ != State::Inserted ||
      object->container_ != GetHandle(QelKvoOrdinary)) {
    return false;
  }
  return object->IsRemovable() ||
         (GetReleaseReference() && sharedData_->explicitFactory_ != 0 && !object->IsExplicit());
}

void QelKvoContainer::Remove(QelKvoObject* object, RemovalScope& scope) {
  std::vector<QelKvoObject*>& removed = scope.Outermost().removed;
  std::vector<QelKvoObject*> pending{object};
  std::unordered_set<const QelKvoObject*> retried;
  for (bool isAsked = true; !pending.empty(); isAsked = false) {
    QelKvoObject* const next = pending.back();
    pending.pop_back();
    if (!isAsked && (!MayGoAsHelper(next) || HasOutsideUser(next))) {
      // A surface that waits for its removal may have waited for the last user of a curve that it keeps.
      for (const QelKvoLink* link = next->firstLink_; link; link = link->nextOfHolder) {
        QelKvoObject* const keeper = link->target;
        if (keeper && keeper != next && keeper->IsRemovable() && !retried.contains(keeper) &&
            keeper->IsUserOf(next)) {
          retried.insert(keeper);
          pending.push_back(keeper);
        }
      }
      continue;
    }
    for (const QelKvoLink* link = next->firstLink_; link; link = link->nextOfHolder) {
      if (link->target && link->target != next) pending.push_back(link->target);
    }
    // What still uses the object lives for it alone, and goes with it.
    for (const QelKvoLink* link = next->firstUser_; link; link = link->nextOfTarget)
      link->holder->SetRemovable(true);
    removed.push_back(next);
    try {
      Callback(next->GetInterface(), QelKvoRemoved);
    } catch (...) {
      qelkvoerror();  // the removal goes on: half of it would leave dead links
    }
    next->SetFlag(QelKvoFlagBeingDestroyed, true);
    next->GiveBack();
    next->state_ = State::Removed;
    TakeOut(sharedData_->first_, next);
    --sharedData_->objectCount_;
    sharedData_->globalReferences_.erase(next);
    if (sharedData_->quickTags_) sharedData_->quickTags_->erase(next->tag_);
  }
}

bool QelKvoContainer::RemovingObject(QelKvoObject* object) {
  if (!sharedData_ || !object || object->IsBeingDestroyed() || object->IsRemovalRefused() ||
      object->state_ != State::Inserted || object->container_ != GetHandle(QelKvoOrdinary)) {
    return false;
  }
  if (HasOutsideUser(object)) {
    object->SetMode(QelKvoOrdinary);
    object->SetRemovable(true);
    return false;
  }
  RemovalScope scope(*sharedData_);
  Remove(object, scope);
  return true;
}

void QelKvoContainer::RemoveAllContents(int closing) {
  if (!sharedData_) return;
  std::vector<QelKvoObject*> objects;
  objects.reserve(sharedData_->objectCount_);
  for (QelKvoObject* ring : {sharedData_->first_, sharedData_->unfinished_}) {
    ForEach(ring, *this, [&](QelKvoObject& object) { objects.push_back(&object); });
  }
  for (QelKvoObject* object : objects) object->SetFlag(QelKvoFlagBeingDestroyed, true);
  for (auto object = objects.rbegin(); object != objects.rend(); ++object) {
    if ((*object)->state_ != State::Removed) (*object)->GiveBack();
    (*object)->state_ = State::Removed;
  }
  sharedData_->first_ = sharedData_->unfinished_ = nullptr;
  sharedData_->objectCount_ = 0;
  sharedData_->globalReferences_.clear();
  sharedData_->datums_.clear();
  QuickTagClose();
  for (QelKvoObject* object : objects) delete object;
  if (closing != 0) ForgetSharedData();
}

void QelKvoContainer::RemoveTogether(const std::vector<QelKvoObject*>& objects) noexcept {
  for (QelKvoObject* const object : objects) object->SetFlag(QelKvoFlagBeingDestroyed, true);
  for (auto object = objects.rbegin(); object != objects.rend(); ++object) {
    if ((*object)->state_ != State::Removed) (*object)->GiveBack();
  }
  for (QelKvoObject* const object : objects) {
    if (sharedData_ && object->state_ == State::Inserted) {
      TakeOut(sharedData_->first_, object);
      --sharedData_->objectCount_;
      sharedData_->globalReferences_.erase(object);
    } else if (sharedData_ && object->next_) {
      TakeOut(sharedData_->unfinished_, object);
    }
    object->state_ = State::Removed;
  }
  QuickTagClose();
  for (QelKvoObject* const object : objects) delete object;
}

void QelKvoContainer::CleanNewerUnused(int mode) {
  if (!sharedData_ || sharedData_->explicitFactory_ == 0 || sharedData_->cleaning_) return;
  std::vector<QelKvoObject*> needed, ordinary;
  ForEach(sharedData_->first_, *this,
          [&](QelKvoObject& object) { (object.IsExplicit() ? needed : ordinary).push_back(&object); });
  std::unordered_set<const QelKvoObject*> reached(needed.begin(), needed.end());
  const auto reach = [&](QelKvoObject* object) {
    if (object && reached.insert(object).second) needed.push_back(object);
  };
  QelListPtrQelIKvoObject links;
  while (!needed.empty()) {
    const QelKvoObject* const object = needed.back();
    needed.pop_back();
    for (const QelKvoLink* link = object->firstLink_; link; link = link->nextOfHolder) reach(link->target);
    object->GetAllLinks(links);
    for (const QelIKvoObject* link : links) reach(GetImplKvo(link));
  }
  struct Cleaning {
    explicit Cleaning(bool& flag) : flag_(flag) { flag_ = true; }
    ~Cleaning() { flag_ = false; }
    bool& flag_;
  } const cleaning(sharedData_->cleaning_);
  RemovalScope scope(*sharedData_);  // no object of the list is deleted before all are seen
  for (auto object = ordinary.rbegin(); object != ordinary.rend(); ++object) {
    if (reached.contains(*object) || (mode == 1 && (*object)->GetStreamOrigin() != QelKvoMadeInMemory))
      continue;
    RemovingObject(*object);
  }
}

bool QelKvoContainer::IsCleaningNewerUnused() const { return sharedData_ && sharedData_->cleaning_; }

int QelKvoCleanNewerUnused(const QelKvoObject* object) {
  const QelKvoContainer* const container = object ? object->GetOwningContainer() : nullptr;
  return container && container->IsCleaningNewerUnused() ? 1 : 0;
}

// --- Events

void QelKvoContainer::SetCallback(QelKvoCallback callback, void* context) {
  if (!sharedData_) return;
  sharedData_->callback_ = callback;
  sharedData_->callbackContext_ = context;
}

void QelKvoContainer::Callback(QelIKvoObject* object, int what) const {
  if (sharedData_ && sharedData_->callback_)
    sharedData_->callback_(object, what, sharedData_->callbackContext_);
}

void QelKvoContainer::SubscribeEvent(int kind, QelKvoEventExtrapolation* subscriber) {
  if (!subscriber) return UnsubscribeEvent(kind);
  if (!sharedData_) return;
  sharedData_->subscribers_[kind] = subscriber;
  GetHandle(QelKvoOrdinary)->SetFlag(QelKvoFlagHasSubscribers, true);
}

void QelKvoContainer::UnsubscribeEvent(int kind) {
  if (!sharedData_) return;
  sharedData_->subscribers_.erase(kind);
  GetHandle(QelKvoOrdinary)->SetFlag(QelKvoFlagHasSubscribers, !sharedData_->subscribers_.empty());
}

QelKvoEventExtrapolation* QelKvoContainer::isSubscribedOn(int kind) const {
  if (!sharedData_) return nullptr;
  const auto found = sharedData_->subscribers_.find(kind);
  return found == sharedData_->subscribers_.end() ? nullptr : found->second;
}

// --- Applications' holds

bool QelKvoContainer::CountGlobalReference(const QelKvoObject* object, int step) {
  if (!sharedData_) return false;
  auto& references = sharedData_->globalReferences_;
  if (step > 0) return ++references[object] > 0;
  const auto found = references.find(object);
  if (found == references.end()) return false;
  if (--found->second == 0) references.erase(found);
  return true;
}

bool QelKvoContainer::HasKvoGlobalAddRef() const {
  return sharedData_ && !sharedData_->globalReferences_.empty();
}

unsigned QelKvoContainer::KvoGlobalAddRef_GetUseCount(const QelIKvoObject* object) const {
  if (!sharedData_) return 0;
  const auto found = sharedData_->globalReferences_.find(GetImplKvo(object));
  return found == sharedData_->globalReferences_.end() ? 0 : found->second;
}

// --- Walks

void QelKvoContainer::PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  ForEach(GetFirstInternal(), *this, [&](QelKvoObject& object) {
    if (object.GetTrueUseCount() == 0) object.StartQuery(from, manager);
  });
}

void QelKvoContainer::InitTransactionBit(int) {
  ForEach(GetFirstInternal(), *this, [](QelKvoObject& object) { object.SetPersistenceMarked(false); });
}

void QelKvoContainer::ComputePersistentObjectsForStream(QelKvoStream& context, int mode) {
  if (!sharedData_) return;
  for (const auto& [id, datum] : sharedData_->datums_) {
    if (QelKvoObject* const object = GetImplKvo(datum))
      object->ComputePersistentObjectsForStream(context, mode);
  }
}

void QelKvoContainer::GetAllDependancies(const QelListPtrQelIKvoObject& objects,
                                         QelListPtrQelIKvoObject& result) {
  result.RemoveAll();
  // Depth first, with a stack of our own: an object is listed when all that it needs has been.
  struct Visit {
    QelIKvoObject* object;
    QelListPtrQelIKvoObject links;
    int done = 0;
  };
  std::unordered_set<const QelIKvoObject*> visited, needed;
  std::vector<Visit> stack;
  const auto enter = [&](QelIKvoObject* object) {
    if (!object || object->IsNull() || !visited.insert(object).second) return;
    stack.push_back({object, {}});
    object->GetAllLinks(stack.back().links);
  };
  std::vector<QelIKvoObject*> finished;
  for (QelIKvoObject* root : objects) {
    enter(root);
    while (!stack.empty()) {
      Visit& visit = stack.back();
      if (visit.done < visit.links.Size()) {
        QelIKvoObject* const link = visit.links[++visit.done];
        needed.insert(link);
        enter(link);  // may move the stack
      } else {
        finished.push_back(visit.object);
        stack.pop_back();
      }
    }
  }
  for (QelIKvoObject* object : finished) {
    if (needed.contains(object)) result.Append(object);
  }
}

void QelKvoContainer::FillGraphWithAllObjects(QelKvoGraph& graph) const {
  ForEach(GetFirstInternal(), *this, [&](const QelKvoObject& object) {
    if (QelIKvoObject* const itf = object.GetInterface()) graph.AddNode(itf);
  });
  QelListPtrQelIKvoObject links;
  ForEach(GetFirstInternal(), *this, [&](const QelKvoObject& object) {
    QelIKvoObject* const itf = object.GetInterface();
    if (!itf) return;
    object.GetAllLinks(links);
    for (QelIKvoObject* link : links) graph.AddEdge(itf, link);
  });
}

// --- Datum objects and services

QelGeometry* QelKvoContainer::GetDatum(int id) const {
  if (!sharedData_) return nullptr;
  const auto found = sharedData_->datums_.find(id);
  return found == sharedData_->datums_.end() ? nullptr : found->second;
}

void QelKvoContainer::SetDatum(int id, QelGeometry* datum) {
  if (!sharedData_) return;
  if (QelKvoObject* const former = GetImplKvo(GetDatum(id))) former->SetFlag(QelKvoFlagRemovalRefused, false);
  sharedData_->datums_.erase(id);
  QelKvoObject* const object = GetImplKvo(datum);
  if (!object || object->container_ != GetHandle(QelKvoOrdinary)) return;
  sharedData_->datums_[id] = datum;
  object->SetFlag(QelKvoFlagRemovalRefused, true);
}

void QelKvoContainer::StartIncrementalStream() {
  if (!sharedData_ || sharedData_->incrementalData_) return;
  sharedData_->incrementalData_ = std::make_unique<QelKvoIncrementalData>();
  ForEach(GetFirstInternal(), *this, [](QelKvoObject& object) {
    QelKvoDynObject* const dynObject =
        object.GetDynObject() ? object.GetDynObject() : object.CreateDynObject();
    if (dynObject) dynObject->SetFlag(QelKvoDynFollowed, true);
  });
}

void QelKvoContainer::SetExtKvoReplay(void* replay) {
  if (sharedData_) sharedData_->SetReplay(replay);
}

void QelKvoContainer::SetQelKvoChain(void* chain) {
  if (sharedData_) sharedData_->SetChain(chain);
}
