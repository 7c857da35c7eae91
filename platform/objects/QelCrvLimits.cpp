/*
 * Keeps a range as two local values with their arc numbers under one reference, and compares
 * ranges by global values computed through that reference. The functions that set ends all finish
 * in SetLocalExtremities, which also sets the state, so giving ends to empty limits makes them
 * defined again. Code that wants limits empty must therefore set the state after the ends. Marking
 * a range empty leaves its old ends in place.
 */
#include "platform/objects/QelCrvLimits.h"

#include <cmath>
#include <utility>

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelSurLimits.h"

QelCrvLimits::QelCrvLimits(const QelCrvParam& low, const QelCrvParam& high, int mode) {
  // Both flags are false when a value is NaN: the ends are then stored as given, and in ordered
  // mode the limits become empty below.
  const bool ordered = low.GetParam() <= high.GetParam();
  const bool reversed = low.GetParam() > high.GetParam();
  if (mode == QelLimitsInOrder && reversed)
    SetExtremities(high, low);
  else
    SetExtremities(low, high);
  // Must follow SetExtremities, which resets the state to 0.
  if (mode == QelLimitsInOrder && !ordered && !reversed) _state = 1;
}

QelCrvLimits::QelCrvLimits(double low, double high, const QelCrvParamReference* reference, int mode) {
  // Turns 5 and 2 into 2 and 5. A NaN isn't swapped, and the test after the ends are set makes the
  // limits empty.
  if (mode == QelLimitsInOrder && low > high) std::swap(low, high);
  SetExtremities(low, high, reference);
  if (mode == QelLimitsInOrder && !(low <= high)) _state = 1;
}

QelCrvLimits::QelCrvLimits(const QelParamData& low, const QelParamData& high,
                           const QelCrvParamReference* reference, int mode)
    : QelCrvLimits(QelCrvParam(low, reference), QelCrvParam(high, reference), mode) {}

// A low end on another reference takes the range over to that one: the high end is then converted
// through its global value.
void QelCrvLimits::SetLow(const QelCrvParam& low) { SetExtremities(low, IsEmpty() ? low : GetHigh()); }

// The low end keeps its reference, so a high end on another one is converted to it.
void QelCrvLimits::SetHigh(const QelCrvParam& high) { SetExtremities(IsEmpty() ? high : GetLow(), high); }

void QelCrvLimits::SetExtremities(double low, double high, const QelCrvParamReference* reference) {
  QelParamData start{low, 1};
  QelParamData end{high, 1};
  // Both ends go in one call, because the arc chosen for an end at a knot can depend on the other
  // end. Otherwise the values stand as local ones on arc 1.
  if (reference && !reference->IsMonoArc()) reference->ComputeLocalPositions(low, start, high, end);
  SetLocalExtremities(start.LocalValue, end.LocalValue, start.ArcNumber, end.ArcNumber, 0, reference);
}

void QelCrvLimits::SetExtremities(const QelCrvParam& low, const QelCrvParam& high) {
  const QelCrvParamReference* const reference = low.GetParamReference();
  // On a shared reference the high end keeps its arc and local value exactly. On a different one
  // it is placed anew from its global value, together with the low end, so that the choice of arc
  // at a knot sees the whole range.
  const QelCrvParam end = high.GetParamReference() == reference
                              ? high
                              : QelCrvLimits(low.GetParam(), high.GetParam(), reference).GetHigh();
  SetLocalExtremities(low.GetLocalParam(), end.GetLocalParam(), low.GetArcNumber(), end.GetArcNumber(), 0,
                      reference);
}

void QelCrvLimits::GetLocalExtremities(double& low, double& high, int& arcLow, int& arcHigh) const noexcept {
  low = _localLow;
  high = _localHigh;
  arcLow = _arcLow;
  arcHigh = _arcHigh;
}

void QelCrvLimits::SetLocalExtremities(double low, double high, int arcLow, int arcHigh, int state,
                                       const QelCrvParamReference* reference) noexcept {
  _localLow = low;
  _localHigh = high;
  _arcLow = arcLow;
  _arcHigh = arcHigh;
  // One value for every empty state, so that operator== can compare states directly.
  _state = state == 0 ? 0 : 1;
  _reference = reference;
}

bool QelCrvLimits::IsContaining(const QelCrvParam& param, double tolerance) const {
  if (IsEmpty()) return false;
  const auto [low, high] = GetExtremities();
  const double value = param.GetParam();
  // Each end has its own margin, computed from the tolerance and that end's value.
  return value >= low - QelMathAtLeastRounding(tolerance, low) &&
         value <= high + QelMathAtLeastRounding(tolerance, high);
}

