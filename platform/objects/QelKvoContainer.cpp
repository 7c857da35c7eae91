/*
 * Manages the objects of a model in two circular, doubly linked rings of the shared data, one for
 * unfinished and one for inserted objects. SetContainerImpl puts an unbound object into the first
 * ring, and Add gives it a tag and moves it to the second. Removal follows the links between users
 * and what they use, and frees an object only after it has given back its own links. Objects
 * record the container's handle for ordinary mode, which is why membership is compared with that
 * handle. The other methods are searches, callbacks, bookkeeping of holds and datum objects, and
 * walks over the inserted ring.
 */
#include "platform/objects/QelKvoContainer.h"

#include <algorithm>
#include <mutex>
#include <unordered_set>
#include <utility>
#include <vector>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/objects/QelHeardObject.h"
#include "platform/objects/QelKvoDynObject.h"
#include "platform/objects/QelKvoGraph.h"
#include "platform/objects/QelOngoingWork.h"
#include "platform/objects/QelRootSharedDataKvo.h"

namespace {

// Visits each object of a ring once; null is an empty ring. The successor is read after the visit,
// so a visitor must not take out or delete the object it gets. The ring is closed, hence the stop
// when the walk is back at its start.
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

// Objects that may have to go, chained through themselves: removing needs no memory.
class QelKvoContainer::RemovalStack {
 public:
  // An object that waits already stays where it is.
  void Push(QelKvoObject* object) noexcept {
    if (object->_nextToRemove) return;
    // A link that isn't null is also the mark of waiting, so the bottom object can't have null
    // there. Pushing A and then B gives A -> A and B -> A; Pop answers B, then A, whose link to
    // itself leaves the stack empty.
    object->_nextToRemove = _last ? _last : object;  // the first leads to itself
    _last = object;
  }
  // Null when nothing is left.
  QelKvoObject* Pop() noexcept {
    QelKvoObject* const object = _last;
    if (!object) return nullptr;
    _last = object->_nextToRemove == object ? nullptr : object->_nextToRemove;
    object->_nextToRemove = nullptr;
    return object;
  }

 private:
  QelKvoObject* _last = nullptr;
};

// One removal: what goes is deleted at its end, so that objects that give back their links never touch freed
// memory. A removal that starts inside another one joins it.
class QelKvoContainer::RemovalScope {
 public:
  explicit RemovalScope(QelRootSharedDataKvo& data)
      : _data(data), _outer(static_cast<RemovalScope*>(data._removal)) {
    // An inner scope doesn't enter itself, so _outer is the outermost scope at any depth and
    // Delete reaches it in one step.
    if (!_outer) data._removal = this;
  }
  ~RemovalScope() {
    if (_outer) return;
    // Cleared before the deletions, so that a removal started by a destructor opens a scope of its
    // own instead of adding to the list that is being emptied.
    _data._removal = nullptr;
    while (_removed) delete std::exchange(_removed, _removed->_next);
  }
  RemovalScope(const RemovalScope&) = delete;
  RemovalScope& operator=(const RemovalScope&) = delete;

  // Takes over an object that is in no container any more.
  void Delete(QelKvoObject* object) noexcept {
    RemovalScope& outermost = _outer ? *_outer : *this;
    // _next is free for this chain because End has taken the object out of its ring.
    object->_next = std::exchange(outermost._removed, object);
  }

