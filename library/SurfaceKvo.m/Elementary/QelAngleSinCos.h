#pragma once

#include <cmath>

// The sine and the cosine of an angle, for an evaluation that needs them several times.
struct QelAngleSinCos {
  explicit QelAngleSinCos(double angle) : sine(std::sin(angle)), cosine(std::cos(angle)) {}

  double sine, cosine;
};
