/*
 * Ties several curves to one reference curve by linear maps. Set checks the lists, chooses the
 * reference, builds a map for each other curve from the given ranges, widens it, and stores the
 * reference's range in _originalRange after Define. Append uses that stored range instead of the
 * current limits, so a curve that joins after the edge was relimited is still matched to the full
 * range. CopyFrom and ChangeLimits carry the stored range along.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelSimCurveKvo.h"

#include <algorithm>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelTrivialMapX.h"

QEL_KVO_CLASS_ENTRY(QelSimCurve, QelSimCurveKvo)

namespace {

int ChooseReference(const QelListPtrQelCurve& curves) {
  for (int i = 1; i <= curves.Size(); ++i) {
    if (curves[i]->HasMathCurve()) return i;
  }
  for (int i = 1; i <= curves.Size(); ++i) {
    if (!curves[i]->IsATypeOf(QelPCurve::TypeCode) && !curves[i]->IsATypeOf(QelEdgeCurve::TypeCode)) return i;
  }
  return 1;
}

// On a closed reference curve the range can lie over the seam, and its map a turn away.
void KeepNear(const QelCrvLimits& limits, QelMapX& map) {
  QelCurve* const reference = map.GetRefCurve();
  const QelMathTurns turns = QelTurnsOf(reference);
  if (!turns.GoesOn()) return;
  const auto [start, end] = limits.GetExtremities();
  const QelMathInterval covered = map.GetLimits(reference).GetRange();
  const QelMathInterval moved = turns.MoveTowards(QelMathInterval::Between(start, end), covered);
  // Sets limits only when the map really moved. With a turn of 10, limits 11 to 13 and a map over
  // 1 to 3, the map moves to 11 to 13.
  if (moved.GetLow() != covered.GetLow())
    map.SetLimits(reference, {moved.GetLow(), moved.GetHigh(), reference->GetParamReference()});
}

}  // namespace

// --- Set-up

void QelSimCurveKvo::Set(const QelListPtrQelCurve& curves, const QelListPtrQelCrvLimits& limits,
                         const QelRawCollint& orientations, double gap) {
  // The longest list sets the count, so that a shorter one shows up in the checks below: three
  // curves with two limits give n = 3, and the limits don't match it.
  const int n = std::max({curves.Size(), limits.Size(), orientations.Size()});
  QelCheckComponents(n, "Components count of a SimCurve");
  QelCheckCount(curves.Size(), n, "Number of Curves");
  QelCheckCount(limits.Size(), n, "Number of Limits");
  QelCheckCount(orientations.Size(), n, "Number of Orientations");
  QelCheckNumber(gap, "Gap");
  QelListPtrQelCurve own;
  std::vector<QelCrvLimits> ranges;
  for (int i = 1; i <= n; ++i) {
    own.Append(QelOwnInterface(curves[i]));
    QelCheckPointer(own[i], "Curve pointer");
    if (n > 1) QelCheckPointer(limits[i], "Limits");
    if (limits[i]) QelCheckOptionalLimits(*limits[i]);
    // Null and empty limits both mean the current ones, but null gets this far only for a single
    // curve.
    ranges.push_back(limits[i] && !limits[i]->IsEmpty() ? *limits[i] : own[i]->GetLimits());
    QelCheckOrientation(orientations[i]);
  }

  const QelCurve* const kept = FindKeptReference(own);
  const int first = kept ? own.Locate(kept) : ChooseReference(own);
  QelCurve* const reference = own[first];
  // Positions in the lists count from 1, those in the vector from 0.
  const QelCrvLimits& range = ranges[static_cast<std::size_t>(first) - 1];
  Maps maps;
  if (n == 1) maps.push_back(std::make_shared<QelMapX>(reference));
  for (int i = 1; i <= n; ++i) {
    if (i == first) continue;
    // The product is the direction relative to the reference: -1 and -1 give 1, since both run the
    // same way, while 1 and -1 give -1.
    const auto orientation = static_cast<short>(orientations[i] * orientations[first]);
    // The two given ranges fix the linear relation here, before the limits are widened. Widening
    // first would tie the curves' full reaches to each other instead.
    auto map = std::make_unique<QelLinearMapX>(reference, range, own[i],
                                               ranges[static_cast<std::size_t>(i) - 1], gap, orientation);
    // As far as both curves reach.
    map->SetLimits(reference, reference->GetMaxLimits());
    // A curve that is listed twice can be the reference itself, and then the line before has set
    // its limits already.
    if (own[i] != reference) map->SetLimits(own[i], own[i]->GetMaxLimits());
    map->AdjustLimits();
    // Comes after the widening, which sets the reference's limits anew and would undo the shift.
    KeepNear(range, *map);
    maps.push_back(Simplest(std::move(map)));
  }
  Define(std::move(maps), range, gap, "SimCurve::Set");
  const auto [start, end] = range.GetExtremities();
  _originalRange = QelMathInterval::Between(start, end);
}

void QelSimCurveKvo::Append(QelCurve* curve, double gap, short orientation) {
  QelCurve* const own = QelOwnInterface(curve);
  QelCheckPointer(own, "Curve pointer");
  QelCheckOrientation(orientation);
  const QelCrvLimits limits = own->GetLimits();
  if (GetMaps().empty()) {
    // The first curve of an empty edge is tied to itself, so its orientation plays no part.
    const QelTrivialMapX map(own, limits, own, gap);
    SetMapX(&map, gap);
  } else {
    // The map itself is made with a gap of 0; the caller's gap goes in through SetMapX.
    const QelLinearMapX map(GetRefCurve(), GetOriginalLimits(), own, limits, 0.0, orientation);
    SetMapX(&map, gap);
  }
  CheckAfter("SimCurve::Append", GetInterface());
}

QelCrvLimits QelSimCurveKvo::GetOriginalLimits() const {
  if (_originalRange.IsEmpty()) return GetLimits();
  return {_originalRange.GetLow(), _originalRange.GetHigh(), GetParamReference()};
}

// --- Copies and motions

bool QelSimCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  if (!QelEdgeCurveRefKvo::CopyFrom(source, manager)) return false;
  // The downcast needs a source of this same class.
  _originalRange = static_cast<const QelSimCurveKvo&>(source)._originalRange;
  return true;
}

void QelSimCurveKvo::ChangeLimits(const RangeChange& change) {
  QelEdgeCurveRefKvo::ChangeLimits(change);
  // An unknown range stays unknown; changing the ends of an empty interval would invent one, and
  // GetOriginalLimits would no longer fall back to the current limits.
  if (_originalRange.IsEmpty()) return;
  double start = _originalRange.GetLow(), end = _originalRange.GetHigh();
  change(start, end);
  _originalRange = QelMathInterval::Between(start, end);
}
