#pragma once

#include <cmath>

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelTolerance.h"

// What surfaces of revolution need to compare their axes and angles.

// Whether two lines, each given by a point and a direction of any length, are the same. They can point
// opposite ways, and their points can lie anywhere along them.
inline bool QelIsSameAxisLine(const QelMathPoint& p, const QelMathVector& a, const QelMathPoint& q,
                              const QelMathVector& b, const QelTolerance& tolerance) {
  if (!a.IsParallel(b)) return false;
  const double size =
      p.SquareDistanceTo(QelMathO) + tolerance.GetSquareScale() + q.SquareDistanceTo(QelMathO);
  return ((p - q) ^ b).SquareNorm() <= size * tolerance.GetSquareRelative() * b.SquareNorm();
}

// Shifts a range by whole periods until it reaches into [low, high], which is one period long. To touch an
// end by no more than the margin is not enough.
inline void QelShiftByWholePeriods(double& start, double& end, double low, double high, double margin) {
  const double period = high - low;
  double turns = 0.0;
  if (end < low + margin) turns = -std::floor((end - low - margin) / period);
  if (start > high - margin) turns = -std::floor((start - low + margin) / period);
  start += turns * period;
  end += turns * period;
}
