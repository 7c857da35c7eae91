#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

#include "platform/framework/QelExport.h"

QEL_EXPORT void QelMathReportIndex();

// True for an index from 0 to count - 1; any other is reported.
inline bool QelMathIsIndexIn(int index, int count) {
  if (index >= 0 && index < count) [[likely]]
    return true;
  QelMathReportIndex();
  return false;
}

// Values from index 0: what sets and grids have in common. A wrong index is reported, and
// nothing is read or written.
template <class T>
class QelMathIndexedValues {
 public:
  explicit QelMathIndexedValues(int count) : _values(static_cast<std::size_t>(std::max(count, 0))) {}

  int GetCount() const { return static_cast<int>(_values.size()); }
  // Keeps the values that remain, and the memory.
  void SetCount(int count) { _values.resize(static_cast<std::size_t>(std::max(count, 0))); }
  T* GetValues() { return _values.data(); }
  const T* GetValues() const { return _values.data(); }
  void Set(const T& value, int i) {
    if (QelMathIsIndexIn(i, GetCount())) _values[static_cast<std::size_t>(i)] = value;
  }
  void Get(int i, T& value) const {
    if (QelMathIsIndexIn(i, GetCount())) value = _values[static_cast<std::size_t>(i)];
  }

 private:
  std::vector<T> _values;
};
