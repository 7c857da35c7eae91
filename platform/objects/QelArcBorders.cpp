#include "platform/objects/QelArcBorders.h"

#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"

std::vector<double> QelArcBorders(const QelCurveSource& curve, const QelMathInterval& range) {
  std::vector<double> borders{range.GetLow()};
  QelCrvLimits limits;
  curve.GetMaxLimits(limits);
  const int last = limits.GetHigh().GetArcNumber();
  for (int arc = limits.GetLow().GetArcNumber(); arc < last; ++arc) {
    curve.GetInternalMaxLimits(arc, limits);
    const double border = limits.GetHigh().GetParam();
    if (border > borders.back() && border < range.GetHigh()) borders.push_back(border);
  }
  borders.push_back(range.GetHigh());
  return borders;
}
