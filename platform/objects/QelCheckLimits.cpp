/*
 * Tests limits of curves and surfaces, and cuts limits back to a range that has become shorter.
 * The tests throw: an internal error for limits that are empty or not finite, an input error for
 * values out of range. The cuts change the limits in place instead; the one for curves leaves
 * alone what fits up to rounding and passes the rest to the one for plain values.
 */
#include "platform/objects/QelCheckLimits.h"

#include <algorithm>
#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurLimits.h"

namespace {

void Require(bool defined) {
  if (!defined)
    QelGeometricObjectsInternalError(QelErrorNoLimits)
        .SetParameters(2, "SetLimits", "QelCrvLimits")
        .Explain("Limits: they are empty, or an end is not a finite number")
        .Throw("QelCheckLimits", __LINE__);
}

void RequireWithin(const char* name, double value, double low, double high) {
  // Every comparison with NaN is false, so the negated form refuses it, where a test for being
  // below or above would let it pass.
  if (!(value >= low && value <= high))
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, name)
        .SetParameters(2, low, high)
        .Explain(name, ": ", value, ", must lie between ", low, " and ", high)
        .Throw("QelCheckLimits", __LINE__);
}

}  // namespace

void QelCheckLimits(const QelCrvLimits& limits) {
  // This comes first, so that ends are read only from limits that have some.
  Require(!limits.IsEmpty());
  const auto [low, high] = limits.GetExtremities();
  Require(QelMathIsAGoodFP(low) && QelMathIsAGoodFP(high));
}

void QelCheckLimits(const QelSurLimits& limits) {
  Require(!limits.IsEmpty());
  const auto [u0, v0, u1, v1] = limits.GetExtremities();
  Require(QelMathIsAGoodFP(u0) && QelMathIsAGoodFP(v0) && QelMathIsAGoodFP(u1) && QelMathIsAGoodFP(v1));
}

void QelCheckRange(const char* startName, const char* endName, double start, double end, double low,
                   double high, const QelTolerance& tolerance) {
  const double margin = tolerance.Margin(low, high);
  RequireWithin(startName, start, low - margin, high + margin);
  // The end is measured from start and not from low, which refuses a range that runs backwards.
  // For 0 to 10 at scale 1 the margin is 1.1e-9: start 5 with end 4 fails, while an end of
  // 10.0000000005 passes.
  RequireWithin(endName, end, start - margin, high + margin);
}

void QelCheckLimits(const QelSurLimits& limits, const QelSurLimits& greatest, const QelTolerance& tolerance) {
  QelCheckLimits(limits);
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  const auto [lowU, lowV, highU, highV] = greatest.GetExtremities();
  QelCheckRange("StartU Limit", "EndU Limit", startU, endU, lowU, highU, tolerance);
  QelCheckRange("StartV Limit", "EndV Limit", startV, endV, lowV, highV, tolerance);
}

// With 0 to 10 left, 8 to 12 becomes 8 to 10. But 12 to 15 is clamped to 10 at both ends, so
// nothing is left and it becomes 0 to 10; 15 to 12 becomes 10 to 0.
void QelCutToRange(const QelMathInterval& left, double& start, double& end) {
  const double low = left.GetLow(), high = left.GetHigh();
  const double from = std::clamp(start, low, high), to = std::clamp(end, low, high);
  const double margin = QelGetDefaultTolerance().Margin(from, to);
  // Half the given length is the smaller bound for very short limits, so that they survive when
  // they lie inside. Limits whose start equals their end count as left too, and stay a single
  // value, moved into the range.
  const bool isLeft = std::abs(to - from) > std::min(margin, 0.5 * std::abs(end - start)) || start == end;
  // Has to be read before start is overwritten.
  const bool isReversed = start > end;
  start = isLeft ? from : isReversed ? high : low;
  end = isLeft ? to : isReversed ? low : high;
}

void QelCutToRange(const QelCrvLimits& greatest, QelCrvLimits& limits) {
  if (greatest.IsEmpty() || limits.IsEmpty()) return;
  const auto [low, high] = greatest.GetExtremities();
  const auto [start, end] = limits.GetExtremities();
  const double margin = QelGetDefaultTolerance().Margin(low, high);
  // The smaller and the greater end are compared, so reversed limits that fit are left alone as
  // well.
  if (std::min(start, end) >= low - margin && std::max(start, end) <= high + margin) return;
  double from = start, to = end;
  QelCutToRange({low, high}, from, to);
  limits.SetExtremities(from, to, limits.GetParamReference());
}
