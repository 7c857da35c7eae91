#include "platform/mathematics/QelMathArctangent.h"

QelMathInterval QelMathArctangent(const QelMathInterval& y, const QelMathInterval& x, double limit) {
  if (x.IsEmpty() || y.IsEmpty()) return {};
  const QelMathInterval window(limit - Qel2PI, limit);
  if (x.IsContaining(0.0) && y.IsContaining(0.0)) return window;

  QelMathInterval angles;
  for (const double yEnd : {y.GetLow(), y.GetHigh()})
    for (const double xEnd : {x.GetLow(), x.GetHigh()})
      angles.AddInside(QelMathArctangent(yEnd, xEnd, limit));
  // From outside, a box is seen under less than half a turn: corners farther apart lie on both sides of the
  // border.
  return angles.GetLength() < QelPI ? angles : window;
}
