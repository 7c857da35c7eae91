#pragma once

#include <cstddef>

#include "platform/framework/QelGeometricType.h"
#include "platform/framework/QelLists.h"

// How many objects of a type there are, with a sample.
struct QelGeometricTypeEntry {
  QelGeometricType type = 0;
  QelListPtrQelIKvoObject sample;
  int count = 0;
};

inline std::size_t HashKeyQelGeometricTypeEntry(const QelGeometricTypeEntry& entry) { return entry.type; }
// 0 for the same type.
inline int CompareQelGeometricTypeEntry(const QelGeometricTypeEntry& a, const QelGeometricTypeEntry& b) {
  return a.type == b.type ? 0 : a.type < b.type ? -1 : 1;
}
// Order by growing count; with equal counts the greater type code comes first.
inline bool KvoTypeSortByCumulated(const QelGeometricTypeEntry& a, const QelGeometricTypeEntry& b) {
  return a.count != b.count ? a.count < b.count : a.type > b.type;
}
