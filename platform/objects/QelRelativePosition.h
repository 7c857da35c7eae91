#pragma once

#include <cmath>

// Callers build relative positions as i * (1 / (n - 1)), which can miss 1 by a rounding step.
inline bool QelIsRelativeEnd(double ratio) { return std::abs(ratio - 1) <= 4e-16; }
