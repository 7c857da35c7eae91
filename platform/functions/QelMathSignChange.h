#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

// The place where f changes its sign between a and b, to full precision; fa and fb are its values there, of
// different signs. Chandrupatla's method: inverse quadratic interpolation where the last three points promise
// that it converges, halving elsewhere. For a function that jumps it finds the jump.
template <class Function>
double QelMathFindSignChange(Function&& f, double a, double fa, double b, double fb) {
  constexpr double kEpsilon = std::numeric_limits<double>::epsilon();
  const double smallest = kEpsilon * kEpsilon * std::abs(b - a);
  double c = a, fc = fa;  // the point before the last
  double t = 0.5;         // where to look next, from a to b
  for (int i = 0; i < 300; ++i) {
    const double x = a + t * (b - a);
    const double fx = f(x);
    if ((fx < 0.0) == (fa < 0.0)) {
      c = std::exchange(a, x);
      fc = std::exchange(fa, fx);
    } else {
      c = std::exchange(b, a);
      fc = std::exchange(fb, fa);
      a = x;
      fa = fx;
    }
    const double best = std::abs(fa) < std::abs(fb) ? a : b;
    const double shortest = (kEpsilon * std::abs(best) + smallest) / std::abs(b - a);
    if (fx == 0.0) return x;
    if (!(shortest < 0.5)) return best;
    const double xi = (a - b) / (c - b), phi = (fa - fb) / (fc - fb);
    const bool isSafe = phi * phi < xi && (1.0 - phi) * (1.0 - phi) < 1.0 - xi;
    t = isSafe ? fa / (fb - fa) * fc / (fb - fc) + (c - a) / (b - a) * fa / (fc - fa) * fb / (fc - fb) : 0.5;
    t = std::clamp(t, shortest, 1.0 - shortest);
  }
  return a;
}
