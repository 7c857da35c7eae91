#pragma once

// Locks a curve, surface or law while its equations are in use:
//   QelEquationLock lock(surface);
//   surface->GetEquation(1, 1, x, y, z);  // valid until the lock goes
template <class G>
class QelEquationLock {
 public:
  explicit QelEquationLock(G* object) : object_(object) { object_->Lock(); }
  ~QelEquationLock() {
    if (!object_->IsNull()) object_->Unlock();
  }
  QelEquationLock(const QelEquationLock&) = delete;
  QelEquationLock& operator=(const QelEquationLock&) = delete;

 private:
  G* object_;
};
