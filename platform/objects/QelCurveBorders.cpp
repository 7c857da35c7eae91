/*
 * Starts from the two ends of the range, appends the values between them in any order, then sorts
 * and thins them out. AddBorders looks only within the greatest limits of the curve, so for a
 * closed curve AddTurns moves each turn's share of the range back there and shifts what it finds
 * out again.
 */
#include "platform/objects/QelCurveBorders.h"

#include <algorithm>
#include <cmath>

#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParamReference.h"
#include "platform/objects/QelCurveSource.h"

void QelCurveSource::AddBorders(const QelMathInterval& range, std::vector<double>& borders) const {
  const QelCrvParamReference* const reference = GetParamReference();
  if (reference && reference->IsMonoArc()) return;
  QelCrvLimits limits;
  GetMaxLimits(limits);
  // Read before the loop, which reuses `limits` for single arcs. The last arc is left out, as its
  // end is the curve's end: arcs ending at 1, 2 and 3 give 1 and 2.
  const int last = limits.GetHigh().GetArcNumber();
  for (int arc = limits.GetLow().GetArcNumber(); arc < last; ++arc) {
    GetInternalMaxLimits(arc, limits);
    const double border = limits.GetHigh().GetParam();
    if (border >= range.GetHigh()) break;
    if (border > range.GetLow()) borders.push_back(border);
  }
}

namespace {

// The values of each turn that the range meets, and the seam between them.
void AddTurns(const QelCurveSource& curve, const QelMathInterval& range, std::vector<double>& borders) {
  constexpr int kMostTurns = 1000;
  QelCrvLimits limits;
  curve.GetMaxLimits(limits);
  const auto [start, end] = limits.GetExtremities();
  const double turn = end - start;
  // Also taken when the turn has no length, which keeps the division below from a zero divisor.
  if (!(range.GetLength() < kMostTurns * turn)) return curve.AddBorders(range, borders);
  // For a turn from 0 to 10 and a range from 8 to 23 this is 0: the loop then searches 8 to 10, 0
  // to 10 and 0 to 3, and adds the seams 10 and 20.
  const double first = std::floor((range.GetLow() - start) / turn);
  for (int k = 0; k <= kMostTurns; ++k) {  // far away the next turn can be the same number
    const double shift = (first + k) * turn;
    if (!(start + shift < range.GetHigh())) break;
    if (start + shift > range.GetLow()) borders.push_back(start + shift);
    QelMathInterval part;
    if (!part.SetToIntersection({start, end}, range - shift)) continue;
    const std::size_t added = borders.size();
    curve.AddBorders(part, borders);
    // Only this turn's values move; earlier ones are already in place.
    for (std::size_t i = added; i < borders.size(); ++i) borders[i] += shift;
  }
}

}  // namespace

// Needs at least one value, since the last one is read at once.
void QelThinOutBorders(std::vector<double>& borders, double margin) {
  std::sort(borders.begin(), borders.end());
  const double last = borders.back();
  const auto isNear = [margin](double former, double next) { return next - former <= margin; };
  borders.erase(std::unique(borders.begin(), borders.end(), isNear), borders.end());
  while (borders.size() > 1 && last - borders.back() <= margin) borders.pop_back();
  // The last value may have been dropped as too near its forerunner, so it is put back after those
  // near it are gone: 0, 5, 9.5, 10 with margin 1 end as 0, 5, 10.
  borders.push_back(last);
}

std::vector<double> QelCurveBorders(const QelCurveSource& curve, const QelMathInterval& range) {
  constexpr double kRounding = 1e-14;
  std::vector<double> borders{range.GetLow(), range.GetHigh()};
  if (!(range.GetLength() > 0)) return borders;
  curve.IsClosed() ? AddTurns(curve, range, borders) : curve.AddBorders(range, borders);
  // The margin grows with the values: for a range from 0 to 1000 it is 1e-11.
  QelThinOutBorders(borders, kRounding * std::max(std::abs(range.GetLow()), std::abs(range.GetHigh())));
  return borders;
}
