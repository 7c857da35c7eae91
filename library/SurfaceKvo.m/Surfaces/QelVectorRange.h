#pragma once

#include <array>

#include "platform/functions/QelMathFunctionXY.h"
#include "platform/mathematics/QelMathInterval.h"

// The ranges of a vector's three components.
using QelVectorRange = std::array<QelMathInterval, 3>;

inline QelVectorRange QelCrossProduct(const QelVectorRange& a, const QelVectorRange& b) {
  return {a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0]};
}

// A derivative over a part of a surface, from pointers to its three coordinate functions.
template <class Coordinates>
QelVectorRange QelEvalVectorRange(const Coordinates& xyz, const QelMathInterval& u, const QelMathInterval& v,
                                  int orderU, int orderV) {
  return {xyz[0]->EvalInterval(u, v, orderU, orderV), xyz[1]->EvalInterval(u, v, orderU, orderV),
          xyz[2]->EvalInterval(u, v, orderU, orderV)};
}
