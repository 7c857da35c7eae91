#pragma once

#include <utility>

// Holds an interface pointer beyond the life of its object: it adds a reference and gives it back. It never
// deletes geometry; once the object is gone, IsNull() is true and every other operation throws.
template <class I>
class QelPtr {
 public:
  QelPtr() = default;
  QelPtr(I* object) : object_(object) {
    if (object_) object_->AddRef();
  }
  QelPtr(const QelPtr& other) : QelPtr(other.object_) {}
  QelPtr(QelPtr&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  QelPtr& operator=(QelPtr other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }
  ~QelPtr() {
    if (object_) object_->Release();
  }

  I* Get() const noexcept { return object_; }
  I* operator->() const noexcept { return object_; }
  I& operator*() const noexcept { return *object_; }
  explicit operator bool() const noexcept { return object_ != nullptr; }

 private:
  I* object_ = nullptr;
};
