#include "library/KvoGeoTopo.m/EdgeCurves/QelMapXTable.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <unordered_map>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelTrivialMapX.h"

// --- Contents

struct QelMapXTable::Contents {
  struct Where {
    int place;               // the number of the direct curve that is, or contains, the curve
    QelPtr<QelCurve> curve;  // nobody tells when the model of a nested edge curve is closed
    int leaf = -1;           // the place among the leaves; -1 for edge curves
  };

  void Add(const QelCurve* curve, int place) {
    curves.try_emplace(curve, Where{place, const_cast<QelCurve*>(curve)});
  }
  void AddLeaf(const QelCurve* curve) {
    Where& where = curves.at(curve);
    if (where.leaf >= 0) return;  // several nested edge curves share it
    leaves.push_back(curve);
    where.leaf = static_cast<int>(leaves.size()) - 1;
  }

  std::unordered_map<const QelCurve*, Where> curves;
  std::vector<const QelCurve*> leaves;  // the curves that are no edge curves, each once
};

const QelMapXTable::Contents& QelMapXTable::GetContents() const {
  if (const Contents* const known = _contents.load(std::memory_order_acquire)) return *known;
  auto made = std::make_unique<Contents>();
  const int count = GetNbCurves();
  for (int i = 0; i < count; ++i) made->Add(CurveAt(i), i);
  for (int i = 0; i < count; ++i) {
    const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(CurveAt(i));
    if (!nested) {
      made->AddLeaf(CurveAt(i));
      continue;
    }
    const Contents& inner = nested->GetTable().GetContents();
    for (const auto& [curve, where] : inner.curves) made->Add(curve, i);
    for (const QelCurve* const leaf : inner.leaves) made->AddLeaf(leaf);
  }
  // Another thread may have been faster.
  const Contents* kept = nullptr;
  if (_contents.compare_exchange_strong(kept, made.get(), std::memory_order_acq_rel)) kept = made.release();
  return *kept;
}

void QelMapXTable::ForgetContents() { delete _contents.exchange(nullptr); }

void QelMapXTable::Swap(QelMapXTable& other) {
  _maps.swap(other._maps);
  _gap = other._gap.exchange(_gap);
  _distance = other._distance.exchange(_distance);
  _contents = other._contents.exchange(_contents);
}

int QelMapXTable::FindPlace(const QelCurve* curve) const {
  if (!curve || _maps.empty()) return -1;
  if (curve == _maps.front()->GetRefCurve()) return 0;
  if (curve == _maps.front()->GetCurve()) return 1;
  const Contents& contents = GetContents();
  const auto found = contents.curves.find(curve);
  return found == contents.curves.end() ? -1 : found->second.place;
}

// Apart from its callers, which are quicker for it.
[[gnu::noinline]] void QelMapXTable::RefuseStranger() {
  QelGeometricObjectsInputError(QelErrorNotOfEdge).SetParameters(1, "Curve").Throw("QelMapXTable", __LINE__);
}

int QelMapXTable::GetPlace(const QelCurve* curve) const {
  const int place = FindPlace(curve);
  if (place < 0) RefuseStranger();
  return place;
}

const QelEdgeCurveRefKvo& QelMapXTable::GetNested(int place) const {
  const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(CurveAt(place));
  QelCheckPointer(nested, "Curve pointer");
  return *nested;
}

// --- Curves

int QelMapXTable::GetNbCurves() const {
  if (_maps.empty()) return 0;
  return _maps.front()->GetCurve() ? GetNbMapX() + 1 : 1;
}

QelCurve* QelMapXTable::GetCurveRep() const {
  QelCurve* curve = GetRefCurve();
  while (const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(curve))
    curve = nested->GetRefCurve();
  if (!curve) return QelNoObject();
  return curve;
}

QelCurve* QelMapXTable::GetICurve(int i, QelMapX** map) const {
  if (i < 0 || i >= GetNbCurves())
    QelGeometricObjectsInputError(QelErrorNotOfEdge)
        .SetParameters(1, "Curve")
        .SetParameters(1, i)
        .Throw("QelMapXTable", __LINE__);
  if (map) *map = &MapAt(std::max(i, 1));
  return CurveAt(i);
}

QelMapX* QelMapXTable::GetMapX(const QelCurve* curve) const {
  const int place = FindPlace(curve);
  if (place < 0 || CurveAt(place) != curve) return nullptr;
  return &MapAt(std::max(place, 1));
}

const QelCurve* QelMapXTable::Next(const QelCurve* previous) const {
  if (!previous) return GetRefCurve();
  int place = FindPlace(previous);
  if (place < 0 || CurveAt(place) != previous) return nullptr;
  // A curve that stands in the table twice counts once, or the walk would go in a circle.
  const int count = GetNbCurves();
  do {
    if (++place >= count) return nullptr;
  } while (FindPlace(CurveAt(place)) != place);
  return CurveAt(place);
}

