#pragma once

// The limits of an object as its record holds them. Surfaces: start u, start v, end u, end v. Curves: start
// and end, with their arcs.
struct LimitCompactInfo {
  double values[4] = {};
  int arcs[2] = {};
};
