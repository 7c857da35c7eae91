#pragma once

#include <algorithm>

#include "platform/mathematics/QelMathInterval.h"

// An enclosure that narrows with the square of the box, from one that narrows with the box alone: by the
// theorem of the mean value about the middle, or about the end of a variable in which the function only rises
// or only falls. The slopes are the ranges of its derivatives over the box, and Value is the function itself.
template <class Value>
QelMathInterval QelNarrowByMeanValue(const QelMathInterval& natural, const QelMathIntervalND& slopes,
                                     const QelMathIntervalND& box, const Value& value) {
  double lowest[2], highest[2], reach = 0.0;
  for (int i = 0; i < 2; ++i) {
    const double low = box[i].GetLow(), high = box[i].GetHigh();
    if (!(slopes[i].GetLow() > -QelMathInfinite && slopes[i].GetHigh() < QelMathInfinite)) return natural;
    if (slopes[i].GetLow() >= 0.0 || slopes[i].GetHigh() <= 0.0) {
      const bool isRising = slopes[i].GetLow() >= 0.0;
      lowest[i] = isRising ? low : high;
      highest[i] = isRising ? high : low;
    } else {
      const double middle = lowest[i] = highest[i] = 0.5 * (low + high);
      reach += std::max(high - middle, middle - low) * std::max(-slopes[i].GetLow(), slopes[i].GetHigh());
    }
  }
  const QelMathInterval tighter(value(lowest[0], lowest[1]) - reach, value(highest[0], highest[1]) + reach);
  QelMathInterval common;
  return common.SetToIntersection(natural, tighter) ? common : natural;
}
