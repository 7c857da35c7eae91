#pragma once

#include <string>
#include <utility>
#include <vector>

class QelIKvoObject;

// All that can be asked of an object, as named numbers and its dump: limits, places and derivatives, boxes,
// equations. Two looks differ where anything about the objects does. New operations that answer something
// belong in here.
struct QelLook {
  std::vector<std::pair<const char*, double>> numbers;
  std::string dump;

  // Boxes can take long where a damaged file has led to a strange shape.
  explicit QelLook(const QelIKvoObject& object, bool withBoxes = true);

  // The first difference in words, empty when there is none. The precision is relative to the largest number;
  // 0 compares every bit.
  std::string DifferenceTo(const QelLook& other, double precision = 0) const;
};
