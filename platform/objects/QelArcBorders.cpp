/*
 * Lists the two ends of a range and, between them in rising order, the ends of the arcs that lie
 * strictly inside it.
 */
#include "platform/objects/QelArcBorders.h"

#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"

std::vector<double> QelArcBorders(const QelCurveSource& curve, const QelMathInterval& range) {
  std::vector<double> borders{range.GetLow()};
  const QelCrvLimits covered(range.GetLow(), range.GetHigh(), curve.GetParamReference());
  const int last = covered.GetHigh().GetArcNumber();
  for (int arc = covered.GetLow().GetArcNumber(); arc < last; ++arc) {
    QelCrvLimits limits;
    curve.GetInternalMaxLimits(arc, limits);
    const double border = limits.GetHigh().GetParam();
    // A border at an end of the range, or equal to the one before, would make a piece without
    // length.
    if (border > borders.back() && border < range.GetHigh()) borders.push_back(border);
  }
  // Added without a test, so even a range without length gives two values.
  borders.push_back(range.GetHigh());
  return borders;
}
