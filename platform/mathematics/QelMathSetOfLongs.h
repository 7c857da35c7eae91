/*
 * Wraps an indexed array for 32-bit values, passing index and value on to it and returning what is
 * read by value.
 */
#pragma once

#include <cstdint>

#include "platform/mathematics/QelMathIndexedValues.h"

// A fixed number of 32-bit values, from index 0.
class QEL_EXPORT QelMathSetOfLongs {
 public:
  explicit QelMathSetOfLongs(int n) : _values(n) {}

  int GetNumberOfLongs() const { return _values.GetCount(); }
  void SetLong(std::int32_t value, int i) { _values.Set(value, i); }
  std::int32_t GetLong(int i) const {
    // Stands as the answer if Get writes nothing.
    std::int32_t value = 0;
    _values.Get(i, value);
    return value;
  }

 private:
  QelMathIndexedValues<std::int32_t> _values;
};
