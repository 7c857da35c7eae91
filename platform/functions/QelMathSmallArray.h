#pragma once

#include <algorithm>
#include <cstddef>
#include <type_traits>

// An array of plain values that needs no memory of its own up to N of them.
template <class T, int N>
class QelMathSmallArray {
  static_assert(std::is_trivially_copyable_v<T>);

 public:
  explicit QelMathSmallArray(int size = 0) { Resize(size); }
  QelMathSmallArray(int size, const T* values) : QelMathSmallArray(size) { std::copy_n(values, size, _data); }
  QelMathSmallArray(const QelMathSmallArray& other) : QelMathSmallArray(other._size, other._data) {}
  QelMathSmallArray& operator=(const QelMathSmallArray&) = delete;
  ~QelMathSmallArray() { Free(); }

  int Size() const { return _size; }
  const T* Data() const { return _data; }
  T* Data() { return _data; }
  const T& operator[](int i) const { return _data[i]; }
  T& operator[](int i) { return _data[i]; }
  const T* begin() const { return _data; }
  const T* end() const { return _data + _size; }

  // The values of an array that is known to have at most N.
  const T* Inside() const { return _local; }

  // Keeps the values that fit; new ones are zero.
  void Resize(int size) {
    if (size > std::max(_capacity, N)) {
      Move(new T[static_cast<std::size_t>(size)], _size);
      _capacity = size;
    } else if (size <= N && _data != _local) {
      Move(_local, size);
      _capacity = 0;
    }
    if (size > _size) std::fill(_data + _size, _data + size, T());
    _size = size;
  }

  std::size_t GetDynamicMemoryBytes() const { return _capacity * sizeof(T); }

 private:
  void Move(T* to, int count) {
    for (int i = 0; i < count; ++i) to[i] = _data[i];
    Free();
    _data = to;
  }
  void Free() {
    if (_data != _local) delete[] _data;
  }

  T* _data = _local;
  int _size = 0;
  int _capacity = 0;  // of an array outside, which more than N values need
  T _local[N];
};
