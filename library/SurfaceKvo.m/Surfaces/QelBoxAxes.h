#pragma once

#include <array>
#include <cmath>

#include "platform/mathematics/QelMathVector.h"

// The axes of an oriented box: unit vectors at right angles.
using QelBoxAxes = std::array<QelMathVector, 3>;

// The first direction gives the first axis, the second one the plane of the next. Where that runs along the
// first one the spare direction takes its place, and when this does too, an axis of space.
inline QelBoxAxes QelMakeBoxAxes(QelMathVector first, QelMathVector second, QelMathVector spare) {
  first.Normalize();
  second.Normalize();
  spare.Normalize();
  const auto isAlongFirst = [&](const QelMathVector& v, double margin) {
    return std::abs(v * first) + margin > 1.0;
  };
  if (isAlongFirst(second, 0.01) && !isAlongFirst(spare, 0.1)) second = spare;
  if (isAlongFirst(second, 0.01))
    second = std::abs(first.GetX()) >= 0.9 ? QelMathVector(0, 1, 0) : QelMathVector(1, 0, 0);
  second = second - (second * first) * first;
  second.Normalize();
  QelMathVector third = first ^ second;
  third.Normalize();
  return {first, second, third};
}
