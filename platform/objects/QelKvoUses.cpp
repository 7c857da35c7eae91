/*
 * Keeps the records of use between objects, each a link that hangs in two lists at once: the
 * holder's targets and the target's users. Exchange checks a new target and then calls Add and
 * Drop, which keep both lists and the target's count in step. Tell and ForEachDependent follow the
 * user lists upward, GetNeededObjects and RefuseCircle the target lists downward. End cuts a dying
 * owner out, but the links of its users stay with their holders until these drop them.
 */
#include "platform/objects/QelKvoUses.h"

#include <algorithm>
#include <exception>
#include <unordered_set>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelHeardObject.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoObject.h"

// --- Who uses the owner

void QelKvoUses::AddAnonymous() {
  ++_anonymousCount;
  ++_count;
}

void QelKvoUses::DropAnonymous() {
  // A drop too many is ignored, so the counts don't wrap round.
  if (_anonymousCount == 0) return;
  --_anonymousCount;
  --_count;
}

// --- What the owner uses

void QelKvoUses::Add(QelIKvoObject* itf, int kind) {
  QelKvoObject* const target = QelKvoObject::GetImplKvo(itf);
  // What isn't in the same container can go before the owner: then its interface must stay.
  const bool isForeign = !target || target->GetOwningContainer() != _owner.GetOwningContainer();
  auto* const link = new QelKvoLink{
      &_owner, target, itf, nullptr, nullptr, nullptr, static_cast<signed char>(kind), isForeign};
  // Matched by the Release in Free, by way of isHeld.
  if (isForeign) itf->AddRef();
  (_lastTarget ? _lastTarget->nextOfHolder : _firstTarget) = link;
  _lastTarget = link;
  if (!target) return;

  QelKvoUses& uses = target->_uses;
  // A new object stands on finished ones. Links made later, when it's used itself, may go round in a circle.
  if (kind != QelKvoPlainReference && _count == 0 && &uses != this && _depth <= uses._depth) {
    // One more than the deepest target so far: over targets of depth 2 and then 4 it becomes 3,
    // then 5. The cap keeps the sum within the field. Dropping a target doesn't lower it again.
    _depth = static_cast<unsigned short>(std::min(uses._depth + 1, 0xFFFF));
  }
  if (uses._firstUser) {
    // The first user's previousOfTarget points to the last one, so the new link goes to the end
    // without a walk.
    link->previousOfTarget = uses._firstUser->previousOfTarget;
    link->previousOfTarget->nextOfTarget = link;
    uses._firstUser->previousOfTarget = link;
  } else {
    link->previousOfTarget = link;
    uses._firstUser = link;
  }
  ++uses._count;
}

void QelKvoUses::Drop(const QelIKvoObject* itf, int kind) noexcept {
  const QelKvoObject* const target = QelKvoObject::GetImplKvo(itf);
  QelKvoLink *found = nullptr, *beforeFound = nullptr, *before = nullptr;
  for (QelKvoLink* link = _firstTarget; link; before = link, link = link->nextOfHolder) {
    if (target ? link->target != target : link->itf != itf) continue;
    // The first match is kept for want of a better one; a link of the right kind replaces it and
    // ends the search.
    if (!found || link->kind == kind) {
      found = link;
      beforeFound = before;
    }
    if (link->kind == kind) break;
  }
  if (!found) return;
  (beforeFound ? beforeFound->nextOfHolder : _firstTarget) = found->nextOfHolder;
  if (_lastTarget == found) _lastTarget = beforeFound;
  Free(found);
}

void QelKvoUses::TakeOffTarget(QelKvoLink& link) noexcept {
  QelKvoUses& uses = link.target->_uses;
  if (link.nextOfTarget) {
    // When the first link goes, this hands its pointer to the last one on to the new first.
    link.nextOfTarget->previousOfTarget = link.previousOfTarget;
  } else if (uses._firstUser != &link) {
    uses._firstUser->previousOfTarget = link.previousOfTarget;
  }
  (uses._firstUser == &link ? uses._firstUser : link.previousOfTarget->nextOfTarget) = link.nextOfTarget;
  --uses._count;
}

void QelKvoUses::Free(QelKvoLink* link) noexcept {
  // Before the Release, which can be the end of the target whose list is put right here.
  if (link->target) TakeOffTarget(*link);
  if (link->isHeld) link->itf->Release();
  delete link;
}

void QelKvoUses::DropAll() noexcept {
  while (QelKvoLink* const link = _firstTarget) {
    _firstTarget = link->nextOfHolder;
    Free(link);
  }
  _lastTarget = nullptr;
}

