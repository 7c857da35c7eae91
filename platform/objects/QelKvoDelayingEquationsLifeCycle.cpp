/*
 * Keeps curves and surfaces locked for as long as the transaction object lives. An added object
 * gets one reference and one lock with the transaction as owner, and the destructor undoes both
 * for what the two vectors hold.
 */
#include "platform/objects/QelKvoDelayingEquationsLifeCycle.h"

#include <algorithm>

#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

// The interface is held, since the object can be removed before the transaction ends.
template <class I>
void AddAndLock(std::vector<I*>& held, I* object, const void* owner) {
  auto* const source = QelSourceOf(object);
  // An object without a source, or one already held, is skipped, so that the destructor owes
  // exactly one Unlock for an entry.
  if (!source || std::find(held.begin(), held.end(), object) != held.end()) return;
  held.push_back(object);
  object->AddRef();
  source->Lock(owner);
}

template <class I>
void UnlockAndRelease(const std::vector<I*>& held, const void* owner) {
  for (I* const object : held) {
    // The source is asked for again, as it can be gone by now. Release comes last because it can
    // end the object.
    if (auto* const source = QelSourceOf(object)) source->Unlock(owner);
    object->Release();
  }
}

}  // namespace

QelKvoDelayingEquationsLifeCycle::~QelKvoDelayingEquationsLifeCycle() {
  UnlockAndRelease(_curves, this);
  UnlockAndRelease(_surfaces, this);
}

void QelKvoDelayingEquationsLifeCycle::AddDelayingCurve(QelCurve* curve) { AddAndLock(_curves, curve, this); }

void QelKvoDelayingEquationsLifeCycle::AddDelayingSurface(QelSurface* surface) {
  AddAndLock(_surfaces, surface, this);
}
