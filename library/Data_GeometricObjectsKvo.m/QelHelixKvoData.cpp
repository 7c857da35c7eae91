/*
 * Exchanges the record of a helix with one routine for both directions, which asks the record
 * whether it is writing. There are two layouts: one with the links to three laws and their ratios,
 * the other with axis, starting point and pitch. When reading, the links still left choose the
 * layout. The values are checked afterwards, with Prepare run before the radius is looked at.
 */
#include <cmath>

#include "library/CurveKvo.m/Helix/QelHelixKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithHelix = 1005, kWithLaws = 1007;  // stream versions

}  // namespace

// A helix with laws needs version 1007, one without them 1005, so at 1006 only the latter can be
// streamed.
int QelHelixKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = version >= (IsDrivenByLaws() ? kWithLaws : kWithHelix);
  return exact;
}

void QelHelixKvo::Exchange(QelKvoStreamImpl& record) {
  // A writer counts no links, or kCount for a helix with laws. Any other number is refused, and so
  // are links in a record older than 1007.
  const int linkCount = record.IsWriting() ? IsDrivenByLaws() * kCount : record.GetRemainingLinks();
  const bool mayHaveLaws = record.GetVersion() >= kWithLaws;
  if (linkCount != 0 && !(mayHaveLaws && linkCount == kCount))
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "QelHelixKvo::UnStream, LinkedObjects")
        .Throw("QelHelixKvo", __LINE__);
  const bool hasLaws = linkCount != 0;
  std::int32_t type = hasLaws;
  if (mayHaveLaws) record.Field(type, "HelixType");
  // The stored type must agree with the links: 1 with laws, 0 without. An older record has no
  // type, and the value set above passes.
  if (type != hasLaws) RefuseRecord("HelixType");

  if (hasLaws) {
    Laws laws = _laws;
    constexpr const char* kNames[] = {"RadiusLaw", "ZLaw", "ThetaLaw"};
    for (int k = 0; k < kCount; ++k) {
      record.PlainLink(laws[k], kNames[k]);
      if (!laws[k]) RefuseRecord(kNames[k]);
    }
    // The laws are held only when none of the three is missing.
    if (!record.IsWriting()) HoldLaws(laws);
    record.Field(_center, "Center");
    record.Field(_w, "UnitZ");
    record.Field(_u, "UnitU");
    record.Field(_ratioU, "RatioU");
    record.Field(_ratioV, "RatioV");
    record.Field(_ratioZ, "RatioZ");
    record.Field(_theta0, "Theta0");
    record.Field(_orientation, "TrigonometricOrientation");
    record.Field(_start, "Start");
    record.Field(_end, "End");
  } else {
    record.Field(_axisOrigin, "Point");
    record.Field(_w, "Direction");
    record.Field(_startingPoint, "StartingPoint");
    record.Field(_pitch, "Pitch");
    // Arc lengths: who doesn't know the unit takes the ends for these.
    double start = _start * _unit, end = _end * _unit;
    record.Field(start, "Start");
    record.Field(end, "End");
    record.Field(_radiusEvolution, "RadiusEvolution");
    record.Field(_orientation, "TrigonometricOrientation");
    // Only a helix that was defined anew has another one than 1.
    if (record.IsWriting() ? _unit != 1 : record.HasMore(sizeof(_unit))) record.Field(_unit, "Unit");
    if (!record.IsWriting()) {
      // Unit stands behind the lengths, so the division has to wait for it. With a unit of 2, a
      // start of 3 is written as 6 and comes back as 6 / 2 = 3.
      _start = start / _unit;
      _end = end / _unit;
    }
  }
  if (record.IsWriting()) return;

  if (_orientation != 1 && _orientation != -1) RefuseRecord("TrigonometricOrientation");
  if (!hasLaws) {
    const double square = _w.SquareNorm();
    // The negated comparison refuses NaN as well.
    if (!(square > 0 && std::isfinite(square))) RefuseRecord("Direction");
    // A unit vector keeps its last digit.
    if (std::abs(square - 1) > GetToleranceObject().GetNumerical()) _w.Normalize();
    if (!(_unit > 0 && std::isfinite(_unit) && std::isfinite(_start) && std::isfinite(_end)))
      RefuseRecord("Unit");
  }
  // The radius stands in neither layout, so it can be tested only after this call.
  Prepare();
  if (!(_radius > 0)) RefuseRecord("StartingPoint");
}
