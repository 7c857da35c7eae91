/*
 * Measures m and b from a towards y: m before b gives sense 1, m beyond b gives -1.
 */
#include "platform/mathematics/QelMathVector2D.h"

void QelMathVectorsToAngles(const QelMathVector2D& a, const QelMathVector2D& m, const QelMathVector2D& b,
                            double& start, double& end, int& sense) {
  const QelMathVector2D x(1, 0);
  const double toMiddle = a.GetOrientedAngleTo(m);
  const double toEnd = a.GetOrientedAngleTo(b);
  if (m.SquareNorm() == 0 || toMiddle == toEnd)
    sense = 0;
  else
    sense = toMiddle < toEnd ? 1 : -1;
  start = x.GetOrientedAngleTo(sense < 0 ? b : a);
  // With a at 0, m at 3/2 pi and b at pi, the sector runs from pi to 2 pi.
  end = start + (sense < 0 ? Qel2PI - toEnd : toEnd);
}
