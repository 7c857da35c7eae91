#pragma once

#include <cstddef>
#include <new>
#include <type_traits>

// Room for results that are written before they are read: to clear it first can take as long as to evaluate.
template <class T, std::size_t kCount>
class QelUnsetArray {
 public:
  operator T*() { return std::launder(reinterpret_cast<T*>(_memory)); }

 private:
  static_assert(std::is_trivially_copyable_v<T>);
  alignas(T) std::byte _memory[kCount * sizeof(T)];
};
