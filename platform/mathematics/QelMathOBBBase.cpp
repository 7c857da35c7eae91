/*
 * Widens a box by ten times the tolerance's margin for the coordinates that it spans along each
 * axis.
 */
#include "platform/mathematics/QelMathOBBBase.h"

#include "platform/mathematics/QelTolerance.h"

void QelMathOBBBase::InflateForRounding(const QelTolerance& tolerance) {
  if (!IsDefined()) return;
  for (int k = 0; k < 3; ++k) {
    const double middle = (_centre - QelMathO) * _axes[k];
    _half[k] += 10 * tolerance.Margin(middle - _half[k], middle + _half[k]);
  }
}
