#pragma once

// Locks a curve, surface or law while its equations are in use:
//   QelEquationLock lock(surface);
//   surface->GetEquation(1, 1, x, y, z);  // the surface's own, valid until the lock goes
// Implementation objects lock themselves the same way, also in their const operations.
template <class G>
class QelEquationLock {
 public:
  explicit QelEquationLock(const G* object) : _object(const_cast<G*>(object)) { _object->Lock(); }
  ~QelEquationLock() {
    if (!_object->IsNull()) _object->Unlock();
  }
  QelEquationLock(const QelEquationLock&) = delete;
  QelEquationLock& operator=(const QelEquationLock&) = delete;

 private:
  G* _object;
};
