#pragma once

#include <functional>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/objects/QelKvoLink.h"

// Who uses whom. Each object has one of these: it knows what the object uses, and who uses the object.
//
// A curve on a surface depends on that surface: it subscribes to it, and is told when the surface changes. A
// use is recorded once and found from both sides, so that it can be dropped twice, dropped as another kind,
// or forgotten, without harm. Uses without a record are anonymous: those by applications.
//
// The use count is the number of uses of the object, of any kind. While it isn't 0, a removal leaves the
// object where it is. Only the curves that a surface keeps don't hold it: they go with it.
//
// Dependences never form a circle, with one exception that is no dependence: a surface keeps some of the
// curves that lie on it. Below each object hangs a chain of others, and the length of the longest is the
// object's depth.
class QEL_EXPORT QelKvoUses {
 public:
  explicit QelKvoUses(QelKvoObject& owner) : _owner(owner) {}
  ~QelKvoUses() { End(); }
  QelKvoUses(const QelKvoUses&) = delete;
  QelKvoUses& operator=(const QelKvoUses&) = delete;

  // --- Who uses the owner
  QelKvoLinkChain<&QelKvoLink::nextOfTarget> GetUsers() const {
    return QelKvoLinkChain<&QelKvoLink::nextOfTarget>(_firstUser);
  }
  unsigned GetCount() const { return _count; }
  unsigned GetAnonymousCount() const { return _anonymousCount; }
  void AddAnonymous();
  void DropAnonymous();

  // --- What the owner uses
  QelKvoLinkChain<&QelKvoLink::nextOfHolder> GetTargets() const {
    return QelKvoLinkChain<&QelKvoLink::nextOfHolder>(_firstTarget);
  }
  // A surface keeps some of the curves that lie on it, but doesn't depend on them.
  bool Keeps(const QelKvoObject* curve) const;
  // One use more; without memory for it nothing changes.
  void Add(QelIKvoObject* target, int kind);
  // One use less: of the given kind, else of any.
  void Drop(const QelIKvoObject* target, int kind) noexcept;
  void DropAll() noexcept;
  // Adds the new target, then drops the old one; either can be null. The owner itself is input error
  // QelErrorNotAbove, a target at the end of too long a chain QelErrorOutOfRange, and one whose removal a
  // callback hears of just now QelGeoObInError "GeoObInInvalidPointer"; then nothing changes.
  void Exchange(QelIKvoObject* newTarget, QelIKvoObject* oldTarget, int kind);

  // --- Chains
  // Evaluation and copies go down the chain by recursion, so nothing may depend on an object as deep as this.
  // Real models stay far below.
  static constexpr unsigned kMaxDepth = 1000;
  unsigned GetDepth() const { return _depth; }
  // The owner and all that it depends on, directly or not, each once.
  std::vector<const QelKvoObject*> GetNeededObjects() const;
  // Input error QelErrorNotAbove when the target depends on the owner: the two could never be evaluated
  // through each other.
  void RefuseCircle(const QelIKvoObject* target) const;

  // --- Notices
  // Raises the stamp of everything that depends on the owner, and makes it forget what it computed. With
  // trimsOnly only those are told that subscribed to changes of the limits. Each is told once, those next to
  // the owner first. Needs no memory, so a change that was made is always told.
  void Tell(bool trimsOnly) const;
  // Visits everything that depends on the owner by such a subscription or a stronger one, each object once,
  // those next to the owner first. Needs no memory; a visit must not change who uses whom. The first error of
  // a visit is thrown when all are done.
  void ForEachDependent(int kind, const std::function<void(QelKvoObject&)>& visit) const;

  // The owner dies: its uses end, and its users keep records of a dead target.
  void End() noexcept;

 private:
  static bool IsKept(const QelKvoLink& link);
  bool LiesOn(const QelKvoObject* other) const;
  static void TakeOffTarget(QelKvoLink& link) noexcept;
  static void Free(QelKvoLink* link) noexcept;

  QelKvoObject& _owner;
  QelKvoLink* _firstUser = nullptr;
  QelKvoLink* _firstTarget = nullptr;
  QelKvoLink* _lastTarget = nullptr;
  QelKvoObject* _nextToTell = nullptr;  // while users are told of a change
  unsigned _count = 0;
  unsigned _anonymousCount = 0;
  unsigned short _depth = 0;
};