bool QelCrvLimits::IsContaining(const QelCrvLimits& limits, double tolerance) const {
  // Testing the two ends is enough, since what lies between them is then inside too. Own emptiness
  // is caught by the other overload.
  return !limits.IsEmpty() && IsContaining(limits.GetLow(), tolerance) &&
         IsContaining(limits.GetHigh(), tolerance);
}

double QelCrvLimits::DistanceTo(const QelCrvParam& param) const {
  if (IsEmpty()) return QelMathInfinite;
  const auto [low, high] = GetExtremities();
  const double value = param.GetParam();
  if (value >= low && value <= high) return 0;
  // Outside 2 to 5, the value 7 gives the smaller of 5 and 2, so 2.
  return std::min(std::abs(value - low), std::abs(value - high));
}

void QelCrvLimits::SetToIntersection(const QelCrvLimits& other) {
  if (IsEmpty() || other.IsEmpty()) {
    _state = 1;
    return;
  }
  auto [low, high] = GetExtremities();
  const auto [otherLow, otherHigh] = other.GetExtremities();
  // Strict comparisons: where both ranges end at the same value, the own end stays, with its arc.
  const bool takesLow = otherLow > low;
  const bool takesHigh = otherHigh < high;
  if (takesLow) low = otherLow;
  if (takesHigh) high = otherHigh;
  // Ranges that touch stay defined: 0 to 2 and 2 to 5 give 2 to 2. Limits that run from high to
  // low become empty here.
  if (!(low <= high)) {
    _state = 1;
    return;
  }
  // An end that stays keeps its side of a knot.
  const QelCrvLimits taken = other._reference == _reference ? other : QelCrvLimits(low, high, _reference);
  // For 0 to 4 cut with 1 to 6, the low end comes from the other range and the high end stays.
  // With a shared reference, the taken end brings its own arc along; otherwise it was placed on
  // this reference from its global value.
  const QelCrvParam newLow = takesLow ? taken.GetLow() : GetLow();
  const QelCrvParam newHigh = takesHigh ? taken.GetHigh() : GetHigh();
  SetExtremities(newLow, newHigh);
}

void QelCrvLimits::ApplyTransformation1D(const QelMathTransformation1D& transformation,
                                         QelCrvLimits& result) const {
  // A copy keeps arcs and local values exactly, and passes emptiness on, which SetExtremities
  // would clear.
  if (IsEmpty() || transformation.IsIdentity()) {
    result = *this;
    return;
  }
  double factor, shift;
  auto [low, high] = GetExtremities();
  transformation.GetCoef(factor, shift);
  low = transformation.Apply(low);
  high = transformation.Apply(high);
  // A negative factor reverses the order: 1 and 3 become -1 and -3 with factor -1 and no shift,
  // and are stored as -3 to -1.
  if (factor < 0) std::swap(low, high);
  result.SetExtremities(low, high, _reference);
}

void QelCrvLimits::GetEquivalentLimits(const QelSurLimits& full, const QelSurLimits& part,
                                       QelIsoParameter iso, QelCrvLimits& out) const {
  if (IsEmpty() || full.IsEmpty() || part.IsEmpty()) {
    out = QelCrvLimits();
    out.SetParamReference(_reference);
    return;
  }
  const auto fullEnds = full.GetExtremities(), partEnds = part.GetExtremities();
  // The surface array holds both low values, then both high ones, so the same direction's high end
  // is two places on. A curve of constant U runs in V, at index 1 and 3.
  const int low = iso == QelIsoParameterU ? 1 : 0, high = low + 2;  // of the direction that the curve runs in
  const double width = fullEnds[high] - fullEnds[low];
  // Copied first, since `out` may be this object.
  const QelCrvLimits whole = *this;
  out = whole;
  // Without a width there is no ratio to divide by, and the full range is the answer.
  if (width == 0) return;
  const auto [first, last] = whole.GetExtremities();
  // With limits 10 to 20, a full range 0 to 4 and a part 1 to 3, the ratios 0.25 and 0.75 give
  // 12.5 to 17.5.
  const double start = std::lerp(first, last, (partEnds[low] - fullEnds[low]) / width);
  const double end = std::lerp(first, last, (partEnds[high] - fullEnds[low]) / width);
  // The cut keeps the result within the own limits, as a part can reach beyond the full range: up
  // to 6 in place of 3 would give 25, cut to 20. A part wholly outside gives empty limits.
  out.SetToIntersection(QelCrvLimits(start, end, _reference));
}

// Ends count even when both limits are empty, so two empty ranges can differ.
bool QelCrvLimits::operator==(const QelCrvLimits& other) const noexcept {
  return _localLow == other._localLow && _localHigh == other._localHigh && _arcLow == other._arcLow &&
         _arcHigh == other._arcHigh && _state == other._state;
}
