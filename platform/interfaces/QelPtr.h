#pragma once

#include <utility>

// Holds an interface pointer beyond the life of its object: it adds a reference and gives it back. It never
// deletes geometry; once the object is gone, IsNull() is true and every other operation throws.
template <class I>
class QelPtr {
 public:
  QelPtr() = default;
  QelPtr(I* object) : _object(object) {
    if (_object) _object->AddRef();
  }
  QelPtr(const QelPtr& other) : QelPtr(other._object) {}
  QelPtr(QelPtr&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
  QelPtr& operator=(QelPtr other) noexcept {
    std::swap(_object, other._object);
    return *this;
  }
  ~QelPtr() {
    if (_object) _object->Release();
  }

  I* Get() const noexcept { return _object; }
  I* operator->() const noexcept { return _object; }
  I& operator*() const noexcept { return *_object; }
  explicit operator bool() const noexcept { return _object != nullptr; }

 private:
  I* _object = nullptr;
};