 private:
  QelKvoObject* _removed = nullptr;
  QelRootSharedDataKvo& _data;
  RemovalScope* _outer;
};

QelKvoContainer::QelKvoContainer(QelRootSharedDataKvo* sharedData) : _sharedData(sharedData) {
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
  // An interface whose count is 0 stays attached but isn't handed out.
  return _interface && _interface->GetInterfaceCount() > 0 ? _interface : nullptr;
}

void QelKvoContainer::SetContainerInterface(QelIKvoObject* itf) {
  DetachInterface();
  _interface = itf;
}

void QelKvoContainer::DetachInterface() noexcept {
  if (_interface) _interface->Detach();
  _interface = nullptr;
}

// --- Objects

void QelKvoContainer::Insert(QelKvoObject*& ring, QelKvoObject* object) noexcept {
  // The new object goes between the last one and the first, that is, to the end, while `ring`
  // keeps pointing to the oldest. RemoveAllContents and RemoveNewer rely on this when they start
  // at ring->_previous to meet the newest first.
  if (ring) {
    object->_next = ring;
    object->_previous = ring->_previous;
    object->_previous->_next = object;
    ring->_previous = object;
  } else {
    ring = object->_next = object->_previous = object;
  }
}

void QelKvoContainer::TakeOut(QelKvoObject*& ring, QelKvoObject* object) noexcept {
  object->_previous->_next = object->_next;
  object->_next->_previous = object->_previous;
  // A lone object is its own neighbour, which the test shows as long as its links aren't cleared
  // yet; the ring is then empty.
  if (ring == object) ring = object->_next == object ? nullptr : object->_next;
  object->_next = object->_previous = nullptr;
}

void QelKvoContainer::SetContainerImpl(QelKvoObject* object) {
  // Only an unbound object is taken, so that none can stand in two rings.
  if (!_sharedData || !object || object->_state != State::Unbound) return QelKvonull();
  object->_container = GetHandle(QelKvoOrdinary);
  object->_state = State::Unfinished;
  Insert(_sharedData->_unfinished, object);
}

std::unordered_map<unsigned, QelKvoObject*>& QelKvoContainer::GetQuickTags() const {
  // Built at the first question; from then on Add and End keep it up to date until QuickTagClose
  // drops it. It is filled as a local, so that running out of memory leaves no half-filled index
  // behind. The shared data must exist.
  if (!_sharedData->_quickTags) {
    auto tags = std::make_unique<std::unordered_map<unsigned, QelKvoObject*>>();
    tags->reserve(_sharedData->_objectCount);
    ForEach(_sharedData->_first, *this,
            [&](QelKvoObject& object) { tags->emplace(object.GetTag(), &object); });
    _sharedData->_quickTags = std::move(tags);
  }
  return *_sharedData->_quickTags;
}

// An object keeps the tag it brings if giveTag is 0 and the tag is free, isn't 0 and lies below
// kFirstRefusedTag. A tag above the last one counts as free without a look at the index, which
// spares building it. With last = 40, a permitted tag 55 stays, 12 stays unless another object has
// it, and otherwise the object gets 41.
unsigned QelKvoContainer::ChooseTag(const QelKvoObject* object, int giveTag) const {
  const unsigned own = object->GetTag();
  const unsigned last = _sharedData->_lastTag;
  if (giveTag == 0 && own != 0 && own < kFirstRefusedTag && (own > last || !GetQuickTags().contains(own)))
    return own;
  // The next number would wrap round to 0, which FindObjectFromTag treats as no tag.
  if (last == ~0u) ThrowNoMoreTags();
  return last + 1;
}

void QelKvoContainer::ThrowNoMoreTags() {
  QelGeometricObjectsInternalError(QelErrorBadData)
      .SetParameters(1, "Tag")
      .Throw("QelKvoContainer", __LINE__);
}

bool QelKvoContainer::Add(QelKvoObject* object, int giveTag) {
  if (!_sharedData || !object) return QelNoObject();
  if (object->IsBeingDestroyed() || object->_state == State::Inserted) return false;
  if (object->_state == State::Unbound) SetContainerImpl(object);
  // An object bound to another container is refused, because it stands in a ring of that one.
  if (object->_container != GetHandle(QelKvoOrdinary)) return false;

  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  const unsigned tag = ChooseTag(object, giveTag);
  // Once StartIncrementalStream has run, new objects need the mark that it gave to the existing
  // ones.
  if (_sharedData->_incrementalData) {
    QelKvoDynObject* const dynObject =
        object->GetDynObject() ? object->GetDynObject() : object->CreateDynObject();
    if (dynObject) dynObject->SetFlag(QelKvoDynFollowed, true);
  }
  // The last step that can throw. Below only links and numbers change, so a failure up to here
  // leaves the object in the unfinished ring with its old tag.
  if (_sharedData->_quickTags) _sharedData->_quickTags->emplace(tag, object);
  TakeOut(_sharedData->_unfinished, object);
  Insert(_sharedData->_first, object);
  object->_tag = tag;
  object->_state = State::Inserted;
  _sharedData->_lastTag = std::max(_sharedData->_lastTag, tag);
  ++_sharedData->_objectCount;
  return true;
}

void QelKvoContainer::DeleteUnfinished(QelKvoObject* object) noexcept {
  if (!object || object->_state == State::Inserted || object->_state == State::Unbound) return QelKvonull();
  RemoveWithUsers(object);
}

void QelKvoContainer::RemoveWithUsers(QelKvoObject* object) noexcept {
  object->SetFlag(QelKvoFlagBeingDestroyed, true);
  // Giving back its own links before looking for users breaks cycles: if A and B use each other, A
  // is no longer a user of B when B gets its turn. Users that belong to other shared data are left
  // alone.
  if (object->_state != State::Removed) object->GiveBack();
  const auto findUser = [&]() -> QelKvoObject* {
    // Searched from the start after each user, because the removal of one changes this list and
    // can take several with it.
    for (const QelKvoLink& link : object->GetUses().GetUsers()) {
      const QelKvoContainer* const home = link.holder->_container;
      if (home && home->_sharedData == _sharedData) return link.holder;
    }
    return nullptr;
  };
  while (QelKvoObject* const user = findUser()) RemoveWithUsers(user);  // gives back its links first
  End(object);
  delete object;
}

QelKvoObject* QelKvoContainer::GetFirstInternal() const {
  return _sharedData ? _sharedData->_first : nullptr;
}

QelKvoObject* QelKvoContainer::GetNextInternal(const QelKvoObject* object) const {
  return object ? object->_next : nullptr;
}

unsigned QelKvoContainer::GetObjectCount() const { return _sharedData ? _sharedData->_objectCount : 0; }

QelGeometry* QelKvoContainer::GetNextChild(const QelGeometry* previous, QelGeometricType typeCode,
                                           int) const {
  QelKvoObject* const first = GetFirstInternal();
  QelKvoObject* object = first;
  if (previous) {
    const QelKvoObject* const before = GetImplKvo(previous);
    // An object that was removed has no place in the ring, so the walk can't go on from it and
    // ends.
    if (!before || before->_state != State::Inserted || before->_container != GetHandle(QelKvoOrdinary)) {
      return nullptr;
    }
    object = before->_next == first ? nullptr : before->_next;
  }
  while (object) {
    QelIKvoObject* const itf = object->GetInterface();
    // Geometry is tested whatever typeCode asks for, since the cast below is only valid for it.
    if (itf && object->IsATypeOf(QelGeometry::TypeCode) && object->IsATypeOf(typeCode)) {
      return static_cast<QelGeometry*>(itf);
    }
    object = object->_next == first ? nullptr : object->_next;
  }
  return nullptr;
}

QelIKvoObject* QelKvoContainer::FindObjectFromTag(unsigned tag, QelGeometricType typeCode) const {
  if (!_sharedData || tag == 0) return nullptr;
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  const auto& tags = GetQuickTags();
  const auto found = tags.find(tag);
  if (found == tags.end()) return nullptr;
  const QelKvoObject* const object = found->second;
  // A typeCode of at most 1 accepts the object whatever its type is.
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
  if (_sharedData) _sharedData->_quickTags.reset();
}

int QelKvoContainer::GetOldestElem(const QelGeometry* first, const QelGeometry* second) const {
  const QelKvoObject *const a = GetImplKvo(first), *const b = GetImplKvo(second);
  const QelKvoContainer* const own = GetHandle(QelKvoOrdinary);
  // Objects that can't be compared give 0: null, twice the same, or one of another container.
  // Otherwise the answer is 1 or 2 for the older one. The serial number decides and not the tag,
  // since an object can bring its tag along.
  if (!a || !b || a == b || a->_container != own || b->_container != own) return 0;
  return a->GetSerial() < b->GetSerial() ? 1 : 2;
}

// --- Removal

// An ordinary object that only this one uses, and that uses it: a surface's own curve.
bool QelKvoContainer::IsHeldAloneBy(const QelKvoObject* user, const QelKvoObject* object) {
  // A user that is explicit, refuses removal, isn't inserted, lies in another container or has
  // anonymous holds lives for more than this object. One without users isn't held by the object
  // either.
  if (user->IsExplicit() || user->IsRemovalRefused() || user->_state != State::Inserted ||
      user->_container != object->_container || user->_uses.GetAnonymousCount() > 0 ||
      user->GetUses().GetUsers().IsEmpty()) {
    return false;
  }
  for (const QelKvoLink& link : user->GetUses().GetUsers()) {
    if (link.holder != object && link.holder != user) return false;
  }
  return true;
}

// Take a surface S and an ordinary curve C that use each other. If S is the only user of C, C is
// no outside user of S, and both can go. If an edge uses C as well, C counts as an outside user
// and S has to stay.
bool QelKvoContainer::HasOutsideUser(const QelKvoObject* object) {
  if (object->_uses.GetAnonymousCount() > 0) return true;
  for (const QelKvoLink& link : object->GetUses().GetUsers()) {
    if (link.holder != object && !IsHeldAloneBy(link.holder, object)) return true;
  }
  return false;
}

// Tells whether an object may go without being asked for. Either it carries the removable mark, or
// the container releases references, has an explicit factory and the object isn't explicit.
bool QelKvoContainer::MayGoAsHelper(const QelKvoObject* object) const {
  if (object->IsBeingDestroyed() || object->IsRemovalRefused() || object->_state != State::Inserted ||
      object->_container != GetHandle(QelKvoOrdinary)) {
    return false;
  }
  return object->IsRemovable() ||
         (GetReleaseReference() && _sharedData->_explicitFactory != 0 && !object->IsExplicit());
}

void QelKvoContainer::Remove(QelKvoObject* object, RemovalScope& scope, bool isAsked) noexcept {
  const QelOngoingWork work;  // after which other models let go what was used here
  RemovalStack pending;
  // A stack takes the place of recursion, so that long chains of uses don't deepen the calls. Only
  // the first object can be asked for; each later one has to pass the tests for helpers on its
  // own. If B uses F, F uses S and something else uses S too, then removing B takes F along, while
  // S stays.
  for (QelKvoObject* next = object; next; next = pending.Pop(), isAsked = false) {
    if (!isAsked && (!MayGoAsHelper(next) || HasOutsideUser(next))) {
      // A surface that waits for its removal may have waited for the last user of a curve that it keeps.
      for (const QelKvoLink& link : next->GetUses().GetTargets()) {
        if (link.target && link.target->IsRemovable() && link.target->GetUses().Keeps(next))
          pending.Push(link.target);
      }
      continue;
    }
    if (QelHeardObject::MustWait(*next)) {
      // LetGo acts only on objects with this mark, so it has to be set for a later attempt.
      next->SetRemovable(true);
      continue;
    }
    if (QelHeardObject::MustStay(*next)) continue;
    // Collected before GiveBack dissolves the links. Whether a target really goes is decided when
    // it is popped, after this user is out of its way.
    for (const QelKvoLink& link : next->GetUses().GetTargets()) {
      if (link.target && link.target != next && link.target->_container == next->_container)
        pending.Push(link.target);
    }
    // What still uses the object lives for it alone, and goes with it.
    for (const QelKvoLink& link : next->GetUses().GetUsers()) link.holder->SetRemovable(true);
    try {
      // Called before GiveBack, so that the receiver still finds the object with its links.
      Callback(next->GetInterface(), QelKvoRemoved);
    } catch (...) {
      qelkvoerror();  // the removal goes on: half of it would leave dead links
    }
    next->SetFlag(QelKvoFlagBeingDestroyed, true);
    next->GiveBack();
    End(next);
    scope.Delete(next);
  }
}

// True only when the object has left the container by the time of the return.
bool QelKvoContainer::RemovingObject(QelKvoObject* object) {
  if (!_sharedData || !object || object->IsBeingDestroyed() || object->IsRemovalRefused() ||
      object->_state != State::Inserted || object->_container != GetHandle(QelKvoOrdinary) ||
      QelHeardObject::MustStay(*object)) {
    return false;
  }
  if (QelHeardObject::MustWait(*object) || HasOutsideUser(object)) {
    // Too early to go: in ordinary mode and with the removable mark, the object can be taken
    // later, when its last outside user goes.
    object->SetMode(QelKvoOrdinary);
    object->SetRemovable(true);
    return false;
  }
  RemovalScope scope(*_sharedData);
  Remove(object, scope, true);
  // The state can still be read, because the object is deleted at the earliest when the scope
  // ends, after the result has been computed.
  return object->_state == State::Removed;
}

void QelKvoContainer::LetGo(QelKvoObject* object) noexcept {
  if (!object || !object->IsRemovable() || object->GetUses().GetAnonymousCount() > 0) return;
  QelKvoContainer* const container = object->_container;
  if (!container || !container->_sharedData) return;
  // Ongoing work gets the object to decide on at its end, so that nothing disappears while the
  // work runs. Without such work the object is tested as a helper at once, and an outside user
  // keeps it.
  if (QelOngoingWork* const work = QelOngoingWork::GetCurrent()) return work->LetGoAtEnd(*object);
  RemovalScope scope(*container->_sharedData);
  container->Remove(object, scope, false);
}

void QelKvoContainer::RemoveAllContents(int closing) {
  if (!_sharedData) return;
  const QelOngoingWork work;  // until all have given back what they used in other models
  // Copies of the starts, since the shared fields are cleared before the objects are deleted. The
  // passes are separate because objects of both rings can use each other: no object is freed until
  // every one has given back its links.
  QelKvoObject* const rings[] = {_sharedData->_unfinished, _sharedData->_first};
  for (QelKvoObject* const ring : rings)
    ForEach(ring, *this, [](QelKvoObject& object) { object.SetFlag(QelKvoFlagBeingDestroyed, true); });
  for (QelKvoObject* const ring : rings) {  // the newest first
    for (QelKvoObject* object = ring ? ring->_previous : nullptr; object; object = object->_previous) {
      if (object->_state != State::Removed) object->GiveBack();
      object->_state = State::Removed;
      if (object == ring) break;
    }
  }
  _sharedData->_first = _sharedData->_unfinished = nullptr;
  _sharedData->_objectCount = 0;
  _sharedData->_globalReferences.clear();
  _sharedData->_datums.clear();
  QuickTagClose();
  for (QelKvoObject* const ring : rings) {
    // Opens the ring, so that the deleting loop ends at null and needs no comparison with an
    // object that is already freed.
    if (ring) ring->_previous->_next = nullptr;
    for (QelKvoObject* object = ring; object;) delete std::exchange(object, object->_next);
  }
  if (closing != 0) ForgetSharedData();
}

// Takes an object out that gave back everything.
void QelKvoContainer::End(QelKvoObject* object) noexcept {
  // The state tells that an object stands in the inserted ring. For any other one, a _next that
  // isn't null tells that it stands in the unfinished ring.
  if (_sharedData && object->_state == State::Inserted) {
    TakeOut(_sharedData->_first, object);
    --_sharedData->_objectCount;
    // An entry left behind would have the address of a deleted object as its key.
    _sharedData->_globalReferences.erase(object);
    if (object->IsRemovalRefused())  // it goes with work that failed
      std::erase_if(_sharedData->_datums,
                    [&](const auto& datum) { return datum.second == object->_interface; });
    if (_sharedData->_quickTags) _sharedData->_quickTags->erase(object->_tag);
  } else if (_sharedData && object->_next) {
    TakeOut(_sharedData->_unfinished, object);
  }
  object->_state = State::Removed;
}

// Removes exactly the given objects. Users outside the list aren't looked for, so the caller has
// to know that there are none. The passes are separate because the objects can use each other.
void QelKvoContainer::RemoveTogether(std::span<QelKvoObject* const> objects) noexcept {
  for (QelKvoObject* const object : objects) object->SetFlag(QelKvoFlagBeingDestroyed, true);
  // Backwards, so that a user that stands behind what it uses lets go first.
  for (auto object = objects.rbegin(); object != objects.rend(); ++object) {
    if ((*object)->_state != State::Removed) (*object)->GiveBack();
  }
  for (QelKvoObject* const object : objects) End(object);
  for (QelKvoObject* const object : objects) delete object;
}

// Goes back from the end of the ring to the first object whose tag isn't greater than `tag`. With
// the tags 5, 8, 9 and the limit 6, it visits 9 and 8 and stops at 5. The objects are first all
// marked, then those still needed are unmarked, and the rest give back their links before any is
// deleted.
void QelKvoContainer::RemoveNewer(unsigned tag) noexcept {
  const auto forEachNewer = [&](auto visit) {  // the newest first; it may go while it is visited
    QelKvoObject* object = _sharedData && _sharedData->_first ? _sharedData->_first->_previous : nullptr;
    while (object && object->_tag > tag) {
      // Read before the visit, because the last pass deletes the object.
      QelKvoObject* const before = object == _sharedData->_first ? nullptr : object->_previous;
      visit(*object);
      object = before;
    }
  };
  forEachNewer([](QelKvoObject& object) { object.SetFlag(QelKvoFlagBeingDestroyed, true); });
  // What stays keeps what it uses.
  for (bool hasChanged = true; hasChanged;) {
    // An object that stays can make others stay, so the rounds go on until one changes nothing.
    // Say an old face uses the new surface S, and S uses a curve C that is newer still. The first
    // round meets C while S is marked, then unmarks S; the second one unmarks C.
    hasChanged = false;
    forEachNewer([&](QelKvoObject& object) {
      if (!object.IsBeingDestroyed()) return;
      bool stays = object._uses.GetAnonymousCount() > 0;
      for (const QelKvoLink& link : object._uses.GetUsers())
        stays = stays || !link.holder->IsBeingDestroyed();
      if (!stays) return;
      object.SetFlag(QelKvoFlagBeingDestroyed, false);
      object.SetRemovable(true);  // nobody asked for it: it goes with its last user
      hasChanged = true;
    });
  }
  forEachNewer([](QelKvoObject& object) {
    if (object.IsBeingDestroyed()) object.GiveBack();
  });
  forEachNewer([&](QelKvoObject& object) {
    if (!object.IsBeingDestroyed()) return;
    End(&object);
    delete &object;
  });
}

// Finds everything that explicit objects need, directly or through others, and asks for the
// removal of the rest, the newest first. Nothing happens without an explicit factory or while a
// cleaning is running already. Mode 1 spares the objects whose stream origin isn't
// QelKvoMadeInMemory.
void QelKvoContainer::CleanNewerUnused(int mode) {
  if (!_sharedData || _sharedData->_explicitFactory == 0 || _sharedData->_cleaning) return;
  std::vector<QelKvoObject*> needed, ordinary;
  ForEach(_sharedData->_first, *this,
          [&](QelKvoObject& object) { (object.IsExplicit() ? needed : ordinary).push_back(&object); });
  std::unordered_set<const QelKvoObject*> reached(needed.begin(), needed.end());
  const auto reach = [&](QelKvoObject* object) {
    // insert tells whether the object is new, so each one is followed once and cycles come to an
    // end.
    if (object && reached.insert(object).second) needed.push_back(object);
  };
  QelListPtrQelIKvoObject links;
  while (!needed.empty()) {
    const QelKvoObject* const object = needed.back();
    needed.pop_back();
    for (const QelKvoLink& link : object->GetUses().GetTargets()) reach(link.target);
    object->GetAllLinks(links);
    for (const QelIKvoObject* link : links) reach(GetImplKvo(link));
  }
  // Resets the flag on every way out, also after an exception; a flag left set would block all
  // later cleanings.
  struct Cleaning {
    explicit Cleaning(bool& flag) : _flag(flag) { _flag = true; }
    ~Cleaning() { _flag = false; }
    bool& _flag;
  } const cleaning(_sharedData->_cleaning);
  RemovalScope scope(*_sharedData);  // no object of the list is deleted before all are seen
  for (auto object = ordinary.rbegin(); object != ordinary.rend(); ++object) {
    if (reached.contains(*object) || (mode == 1 && (*object)->GetStreamOrigin() != QelKvoMadeInMemory))
      continue;
    // The answer doesn't matter: an object that went along with an earlier one is refused here
    // because of its flag.
    RemovingObject(*object);
  }
}

bool QelKvoContainer::IsCleaningNewerUnused() const { return _sharedData && _sharedData->_cleaning; }

int QelKvoCleanNewerUnused(const QelKvoObject* object) {
  const QelKvoContainer* const container = object ? object->GetOwningContainer() : nullptr;
  return container && container->IsCleaningNewerUnused() ? 1 : 0;
}

// --- Events

void QelKvoContainer::SetCallback(QelKvoCallback callback, void* context) {
  if (!_sharedData) return;
  _sharedData->_callback = callback;
  _sharedData->_callbackContext = context;
}

void QelKvoContainer::Callback(QelIKvoObject* object, int what) const {
  if (!_sharedData || !_sharedData->_callback) return;
  const QelHeardObject heard(object, what);
  _sharedData->_callback(object, what, _sharedData->_callbackContext);
}

void QelKvoContainer::SubscribeEvent(int kind, QelKvoEventExtrapolation* subscriber) {
  if (!subscriber) return UnsubscribeEvent(kind);
  if (!_sharedData) return;
  // There is one subscriber for each kind, so a new one replaces the former. The flag mirrors
  // whether any kind has a subscriber.
  _sharedData->_subscribers[kind] = subscriber;
  GetHandle(QelKvoOrdinary)->SetFlag(QelKvoFlagHasSubscribers, true);
}

void QelKvoContainer::UnsubscribeEvent(int kind) {
  if (!_sharedData) return;
  _sharedData->_subscribers.erase(kind);
  GetHandle(QelKvoOrdinary)->SetFlag(QelKvoFlagHasSubscribers, !_sharedData->_subscribers.empty());
}

QelKvoEventExtrapolation* QelKvoContainer::isSubscribedOn(int kind) const {
  if (!_sharedData) return nullptr;
  const auto found = _sharedData->_subscribers.find(kind);
  return found == _sharedData->_subscribers.end() ? nullptr : found->second;
}

// --- Applications' holds

bool QelKvoContainer::CountGlobalReference(const QelKvoObject* object, int step) {
  if (!_sharedData) return false;
  auto& references = _sharedData->_globalReferences;
  // Only the sign of step counts: above 0 adds one hold, anything else takes one away. The entry
  // goes with the last hold, so that an empty map means no holds at all, as HasKvoGlobalAddRef
  // expects. False tells that there was nothing to take away.
  if (step > 0) return ++references[object] > 0;
  const auto found = references.find(object);
  if (found == references.end()) return false;
  if (--found->second == 0) references.erase(found);
  return true;
}

bool QelKvoContainer::HasKvoGlobalAddRef() const {
  return _sharedData && !_sharedData->_globalReferences.empty();
}

unsigned QelKvoContainer::KvoGlobalAddRef_GetUseCount(const QelIKvoObject* object) const {
  if (!_sharedData) return 0;
  const auto found = _sharedData->_globalReferences.find(GetImplKvo(object));
  return found == _sharedData->_globalReferences.end() ? 0 : found->second;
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
  if (!_sharedData) return;
  for (const auto& [id, datum] : _sharedData->_datums) {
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
    // Each object enters the stack once, which also ends cycles of links.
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
        // The list counts from 1, hence the increment before the access. The link is copied
        // because `visit` may be invalid after enter.
        QelIKvoObject* const link = visit.links[++visit.done];
        needed.insert(link);
        enter(link);  // may move the stack
      } else {
        finished.push_back(visit.object);
        stack.pop_back();
      }
    }
  }
  // A root is listed only if something visited links to it. If root A links to B and B to C, the
  // objects finish as C, B, A, and the result is C, B.
  for (QelIKvoObject* object : finished) {
    if (needed.contains(object)) result.Append(object);
  }
}

