#pragma once

#include <array>
#include <memory>

#include "platform/functions/QelMathFunctionXY.h"

// The coordinates x, y and z of a surface, or of one of its patches, as functions of two variables. All three
// are there, or none.
using QelSurfaceEquation = std::array<std::unique_ptr<QelMathFunctionXY>, 3>;

// Takes over the functions that create(x, y, z) makes one after the other, also when it throws on the way.
template <class Create>
QelSurfaceEquation QelTakeOverEquation(const Create& create) {
  QelMathFunctionXY* functions[3] = {};
  QelSurfaceEquation equation;
  const auto takeOver = [&] {
    for (int k = 0; k < 3; ++k) equation[k].reset(functions[k]);
  };
  try {
    create(functions[0], functions[1], functions[2]);
  } catch (...) {
    takeOver();
    throw;
  }
  takeOver();
  return equation;
}
