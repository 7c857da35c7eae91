#pragma once

#include <type_traits>

#include "platform/objects/QelIKvoObject.h"

// Locks a curve, surface or law while its equations are in use:
//   QelEquationLock lock(surface);
//   surface->GetEquation(1, 1, x, y, z);  // the surface's own, valid until the lock goes
// Implementation objects lock themselves the same way, also in their const operations.
//
// An interface is held, so that its object can be removed meanwhile. Then there is nothing left to unlock.
template <class G>
class QelEquationLock {
 public:
  explicit QelEquationLock(const G* object) : _object(const_cast<G*>(object)) {
    _object->Lock();
    if constexpr (kIsInterface) _object->AddRef();
  }
  ~QelEquationLock() {
    if (!_object->IsNull()) _object->Unlock();
    if constexpr (kIsInterface) _object->Release();
  }
  QelEquationLock(const QelEquationLock&) = delete;
  QelEquationLock& operator=(const QelEquationLock&) = delete;

 private:
  static constexpr bool kIsInterface = std::is_base_of_v<QelIKvoObject, G>;

  G* _object;
};
