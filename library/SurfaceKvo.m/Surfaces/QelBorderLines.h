#pragma once

#include <vector>

#include "platform/mathematics/QelMathVector2D.h"

// Parallel lines in the parameter plane of a surface, across which it may not be smooth: those of the places
// (u, v) with across * (u, v) = level. The levels increase, and are repeated by the period unless it's 0.
struct QelBorderLines {
  QelMathVector2D across;
  std::vector<double> levels;
  double period = 0;
};
