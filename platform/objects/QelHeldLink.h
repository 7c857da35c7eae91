#pragma once

#include <vector>

#include "platform/framework/QelKvoMutex.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelSurfaceSource.h"

// When the locks on an object that was replaced are given back.
enum class QelHeldLocks {
  UntilLastUnlock,  // functions handed out before stay valid until then
  UntilReplaced,    // functions handed out before must not be evaluated any more
};

// A member for the curve or surface through which an object is evaluated. It subscribes the owner to that
// object, locks it as often as the owner is locked, and gives back exactly these locks.
//
// The owner calls Lock before its own lock count rises, and Unlock after that count has fallen and its own
// functions are gone; so no thread gets functions whose parts are being deleted. Its Clear calls Clear.
template <class I>
class QelHeldLink {
 public:
  explicit QelHeldLink(QelKvoObject* owner, QelHeldLocks rule = QelHeldLocks::UntilLastUnlock)
      : owner_(owner), rule_(rule) {}
  QelHeldLink(const QelHeldLink&) = delete;
  QelHeldLink& operator=(const QelHeldLink&) = delete;

  I* Get() const { return current_; }

  void Set(I* next, int kind = QelKvoTrimSubscription) {
    if (next == current_) return;
    owner_->RefuseCircle(next);
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    const bool keeps = locks_ > 0 && current_ && rule_ == QelHeldLocks::UntilLastUnlock;
    if (keeps) former_.reserve(former_.size() + 1);
    owner_->SubscribeTo(next, nullptr, kind);  // can throw; nothing has changed yet
    LockTimes(next, locks_);
    if (keeps) {
      former_.push_back({current_, locks_, kind_});
    } else {
      UnlockTimes(current_, locks_);
      owner_->SubscribeTo(nullptr, current_, kind_);
    }
    current_ = next;
    kind_ = kind;
  }

  void Lock() {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    LockTimes(current_, 1);
    ++locks_;
  }

  // One Unlock too many doesn't get through. While the owner is being destroyed, Clear gives the locks back.
  void Unlock() {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (locks_ == 0 || owner_->IsBeingDestroyed()) return;
    --locks_;
    UnlockTimes(current_, 1);
    if (locks_ == 0) DropFormer();
  }

  void Clear() {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    UnlockTimes(current_, locks_);
    locks_ = 0;
    DropFormer();
    owner_->SubscribeTo(nullptr, current_, kind_);
    current_ = nullptr;
  }

 private:
  struct Former {
    I* object;
    int locks;
    int kind;
  };

  void LockTimes(I* object, int times) const {
    auto* const source = times > 0 ? QelSourceOf(object) : nullptr;
    for (int i = 0; source && i < times; ++i) source->Lock(owner_);
  }
  void UnlockTimes(I* object, int times) const {
    auto* const source = times > 0 ? QelSourceOf(object) : nullptr;
    for (int i = 0; source && i < times; ++i) source->Unlock(owner_);
  }
  void DropFormer() {
    for (const Former& former : former_) {
      UnlockTimes(former.object, former.locks);
      owner_->SubscribeTo(nullptr, former.object, former.kind);
    }
    former_.clear();
  }

  QelKvoObject* owner_;
  I* current_ = nullptr;
  int kind_ = QelKvoTrimSubscription;
  int locks_ = 0;
  QelHeldLocks rule_;
  std::vector<Former> former_;  // replaced while the owner was locked
};