const QelCurve* QelMapXTable::NextThru(const QelCurve* previous) const {
  const Contents& contents = GetContents();
  std::size_t next = 0;
  if (previous) {
    const auto found = contents.curves.find(previous);
    if (found == contents.curves.end() || found->second.leaf < 0) return nullptr;
    next = static_cast<std::size_t>(found->second.leaf) + 1;
  }
  return next < contents.leaves.size() ? contents.leaves[next] : nullptr;
}

const QelPCurve* QelMapXTable::NextOnSupport(const QelCurve* previous, const QelSurface* support) const {
  for (const QelCurve* curve = NextThru(previous); curve; curve = NextThru(curve)) {
    const auto* const found = QelCast<QelPCurve>(curve);
    if (found && found->GetSupport() == support) return found;
  }
  return nullptr;
}

short QelMapXTable::GetRelativeOrientation(const QelCurve* curve) const {
  const int place = GetPlace(curve);
  const int own = place == 0 ? 1 : MapAt(place).GetOrientation();
  const int inside = CurveAt(place) == curve ? 1 : GetNested(place).GetRelativeOrientation(curve);
  return static_cast<short>(own * inside);
}

// --- Parameters

void QelMapXTable::Clamp(QelCrvParam& param, const QelCurve* curve) const {
  const QelMapX* const map = GetMapX(curve);
  if (!map) return;
  QelCrvParam low, high;
  map->GetLimits(curve, low, high);
  double value = param.GetParam();
  const QelMathInterval range(low.GetParam(), high.GetParam());
  if (range.IsContaining(value)) return;
  const QelMathTurns turns = QelTurnsOf(curve);
  // The ends of a whole turn are equally near to its middle.
  value = turns.IsWholeTurn(range) ? turns.MoveInto(range, value)
                                   : turns.MoveNear(0.5 * (range.GetLow() + range.GetHigh()), value);
  // An edge's only curve tells how far it goes there: a line over a seam has other limits for each place.
  const QelCurveSource* const source = QelSourceOf(curve);
  if (map->IsATypeOf(QelBareMapXType) && !turns.ComesBack() && source) {
    QelCrvLimits limits;
    source->GetMaxLimitsAround({value, value}, limits);
    limits.GetExtremities(low, high);
  }
  param = value > high.GetParam()  ? high
          : value < low.GetParam() ? low
                                   : QelCrvParam(value, curve->GetParamReference());
}

bool QelMapXTable::Carry(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                         QelCrvParam& result, const Way& way) const {
  const int start = FindPlace(from), end = FindPlace(to);
  if (start < 0 || end < 0) return false;
  result = param;
  if (from == to) {
    Clamp(result, to);
    return true;
  }
  const QelCurve *const first = CurveAt(start), *const last = CurveAt(end);
  if (first == last) return GetNested(start).Carry(param, from, to, result, way);
  // Out of the nested edge curve, over the reference curve, and into the other one.
  if (first != from) {
    const QelEdgeCurveRefKvo& nested = GetNested(start);
    if (!nested.Carry(result, from, first, result, way)) return false;
    // Of a closed curve it can be a piece that lies over the seam. What the map covers lies right already.
    const double value = result.GetParam();
    if (!MapAt(std::max(start, 1)).GetLimits(first).GetRange().IsContaining(value)) {
      const QelMathInterval whole = nested.GetMaxLimits().GetRange();
      if (!whole.IsContaining(value))
        result.SetParam(QelTurnsOf(nested.GetTable().GetCurveRep()).MoveInto(whole, value),
                        nested.GetParamReference());
    }
  }
  const auto pass = [&](const QelMapX& map, const QelCurve* side) {
    way.tolerance ? map.GetApproximateEquivalentParam(side, result, *way.tolerance, result)
                  : map.GetEquivalentParam(side, result, result, way.mode);
  };
  if (start > 0) pass(MapAt(start), first);
  if (end > 0) pass(MapAt(end), GetRefCurve());
  if (last != to) return GetNested(end).Carry(result, last, to, result, way);
  if (first != from) Clamp(result, to);
  return true;
}

QelCrvLimits QelMapXTable::MapLimits(const QelCrvLimits& limits, const QelCurve* to) const {
  const int place = GetPlace(to);
  const auto [start, end] = limits.GetExtremities();
  QelMathInterval range = QelMathInterval::Between(start, end);
  if (place > 0) range = MapAt(place).GetImage(true, range);
  const QelCurve* const direct = CurveAt(place);
  const QelCrvLimits there(range.GetLow(), range.GetHigh(), direct->GetParamReference());
  return direct == to ? there : GetNested(place).GetTable().MapLimits(there, to);
}

// --- Maps between two curves

