#pragma once

#include <type_traits>
#include <vector>

#include "platform/framework/QelKvoMutex.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelSurfaceSource.h"
#include "platform/objects/QelTransfoManager.h"

// When the locks on an object that was replaced are given back.
enum class QelHeldLocks {
  UntilLastUnlock,  // functions handed out before stay valid until then
  UntilReplaced,    // functions handed out before must not be evaluated any more
};

// A member for the curve or surface through which an object is evaluated. It subscribes the owner to that
// object, locks it as often as the owner is locked, and gives back exactly these locks.
//
// The owner calls Lock before its own lock count rises, and Unlock after that count has fallen and its own
// functions are gone; so no thread gets functions whose parts are being deleted. Its Clear calls Clear, its
// CopyFrom calls CopyFrom, and its Move3D asks FindMoved for what it holds from then on.
template <class I>
class QelHeldLink {
 public:
  explicit QelHeldLink(QelKvoObject* owner, QelHeldLocks rule = QelHeldLocks::UntilLastUnlock)
      : _owner(owner), _rule(rule) {}
  QelHeldLink(const QelHeldLink&) = delete;
  QelHeldLink& operator=(const QelHeldLink&) = delete;

  I* Get() const { return _current; }

  void Set(I* next, int kind = QelKvoTrimSubscription) {
    Set(next, kind, [] {});
  }
  // For a change of which more can fail: that is done while the former object is still held, and when it
  // throws, nothing has changed.
  template <class Rest>
  void Set(I* next, int kind, const Rest& rest) {
    if (next == _current) return rest();
    _owner->GetUses().RefuseCircle(next);
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    const bool keeps = _locks > 0 && _current && _rule == QelHeldLocks::UntilLastUnlock;
    if (keeps) _former.reserve(_former.size() + 1);
    _owner->SubscribeTo(next, nullptr, kind);  // can throw; nothing has changed yet
    try {
      rest();
    } catch (...) {
      _owner->SubscribeTo(nullptr, next, kind);
      throw;
    }
    LockTimes(next, _locks);
    if (keeps) {
      _former.push_back({_current, _locks, _kind});
    } else {
      UnlockTimes(_current, _locks);
      _owner->SubscribeTo(nullptr, _current, _kind);
    }
    _current = next;
    _kind = kind;
  }

  // --- Copies and motions of the owner

  // The owner takes over the definition of another object, which holds source: then it holds the image of
  // that. False, and nothing has changed, when there is none.
  bool CopyFrom(const QelHeldLink& source, QelCloneManager& manager) {
    QelIKvoObject* const image = manager.ReadImage(source._current);
    if (!image || !image->IsATypeOf(I::TypeCode)) return false;
    Set(static_cast<I*>(image), source._kind);
    return true;
  }

  // The owner is moved, in place or as a copy, and what it holds with it: answers the image that the owner
  // has to Set, and the map from parameters on the present object to parameters on the image, null when they
  // stay what they are. Without an image both are null.
  auto FindMoved(QelTransfoManager& manager) const {
    using Map = std::conditional_t<std::is_base_of_v<QelSurface, I>, QelMathTransformation2D,
                                   QelMathTransformation1D>;
    struct Moved {
      I* image = nullptr;
      const Map* map = nullptr;
    } moved;
    if constexpr (std::is_base_of_v<QelSurface, I>) {
      manager.ComputeUV(_current, moved.image, moved.map);
    } else {
      QelCurve* image = nullptr;
      manager.ComputeW(_current, image, moved.map);
      moved.image = static_cast<I*>(image);
    }
    return moved;
  }

  // --- Locks

  void Lock() {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    LockTimes(_current, 1);
    ++_locks;
  }

  // One Unlock too many doesn't get through. While the owner is being destroyed, Clear gives the locks back.
  void Unlock() {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (_locks == 0 || _owner->IsBeingDestroyed()) return;
    --_locks;
    UnlockTimes(_current, 1);
    if (_locks == 0) DropFormer();
  }

  void Clear() {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    UnlockTimes(_current, _locks);
    _locks = 0;
    DropFormer();
    _owner->SubscribeTo(nullptr, _current, _kind);
    _current = nullptr;
  }

 private:
  struct Former {
    I* object;
    int locks;
    int kind;
  };

  void LockTimes(I* object, int times) const {
    auto* const source = times > 0 ? QelSourceOf(object) : nullptr;
    for (int i = 0; source && i < times; ++i) source->Lock(_owner);
  }
  void UnlockTimes(I* object, int times) const {
    auto* const source = times > 0 ? QelSourceOf(object) : nullptr;
    for (int i = 0; source && i < times; ++i) source->Unlock(_owner);
  }
  void DropFormer() {
    for (const Former& former : _former) {
      UnlockTimes(former.object, former.locks);
      _owner->SubscribeTo(nullptr, former.object, former.kind);
    }
    _former.clear();
  }

  QelKvoObject* _owner;
  I* _current = nullptr;
  int _kind = QelKvoTrimSubscription;
  int _locks = 0;
  QelHeldLocks _rule;
  std::vector<Former> _former;  // replaced while the owner was locked
};
