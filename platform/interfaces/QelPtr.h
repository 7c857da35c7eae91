#pragma once

#include <utility>

// Holds an interface pointer beyond the life of its object: it adds a reference and gives it back. It never
// deletes geometry. Once the object is gone, the pointer is false, and the operations throw:
//   if (circle) circle->SetRadius(5);
// A factory that is held stays true after its model was closed, but refuses to create anything.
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
  explicit operator bool() const { return _object && !_object->IsNull(); }

 private:
  I* _object = nullptr;
};