void QelKvoUses::Exchange(QelIKvoObject* newTarget, QelIKvoObject* oldTarget, int kind) {
  if (newTarget == oldTarget) return;
  if (newTarget) {
    const QelKvoObject* const target = QelKvoObject::GetImplKvo(newTarget);
    if (target == &_owner) {
      QelGeometricObjectsInputError(QelErrorNotAbove)
          .SetParameters(1, "SubscribeTo")
          .Explain(target->IsA(), ": the object can't stand on itself")
          .Throw("QelKvoUses", __LINE__);
    }
    if (target && QelHeardObject::Is(newTarget, QelKvoRemoved)) {
      QelGeoObInError(0, "GeoObInInvalidPointer")
          .SetParameters(1, target->IsA())
          .Throw("QelKvoUses", __LINE__);
    }
    if (target && target->_uses._depth >= kMaxDepth) {  // it could be saved, but not loaded again
      QelGeometricObjectsInputError(QelErrorOutOfRange)
          .SetParameters(1, "Chain of Links")
          .SetParameters(3, target->_uses._depth + 1, 0, kMaxDepth)
          .Explain("Chain of Links: ", target->_uses._depth + 1, " objects, must be no more than ", kMaxDepth)
          .Throw("QelKvoUses", __LINE__);
    }
    // Added before the old one goes: if there is no memory for the link, the old use still stands.
    Add(newTarget, kind);
  }
  if (oldTarget) Drop(oldTarget, kind);
}

void QelKvoUses::End() noexcept {
  DropAll();
  while (QelKvoLink* const link = _firstUser) {
    _firstUser = link->nextOfTarget;
    link->target = nullptr;
    // A held interface stays in the link, because Free still has to release it.
    if (!link->isHeld) link->itf = nullptr;
    link->nextOfTarget = link->previousOfTarget = nullptr;
  }
}

// --- Chains

bool QelKvoUses::LiesOn(const QelKvoObject* other) const {
  for (const QelKvoLink& link : GetTargets()) {
    if (link.target == other && link.kind == QelKvoSubscription) return true;
  }
  return false;
}

// True for a holder that subscribes to the limits of a target which itself subscribes to the
// holder. Leaving such links out cuts the circle in the walks. The link must still have its
// target.
bool QelKvoUses::IsKept(const QelKvoLink& link) {
  return link.kind == QelKvoTrimSubscription && link.target->_uses.LiesOn(link.holder);
}

bool QelKvoUses::Keeps(const QelKvoObject* curve) const {
  for (const QelKvoLink& link : GetTargets()) {
    if (link.target == curve && IsKept(link)) return true;
  }
  return false;
}

std::vector<const QelKvoObject*> QelKvoUses::GetNeededObjects() const {
  std::vector<const QelKvoObject*> needed{&_owner};
  std::unordered_set<const QelKvoObject*> known{&_owner};
  // By index, as push_back can move the vector while it is walked.
  for (std::size_t i = 0; i < needed.size(); ++i) {
    for (const QelKvoLink& link : needed[i]->_uses.GetTargets()) {
      const bool isDependence = link.target && link.kind >= QelKvoSubscription && !IsKept(link);
      if (isDependence && known.insert(link.target).second) needed.push_back(link.target);
    }
  }
  return needed;
}

void QelKvoUses::RefuseCircle(const QelIKvoObject* target) const {
  const QelKvoObject* const object = QelKvoObject::GetImplKvo(target);
  if (!_firstUser || !object) return;  // nothing depends on a new object
  const std::vector<const QelKvoObject*> needed = object->_uses.GetNeededObjects();
  if (std::find(needed.begin(), needed.end(), &_owner) == needed.end()) return;
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(2, "SubscribeTo", object->GetTag())
      .Explain(QelKvoName(target), ": stands on ", QelKvoName(_owner.GetInterface()),
               ", which would hold itself")
      .Throw("QelKvoUses", __LINE__);
}

// --- Notices

void QelKvoUses::Tell(bool trimsOnly) const {
  // After a change of limits alone the users keep their measures and drop just their caches.
  ForEachDependent(trimsOnly ? QelKvoTrimSubscription : QelKvoSubscription, [trimsOnly](QelKvoObject& user) {
    user.RaiseStamp();
    if (!trimsOnly) user.ForgetMeasures();
    user.DropCaches();
  });
}

void QelKvoUses::ForEachDependent(int least, const std::function<void(QelKvoObject&)>& visit) const {
  // A queue through the users themselves. The flag marks who is in it.
  _owner.SetFlag(QelKvoFlagIsTold, true);
  QelKvoObject *first = nullptr, *last = nullptr;
  // The owner isn't in the queue itself, so its successor is the first user queued; the loop ends
  // once nothing more was appended.
  for (const QelKvoObject* changed = &_owner; changed;
       changed = changed == &_owner ? first : changed->_uses._nextToTell) {
    for (const QelKvoLink& link : changed->_uses.GetUsers()) {
      QelKvoObject* const user = link.holder;
      if (link.kind < least || user->IsBeingDestroyed() || user->HasFlag(QelKvoFlagIsTold) || IsKept(link)) {
        continue;
      }
      user->SetFlag(QelKvoFlagIsTold, true);
      (last ? last->_uses._nextToTell : first) = user;
      last = user;
    }
  }
  _owner.SetFlag(QelKvoFlagIsTold, false);
  std::exception_ptr failure;
  while (QelKvoObject* const user = first) {
    // Taken out and unmarked before the visit, so a visit that throws leaves no mark behind.
    first = std::exchange(user->_uses._nextToTell, nullptr);
    user->SetFlag(QelKvoFlagIsTold, false);
    try {
      visit(*user);
    } catch (...) {
      if (!failure) failure = std::current_exception();  // the others hear of the change all the same
    }
  }
  if (failure) std::rethrow_exception(failure);
}