void QelKvoContainer::FillGraphWithAllObjects(QelKvoGraph& graph) const {
  ForEach(GetFirstInternal(), *this, [&](const QelKvoObject& object) {
    if (QelIKvoObject* const itf = object.GetInterface()) graph.AddNode(itf);
  });
  QelListPtrQelIKvoObject links;
  // Edges need a second walk, because a link can lead to an object that stands further on in the
  // ring.
  ForEach(GetFirstInternal(), *this, [&](const QelKvoObject& object) {
    QelIKvoObject* const itf = object.GetInterface();
    if (!itf) return;
    object.GetAllLinks(links);
    for (QelIKvoObject* link : links) graph.AddEdge(itf, link);
  });
}

// --- Datum objects and services

QelGeometry* QelKvoContainer::GetDatum(int id) const {
  if (!_sharedData) return nullptr;
  const auto found = _sharedData->_datums.find(id);
  return found == _sharedData->_datums.end() ? nullptr : found->second;
}

void QelKvoContainer::SetDatum(int id, QelGeometry* datum) {
  if (!_sharedData) return;
  auto& datums = _sharedData->_datums;
  // The former datum may be removed again unless it stands under another id as well. Null or an
  // object of another container leaves the id empty.
  const QelGeometry* const former = GetDatum(id);
  datums.erase(id);
  const bool isStillOne =
      std::any_of(datums.begin(), datums.end(), [&](const auto& other) { return other.second == former; });
  if (QelKvoObject* const object = GetImplKvo(former)) object->SetFlag(QelKvoFlagRemovalRefused, isStillOne);
  QelKvoObject* const object = GetImplKvo(datum);
  if (!object || object->_container != GetHandle(QelKvoOrdinary)) return;
  datums[id] = datum;
  // Set after the former's flag was cleared, so that an object put under its own id again stays
  // protected.
  object->SetFlag(QelKvoFlagRemovalRefused, true);
}

void QelKvoContainer::StartIncrementalStream() {
  // A second call changes nothing. Objects without a QelKvoDynObject get one here to carry the
  // mark; those that come later get it in Add.
  if (!_sharedData || _sharedData->_incrementalData) return;
  _sharedData->_incrementalData = std::make_unique<QelKvoIncrementalData>();
  ForEach(GetFirstInternal(), *this, [](QelKvoObject& object) {
    QelKvoDynObject* const dynObject =
        object.GetDynObject() ? object.GetDynObject() : object.CreateDynObject();
    if (dynObject) dynObject->SetFlag(QelKvoDynFollowed, true);
  });
}

void QelKvoContainer::SetExtKvoReplay(void* replay) {
  if (_sharedData) _sharedData->SetReplay(replay);
}

void QelKvoContainer::SetQelKvoChain(void* chain) {
  if (_sharedData) _sharedData->SetChain(chain);
}
