#pragma once

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelTolerance.h"

// Whether two lines, each given by a point and a direction of any length, are the same. They can point
// opposite ways, and their points can lie anywhere along them.
inline bool QelIsSameAxisLine(const QelMathPoint& p, const QelMathVector& a, const QelMathPoint& q,
                              const QelMathVector& b, const QelTolerance& tolerance) {
  if (!a.IsParallel(b)) return false;
  const double size =
      p.SquareDistanceTo(QelMathO) + tolerance.GetSquareScale() + q.SquareDistanceTo(QelMathO);
  return ((p - q) ^ b).SquareNorm() <= size * tolerance.GetSquareRelative() * b.SquareNorm();
}
