#pragma once

#include <cmath>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"

// The angle of (x, y) in the window (limit - 2 pi, limit]; 0 for the origin.
inline double QelMathArctangent(double y, double x, double limit = QelPI) {
  if (x == 0.0 && y == 0.0) return 0.0;
  const double angle = std::atan2(y, x);
  return angle + std::floor((limit - angle) / Qel2PI) * Qel2PI;
}

// The angles of all points of a box: the whole window when it holds the origin or crosses the window's
// border.
QEL_EXPORT QelMathInterval QelMathArctangent(const QelMathInterval& y, const QelMathInterval& x,
                                             double limit = QelPI);