namespace {

using OwnedMap = std::unique_ptr<QelMapX>;

// Equal parameters on a similar curve and its own reference curve change nothing; left out, they don't narrow
// the ranges either.
bool IsTransparent(const QelMapX& map) {
  if (!QelKvoSwitches::Get().Kvo_TrivialMapxCompose &&
      QelMathDirtyKvoLevel(0) < QelKvoVersionLevel_EdgeCrvSimplify_NotComposeWithTrivial)
    return false;
  const auto* const similar =
      map.GetType() == QelTrivialMapXType ? QelCast<QelSimCurve>(map.GetCurve()) : nullptr;
  return similar && similar->GetRefCurve() == map.GetRefCurve();
}

// On a nested edge curve that is a piece of a closed curve, the ranges of two maps can lie turns apart.
// Brings them together, from the first map's curve to the second map's reference curve.
void BringTogether(OwnedMap& first, QelMapX& second) {
  QelCurve* const shared = second.GetRefCurve();
  const QelEdgeCurveRefKvo* const edge = QelEdgeCurveRefKvo::Of(shared);
  const QelMathTurns turns = edge ? QelTurnsOf(edge->GetTable().GetCurveRep()) : QelMathTurns();
  if (!turns.GoesOn()) return;
  const QelCrvLimits limits = first->GetLimits(shared), others = second.GetLimits(shared);
  const QelMathInterval range = limits.GetRange(), other = others.GetRange();
  if (turns.IsWholeTurn(range)) return first->SetLimits(shared, others);
  if (turns.IsWholeTurn(other)) return second.SetLimits(shared, limits);
  const double shift = turns.GetShiftTowards(other, range);
  if (shift == 0) return;
  const QelMathTransformation1D change(1, shift);
  QelMapX* const moved = first->SetCurve(shared, shared, &change);
  if (moved != first.get()) first.reset(moved);
}

}  // namespace

std::unique_ptr<QelMapX> QelMapXTable::CreateMapX(const QelCurve* first, const QelCurve* second) const {
  const int start = GetPlace(first), end = GetPlace(second);
  const QelCurve *const outer = CurveAt(start), *const lastOuter = CurveAt(end);
  if (first == second && first == outer)
    return std::make_unique<QelTrivialMapX>(first, GetMapX(first)->GetLimits(first), second, 0.0);
  if (outer == lastOuter) return OwnedMap(GetNested(start).GetMapX(first, second));

  OwnedMap map;
  if (start > 0 && end > 0) {
    map.reset(MapAt(start).CreateComposition(&MapAt(end)));
  } else {
    map.reset(MapAt(std::max(start, end)).Duplicate());
    if (start > 0) map->Invert();
  }
  if (map && outer != first) {
    OwnedMap inner(GetNested(start).GetMapX(first, outer));
    if (!inner) return nullptr;
    if (!IsTransparent(*inner)) {
      BringTogether(inner, *map);
      map.reset(inner->CreateComposition(map.get()));
    }
  }
  if (map && lastOuter != second) {
    const OwnedMap inner(GetNested(end).GetMapX(lastOuter, second));
    if (!inner) return nullptr;
    if (!IsTransparent(*inner)) {
      BringTogether(map, *inner);
      map.reset(map->CreateComposition(inner.get()));
    }
  }
  return map;
}

// --- Distances

double QelMapXTable::ComputeGap(const Maps& maps) {
  if (maps.empty()) return 0;
  // The other curves of a nested edge curve lie that much farther away.
  const auto gapInside = [](const QelCurve* curve) {
    const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(curve);
    return nested ? nested->GetMaxGap() : 0;
  };
  double largest = 0;
  int count = 0;
  for (const auto& map : maps) {
    if (!map->GetCurve()) continue;
    ++count;
    const double gap = map.use_count() > 1 ? map->MeasureMaxGap() : map->ComputeMaxGap();
    largest = std::max(largest, gap + gapInside(map->GetCurve()));
  }
  const double gap = gapInside(maps.front()->GetRefCurve()) + (count > 1 ? 2 * largest : largest);
  return std::min(gap, std::numeric_limits<double>::max());  // a record has no room for an infinite one
}

double QelMapXTable::GetGap(double modelSize) const {
  const double known = _gap;
  // One that is large beside the model was often given without care.
  if (known >= 0 && !(known > 1.0 && known > 0.001 * modelSize)) return known;
  return _gap = MeasureGap();
}

void QelMapXTable::TakeGapAsDistance() {
  for (const auto& map : _maps) {
    // A nested edge curve has told its gap. Its curves can have come apart since.
    const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(map->GetCurve());
    if (nested && nested->GetMargin() > nested->GetMaxGap()) return;
  }
  _distance = _gap.load();
}

double QelMapXTable::GetDistance(double gap) const {
  double distance = _distance;
  if (distance != kNotMeasured) return distance;
  distance = 0;
  for (const auto& map : _maps) {
    const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(map->GetCurve());
    try {
      double measured = map->MeasureMaxGap(std::max(gap, QelGetDefaultTolerance().GetTinyLength()));
      if (nested) measured += nested->GetMargin();
      if (std::isfinite(measured)) distance = std::max(distance, measured);
    } catch (const QelError&) {
      // The curve has become too short for the edge. What is known of the gap has to do.
    }
  }
  return _distance = distance;
}
