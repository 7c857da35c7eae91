#pragma once

#include "platform/framework/QelGeometricType.h"
#include "platform/framework/QelLists.h"

// How many objects of a type there are, with a sample.
struct QelGeometricTypeEntry {
  QelGeometricType type = 0;
  QelListPtrQelIKvoObject sample;
  int count = 0;
};

// Order by growing count; with equal counts the greater type code comes first.
inline bool KvoTypeSortByCumulated(const QelGeometricTypeEntry& a, const QelGeometricTypeEntry& b) {
  return a.count != b.count ? a.count < b.count : a.type > b.type;
}
