/*
 * Carries parameters and ranges between the curves that an edge curve joins, and keeps its gap and
 * limits in step with them. Place 0 is the reference curve, place k the curve of map k - 1, and a
 * curve inside a nested edge curve has the place of that edge curve. Lookups rest on a cached list
 * of contents, which lasts until DropCaches, so changed maps need that call. A parameter goes over
 * the reference curve from one curve to another, and nested edge curves do their own part of the
 * way. Gaps are measured when first needed and stored.
 */
#include <algorithm>
#include <cmath>
#include <unordered_map>
#include <unordered_set>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelTrivialMapX.h"

namespace {

QelMathInterval RangeOf(const QelCrvLimits& limits) {
  const auto [low, high] = limits.GetExtremities();
  return {low, high};
}

}  // namespace

// --- What the edge curve contains

struct QelEdgeCurveRefKvo::Contents {
  struct Where {
    int place;               // the number of the direct curve that is, or contains, the curve
    QelPtr<QelCurve> curve;  // nobody tells when the model of a nested edge curve is closed
    int leaf = -1;           // the place among the leaves; -1 for edge curves
  };

  // The place given first stays, as try_emplace leaves an existing entry alone. GetContents relies
  // on that.
  void Add(const QelCurve* curve, int place) {
    curves.try_emplace(curve, Where{place, const_cast<QelCurve*>(curve)});
  }
  void AddLeaf(const QelCurve* curve) {
    // The curve must have been through Add before, because at() throws for an unknown one.
    Where& where = curves.at(curve);
    if (where.leaf >= 0) return;  // several nested edge curves share it
    leaves.push_back(curve);
    where.leaf = static_cast<int>(leaves.size()) - 1;
  }

  std::unordered_map<const QelCurve*, Where> curves;
  std::vector<const QelCurve*> leaves;  // the curves that are no edge curves, each once
};

// Builds the list at the first call and takes in the finished lists of nested edge curves. The
// reference it returns is good until DropCaches deletes the list.
const QelEdgeCurveRefKvo::Contents& QelEdgeCurveRefKvo::GetContents() const {
  const QelEdgeCurveRefKvo& edge = WhoAnswers();
  if (const Contents* const known = edge._contents.load(std::memory_order_acquire)) return *known;
  auto made = std::make_unique<Contents>();
  const int count = GetNbCurves();
  // Direct curves come first, so one that also lies in a nested edge curve keeps its own place.
  // With the table A, E, B, where E holds B too, B gets 2 and not 1.
  for (int i = 0; i < count; ++i) made->Add(CurveAt(i), i);
  for (int i = 0; i < count; ++i) {
    const QelEdgeCurveRefKvo* const nested = Of(CurveAt(i));
    if (!nested) {
      made->AddLeaf(CurveAt(i));
      continue;
    }
    const Contents& inner = nested->GetContents();
    for (const auto& [curve, where] : inner.curves) made->Add(curve, i);
    for (const QelCurve* const leaf : inner.leaves) made->AddLeaf(leaf);
  }
  // Another thread may have been faster.
  const Contents* kept = nullptr;
  // When another list is already there, the exchange fails and puts that one in kept. The list
  // made here is then freed on return, and all callers share a single one.
  if (edge._contents.compare_exchange_strong(kept, made.get(), std::memory_order_acq_rel))
    kept = made.release();
  return *kept;
}

// Adds the curves on both sides of the maps, and those of nested edge curves, to the set. Wherever
// the walk meets the changed edge curve it reads the given maps instead of its stored ones, so a
// new table can be examined before it is in place.
void QelEdgeCurveRefKvo::CollectCurves(const QelEdgeCurveRefKvo& changed, const Maps& maps,
                                       std::unordered_set<const QelCurve*>& curves) const {
  const QelEdgeCurveRefKvo& edge = WhoAnswers();
  for (const auto& map : &edge == &changed ? maps : edge._maps) {
    for (const QelCurve* const side : {map->GetRefCurve(), map->GetCurve()}) {
      // Only a curve that is new to the set is entered, so a shared edge curve is walked once and
      // a circle comes to an end.
      const bool isNew = side && curves.insert(side).second;
      if (const QelEdgeCurveRefKvo* const nested = isNew ? Of(side) : nullptr)
        nested->CollectCurves(changed, maps, curves);
    }
  }
}

// Lists the points on this edge curve, or on edge curves around it, that are specified on a curve
// no longer found once the given maps apply. Each lost curve of a point gives an entry of its own.
std::vector<QelEdgeCurveRefKvo::LostPlace> QelEdgeCurveRefKvo::FindLostPlaces(const Maps& maps) const {
  std::vector<LostPlace> lost;
  std::vector<const QelEdgeCurveRefKvo*> edges{this};
  // The list grows inside the loop as outer edge curves are found, hence the index: iterators
  // would not survive push_back.
  for (std::size_t i = 0; i < edges.size(); ++i) {
    std::unordered_set<const QelCurve*> curves;
    for (const QelKvoLink& link : edges[i]->GetUses().GetUsers()) {
      if (!link.holder->IsInserted() || link.holder->IsBeingDestroyed()) continue;
      if (link.holder->IsATypeOf(QelEdgeCurve::TypeCode)) {
        const auto* const outer = static_cast<const QelEdgeCurveRefKvo*>(link.holder);
        if (std::find(edges.begin(), edges.end(), outer) == edges.end()) edges.push_back(outer);
      }
      if (!link.holder->IsATypeOf(QelPointOnEdgeCurve::TypeCode)) continue;
      auto* const point = static_cast<QelPointOnEdgeCurveKvo*>(link.holder);
      if (point->GetCurve() != edges[i]->GetOwnCurve()) continue;
      // The set is filled when the first point turns up, as many edge curves have none. The edge
      // curve itself goes in too, so a place given on it does not count as lost.
      if (curves.empty()) {
        curves.insert(point->GetCurve());
        edges[i]->CollectCurves(*this, maps, curves);
      }
      for (int k = 0; k < point->GetNumberOfSpecCurves(); ++k) {
        QelCurve* curve = nullptr;
        QelCrvParam param;
        point->GetSpec(k, curve, param);
        if (!curves.contains(curve)) lost.push_back({point, curve});
      }
    }
  }
  return lost;
}

void QelEdgeCurveRefKvo::DropCaches() {
  // References from GetContents die here, so none may be held across this call.
  delete _contents.exchange(nullptr);
  QelCurveBaseKvo::DropCaches();
}

// Gives the place of the direct curve that is, or contains, the curve, and -1 for null, an empty
// table or a stranger. The first two curves are found without building the contents.
int QelEdgeCurveRefKvo::FindPlace(const QelCurve* curve) const {
  const QelEdgeCurveRefKvo& edge = WhoAnswers();
  if (!curve || edge._maps.empty()) return -1;
  if (curve == edge._reference.Get()) return 0;
  if (curve == edge._maps.front()->GetCurve()) return 1;
  const Contents& contents = GetContents();
  const auto found = contents.curves.find(curve);
  return found == contents.curves.end() ? -1 : found->second.place;
}

namespace {

// Apart from its callers, which are quicker for it.
[[noreturn, gnu::noinline]] void ThrowStranger() {
  QelGeometricObjectsInputError(QelErrorNotOfEdge)
      .SetParameters(1, "Curve")
      .Throw("QelEdgeCurveRefKvo", __LINE__);
}

}  // namespace

int QelEdgeCurveRefKvo::CheckPlace(const QelCurve* curve) const {
  const int place = FindPlace(curve);
  if (place < 0) ThrowStranger();
  return place;
}

// Place 0 is the reference curve and belongs to no single map, so place 3 reads map 2. The place
// must be in range, as nothing is checked here.
QelCurve* QelEdgeCurveRefKvo::CurveAt(int place) const {
  return place == 0 ? GetRefCurve() : GetMaps()[static_cast<std::size_t>(place) - 1]->GetCurve();
}

const QelEdgeCurveRefKvo& QelEdgeCurveRefKvo::NestedAt(int place) const {
  const QelEdgeCurveRefKvo* const nested = Of(CurveAt(place));
  QelCheckPointer(nested, "Curve pointer");
  return *nested;
}

// The edge curve itself stands for its reference curve, with which it shares its parameters. Other
// curves, and null, come back unchanged.
const QelCurve* QelEdgeCurveRefKvo::Translate(const QelCurve* curve) const {
  const QelEdgeCurveRefKvo& edge = WhoAnswers();
  const bool isOwn = curve && (curve == GetOwnCurve() || curve == edge.GetOwnCurve());
  return isOwn ? edge._reference.Get() : curve;
}

// --- The table

int QelEdgeCurveRefKvo::GetNbCurves() const {
  const Maps& maps = GetMaps();
  if (maps.empty()) return 0;
  // A first map without a second curve means that the reference curve stands alone. Otherwise
  // three maps make four curves.
  return maps.front()->GetCurve() ? GetNbMapX() + 1 : 1;
}

QelCurve* QelEdgeCurveRefKvo::GetCurveRep() const {
  QelCurve* curve = GetRefCurve();
  while (const QelEdgeCurveRefKvo* const nested = Of(curve)) curve = nested->GetRefCurve();
  if (!curve) return QelNoObject();
  return curve;
}

QelCurve* QelEdgeCurveRefKvo::GetICurve(int i, QelMapX** entry) const {
  if (i < 0 || i >= GetNbCurves())
    QelGeometricObjectsInputError(QelErrorNotOfEdge)
        .SetParameters(1, "Curve")
        .SetParameters(1, i)
        .Throw("QelEdgeCurveRefKvo", __LINE__);
  // The reference curve has no map of its own and gets the first one, so places 0 and 1 both give
  // map 0.
  if (entry) *entry = GetMaps()[static_cast<std::size_t>(std::max(i - 1, 0))].get();
  return CurveAt(i);
}

QelMapX* QelEdgeCurveRefKvo::GetMapX(const QelCurve* curve) const {
  const int place = FindPlace(curve);
  // A curve inside a nested edge curve has a place, but its map is in that nested table, so the
  // answer here is null.
  if (place < 0 || CurveAt(place) != curve) return nullptr;
  return GetMaps()[static_cast<std::size_t>(std::max(place - 1, 0))].get();
}

// --- Curves

const QelCurve* QelEdgeCurveRefKvo::Next(const QelCurve* previous) const {
  if (!previous) return GetRefCurve();
  int place = FindPlace(previous);
  if (place < 0 || CurveAt(place) != previous) return nullptr;
  // A curve that stands in the table twice counts once, or the walk would go in a circle.
  const int count = GetNbCurves();
  // FindPlace gives the first place of a curve. In the table A, B, A the last place yields 0
  // instead of 2 and is passed over.
  do {
    if (++place >= count) return nullptr;
  } while (FindPlace(CurveAt(place)) != place);
  return CurveAt(place);
}

// Walks the curves that are no edge curves, at any depth, in the order of the contents. Null
// starts the walk; an edge curve or a stranger as the previous curve ends it.
const QelCurve* QelEdgeCurveRefKvo::NextThru(const QelCurve* previous) const {
  const Contents& contents = GetContents();
  std::size_t next = 0;
  if (previous) {
    const auto found = contents.curves.find(previous);
    if (found == contents.curves.end() || found->second.leaf < 0) return nullptr;
    next = static_cast<std::size_t>(found->second.leaf) + 1;
  }
  return next < contents.leaves.size() ? contents.leaves[next] : nullptr;
}

const QelPCurve* QelEdgeCurveRefKvo::NextOnSupport(const QelCurve* previous,
                                                   const QelSurface* support) const {
  for (const QelCurve* curve = NextThru(previous); curve; curve = NextThru(curve)) {
    const auto* const found = QelCast<QelPCurve>(curve);
    if (found && found->GetSupport() == support) return found;
  }
  return nullptr;
}

bool QelEdgeCurveRefKvo::IsContaining(const QelCurve* curve) const {
  return FindPlace(Translate(curve)) >= 0;
}

short QelEdgeCurveRefKvo::GetRelativeOrientation(const QelCurve* curve) const {
  const QelCurve* const wanted = Translate(curve);
  const int place = CheckPlace(wanted);
  // Orientations multiply along the way: a reversed curve in a nested edge curve that is itself
  // reversed gives -1 * -1 = 1.
  const int own = place == 0 ? 1 : GetMaps()[static_cast<std::size_t>(place) - 1]->GetOrientation();
  const QelCurve* const direct = CurveAt(place);
  const int inside = direct == wanted ? 1 : NestedAt(place).GetRelativeOrientation(wanted);
  return static_cast<short>(own * inside);
}

// --- Parameters

void QelEdgeCurveRefKvo::Clamp(QelCrvParam& param, const QelCurve* curve) const {
  // Only direct curves have a map here, so for others the parameter stays as it is.
  const QelMapX* const map = GetMapX(curve);
  if (!map) return;
  QelCrvParam low, high;
  map->GetLimits(curve, low, high);
  double value = param.GetParam();
  if (value >= low.GetParam() && value <= high.GetParam()) return;
  // Whole turns are tried first, because on a closed curve a value outside the range can be a
  // place inside it. Only what still lies outside is set to the nearer end.
  value = QelTurnsOf(curve).MoveInto({low.GetParam(), high.GetParam()}, value);
  param = value > high.GetParam()  ? high
          : value < low.GetParam() ? low
                                   : QelCrvParam(value, curve->GetParamReference());
}

// Takes a parameter from one curve to another, with step doing the work of each map: it gets the
// map, the curve the parameter is on, and the parameter to change. From inside a nested edge curve
// at place 2 to inside one at place 3, the first nested one brings it to its own curve, map 1 to
// the reference curve, map 2 to the curve at place 3, and the second nested one to the target.
// False means that a curve is unknown, and result is then not to be used.
template <class Step>
bool QelEdgeCurveRefKvo::Carry(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                               QelCrvParam& result, const Step& step) const {
  const QelCurve *const source = Translate(from), *const target = Translate(to);
  const int start = FindPlace(source), end = FindPlace(target);
  if (start < 0 || end < 0) return false;
  // The calls below pass result as param as well, so from here on param changes with it.
  result = param;
  if (source == target) {
    Clamp(result, target);
    return true;
  }
  const QelCurve *const first = CurveAt(start), *const last = CurveAt(end);
  // Both curves lie in the same nested edge curve, which can do it alone, without the maps of this
  // table.
  if (first == last) return NestedAt(start).Carry(param, source, target, result, step);
  // Out of the nested edge curve, over the reference curve, and into the other one.
  if (first != source) {
    const QelEdgeCurveRefKvo& nested = NestedAt(start);
    if (!nested.Carry(result, source, first, result, step)) return false;
    // Of a closed curve it can be a piece that lies over the seam.
    const QelMathInterval whole = RangeOf(nested.GetMaxLimits());
    if (const double value = result.GetParam(); !whole.IsContaining(value))
      result.SetParam(QelTurnsOf(nested.GetCurveRep()).MoveInto(whole, value), nested.GetParamReference());
  }
  const Maps& maps = GetMaps();
  if (start > 0) step(*maps[static_cast<std::size_t>(start) - 1], first, result);
  if (end > 0) step(*maps[static_cast<std::size_t>(end) - 1], GetRefCurve(), result);
  if (last != target) return NestedAt(end).Carry(result, last, target, result, step);
  // After a way out of a nested edge curve the value can lie outside the range of the target's
  // map.
  if (first != source) Clamp(result, target);
  return true;
}

void QelEdgeCurveRefKvo::GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from,
                                            const QelCurve* to, QelCrvParam& result, short mode) const {
  // Time counts where the first map, often the only one, does it all. It also knows this edge curve.
  if (!_maps.empty()) {
    // This way neither looks up places nor clamps to the range; all other pairs go through Carry.
    const QelMapX& map = *_maps.front();
    const QelCurve* const curve = map.GetCurve();
    const auto isReference = [&map](const QelCurve* side) {
      return side == map.GetRefCurve() || side == map.GetEdgeCurve();
    };
    if (curve && ((from == curve && isReference(to)) || (to == curve && isReference(from))))
      return map.GetEquivalentParam(from, param, result, mode);
  }
  const auto step = [mode](const QelMapX& map, const QelCurve* side, QelCrvParam& carried) {
    map.GetEquivalentParam(side, carried, carried, mode);
  };
  if (!Carry(param, from, to, result, step)) ThrowStranger();
}

long QelEdgeCurveRefKvo::GetApproximateEquivalentPoint(const QelCrvParam& param, const QelCurve* from,
                                                       const QelCurve* to, const double& tolerance,
                                                       QelCrvParam& result) const {
  constexpr long unknownCurve = 0x80004005;
  const auto step = [&tolerance](const QelMapX& map, const QelCurve* side, QelCrvParam& carried) {
    map.GetApproximateEquivalentParam(side, carried, tolerance, carried);
  };
  // Unlike GetEquivalentPoint, an unknown curve is reported by the return value and not thrown.
  return Carry(param, from, to, result, step) ? 0 : unknownCurve;
}

// The limits are on the reference curve. For a curve inside a nested edge curve they go to that
// edge curve first, which maps them on from its own reference curve.
QelCrvLimits QelEdgeCurveRefKvo::MapLimits(const QelCrvLimits& limits, const QelCurve* to) const {
  const int place = CheckPlace(to);
  const auto [start, end] = limits.GetExtremities();
  // The ends are put in order, since an interval takes its low end first.
  QelMathInterval range(std::min(start, end), std::max(start, end));
  if (place > 0) range = GetMaps()[static_cast<std::size_t>(place) - 1]->GetImage(true, range);
  const QelCurve* const direct = CurveAt(place);
  const QelCrvLimits there(range.GetLow(), range.GetHigh(), direct->GetParamReference());
  return direct == to ? there : NestedAt(place).MapLimits(there, to);
}

namespace {

void CheckPlaces(int n, const QelCurve* const curves[], const QelCrvParam params[]) {
  QelCheckCount(n, 1, "number of specified parameters");
  QelCheckPointer(curves, "Array");
  QelCheckPointer(params, "Array");
}

}  // namespace

void QelEdgeCurveRefKvo::GetEquivalentParam(int n, const QelCurve* const curves[], const QelCrvParam params[],
                                            QelCrvParam& result) const {
  CheckPlaces(n, curves, params);
  // A parameter given on the reference curve, or on the edge curve itself, is taken as it is. Only
  // without one does Compare work out a middle value from all of them.
  const QelCurve* const* const found = std::find_if(
      curves, curves + n, [this](const QelCurve* curve) { return Translate(curve) == GetRefCurve(); });
  if (found == curves + n) {
    Compare(n, curves, params, result, nullptr);
    return;
  }
  result = params[found - curves];
  result.SetParamReference(GetParamReference());
}

// Brings all parameters to the reference curve, puts the middle of their spread into result and
// tells how far apart they are. The first parameter is the one from which the others are counted
// on a closed curve.
int QelEdgeCurveRefKvo::Compare(int n, const QelCurve* const curves[], const QelCrvParam params[],
                                QelCrvParam& result, double* length) const {
  CheckPlaces(n, curves, params);
  const auto [start, end] = GetMaxLimits().GetExtremities();
  // The edge can be a piece of a closed curve.
  const double turn = EndsMeet() ? end - start : QelTurnsOf(GetCurveRep()).GetTurn();
  double first = 0, low = 0, high = 0;
  for (int i = 0; i < n; ++i) {
    QelCrvParam param;
    GetEquivalentPoint(params[i], curves[i], GetRefCurve(), param);
    double value = param.GetParam();
    if (i == 0) {
      first = low = high = value;
      continue;
    }
    // With a turn of 10, a first value of 9.8 and a second of 0.6, the difference -9.2 becomes 0.8
    // and the second value 10.6. The spread is then 0.8, not 9.2.
    if (turn > 0) value = first + std::remainder(value - first, turn);  // the nearer way round
    low = std::min(low, value);
    high = std::max(high, value);
  }
  double middle = 0.5 * (low + high);
  // Rounding must not move an end a turn away: on a piece of a closed curve that is another place.
  const double margin = GetToleranceObject().Margin(start, end);
  // The middle of 9.8 and 10.6 is 10.2; on a range from 0 to 10 it comes back as 0.2.
  if (turn > 0 && middle < start - margin) middle += turn;
  if (turn > 0 && middle > end + margin) middle -= turn;
  result.SetParam(middle, GetParamReference());
  // The length is an estimate: the speed of the curve at the middle times the spread of the
  // parameters.
  const double distance = EvalFirstDeriv(result).Norm() * (high - low);
  if (length) *length = distance;
  const QelTolerance& tolerance = GetToleranceObject();
  if (distance < tolerance.GetTinyLength()) return QelEdgeCurveSame;
  return distance < tolerance.GetLengthResolution() ? QelEdgeCurveClose : QelEdgeCurveApart;
}

// --- Maps between two curves

namespace {

using OwnedMap = std::unique_ptr<QelMapX>;

// Equal parameters on a similar curve and its own reference curve change nothing; left out, they don't narrow
// the ranges either.
bool IsTransparent(const QelMapX& map) {
  // Unless the switch is set or the level is high enough, trivial maps are composed like all
  // others.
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
  const QelMathTurns turns = edge ? QelTurnsOf(edge->GetCurveRep()) : QelMathTurns();
  if (!turns.GoesOn()) return;
  const QelCrvLimits limits = first->GetLimits(shared), others = second.GetLimits(shared);
  const QelMathInterval range = RangeOf(limits), other = RangeOf(others);
  // A range of a whole turn has no place of its own to keep, so it takes over the limits of the
  // other map, and no shift is needed.
  if (turns.IsWholeTurn(range)) return first->SetLimits(shared, others);
  if (turns.IsWholeTurn(other)) return second.SetLimits(shared, limits);
  const double shift = turns.GetShiftTowards(other, range);
  if (shift == 0) return;
  const QelMathTransformation1D change(1, shift);
  // SetCurve can return a different map from the one it was called on. The old one is then freed,
  // which is why first is passed as the owning pointer.
  QelMapX* const moved = first->SetCurve(shared, shared, &change);
  if (moved != first.get()) first.reset(moved);
}

}  // namespace

// Makes a map from the first curve to the second, which the caller owns. It starts with the part
// between the two direct curves, then adds the way out of a nested edge curve in front and the way
// into another behind. A curve that is not in the edge curve is thrown as an error.
QelMapX* QelEdgeCurveRefKvo::GetMapX(const QelCurve* first, const QelCurve* second) const {
  const QelCurve *const source = Translate(first), *const target = Translate(second);
  const int start = CheckPlace(source), end = CheckPlace(target);
  const QelCurve *const outer = CurveAt(start), *const lastOuter = CurveAt(end);
  OwnedMap map;
  if (source == target) {
    // Nested curves have their entry in the edge curve around them.
    const QelMapX* const entry = outer == source ? GetMapX(source) : nullptr;
    if (!entry) return outer == source ? nullptr : NestedAt(start).GetMapX(source, target);
    // From a curve to itself nothing changes, but the map still carries the range which the table
    // has for that curve.
    return new QelTrivialMapX(first, entry->GetLimits(source), second, 0.0);
  }
  if (outer == lastOuter) {
    map.reset(NestedAt(start).GetMapX(source, target));
  } else {
    const auto entryAt = [&](int place) { return GetMaps()[static_cast<std::size_t>(place) - 1].get(); };
    if (start > 0 && end > 0) {
      map.reset(entryAt(start)->CreateComposition(entryAt(end)));
    } else {
      // One of the two is the reference curve, so a single entry does it. It is copied because the
      // table keeps its own.
      map.reset(entryAt(std::max(start, end))->Duplicate());
      // Entries lead away from the reference curve; a way that starts at the other curve needs the
      // inverse.
      if (start > 0) map->Invert();
    }
    if (map && outer != source) {
      // The nested edge curve is asked for a map to its own curve, which it takes as its reference
      // curve. That curve is where the two maps meet.
      OwnedMap inner(NestedAt(start).GetMapX(source, outer));
      if (!inner) return QelNoObject();
      if (!IsTransparent(*inner)) {
        BringTogether(inner, *map);
        map.reset(inner->CreateComposition(map.get()));
      }
    }
    if (map && lastOuter != target) {
      const OwnedMap inner(NestedAt(end).GetMapX(lastOuter, target));
      if (!inner) return QelNoObject();
      if (!IsTransparent(*inner)) {
        BringTogether(map, *inner);
        map.reset(map->CreateComposition(inner.get()));
      }
    }
  }
  if (!map) return QelNoObject();
  // The search may have put a reference curve in place of an edge curve. The map has to name the
  // curves that were asked for, also because BringTogether finds the nested edge curve by them.
  map->SetCurves(first, second);
  // A copied entry can still name the edge curve it came from, while the result stands by itself.
  map->SetEdgeCurve(nullptr);
  return map.release();
}

QelMathFunctionX* QelEdgeCurveRefKvo::GetParamMap(const QelCurve* from, const QelCurve* to,
                                                  unsigned char flag, const double* values) const {
  // The map is needed only to make the function and is freed on return.
  const OwnedMap map(GetMapX(from, to));
  return map ? map->CreateFunctionX(1, flag, values) : nullptr;
}

// --- Gap, and what follows from changed curves

namespace {

// The gap between any two curves of a table, from the gap of each map.
template <class GapOfMap>
double CombineGaps(const QelEdgeCurveRefKvo::Maps& maps, const GapOfMap& gapOfMap) {
  double largest = 0;
  int count = 0;
  for (const auto& map : maps) {
    if (!map->GetCurve()) continue;
    ++count;
    double gap = gapOfMap(map);
    if (const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(map->GetCurve()))
      gap += nested->GetMaxGap();  // its other curves lie that much farther away
    largest = std::max(largest, gap);
  }
  const QelEdgeCurveRefKvo* const reference =
      maps.empty() ? nullptr : QelEdgeCurveRefKvo::Of(maps.front()->GetRefCurve());
  // Two curves can lie on opposite sides of the reference curve, so with several maps the largest
  // gap counts twice. Gaps of 0.01 and 0.03 give 0.06, while a single map with 0.03 gives 0.03. If
  // the reference curve is an edge curve, its own gap is added.
  return (reference ? reference->GetMaxGap() : 0) + (count > 1 ? 2 * largest : largest);
}

}  // namespace

double QelEdgeCurveRefKvo::ComputeGapOf(const Maps& maps) {
  return CombineGaps(maps, [](const std::shared_ptr<QelMapX>& map) {
    // One that is also in use elsewhere stays as it is: the new table may still be refused.
    return map.use_count() > 1 ? map->MeasureMaxGap() : map->ComputeMaxGap();
  });
}

double QelEdgeCurveRefKvo::MeasureMaxGap() const {
  return CombineGaps(GetMaps(), [](const std::shared_ptr<QelMapX>& map) { return map->MeasureMaxGap(); });
}

double QelEdgeCurveRefKvo::GetMaxGap() const {
  const QelEdgeCurveRefKvo& edge = WhoAnswers();
  // A value below zero is not known yet. In a model of size 10000 a stored 2 is kept, since it is
  // not above 0.001 * 10000 = 10, but a stored 12 is measured anew.
  const double known = edge._maxGap;
  // One that is large beside the model was often given without care.
  if (known >= 0 && !(known > 1.0 && known > 0.001 * GetModelSize())) return known;
  const double measured = MeasureMaxGap();
  edge._maxGap = measured;
  return measured;
}

// Gives the larger of the gap and the distance measured on the maps. The distance is kept after
// the first call, and values that are not finite don't enter it.
double QelEdgeCurveRefKvo::GetMargin() const {
  const QelEdgeCurveRefKvo& edge = WhoAnswers();
  double distance = edge._distance;
  if (distance == kNotMeasured) {
    distance = 0;
    for (const auto& map : edge._maps) {
      const QelEdgeCurveRefKvo* const nested = Of(map->GetCurve());
      try {
        const double measured = map->MeasureMaxGap() + (nested ? nested->GetMargin() : 0);
        if (std::isfinite(measured)) distance = std::max(distance, measured);
      } catch (const QelError&) {
        // The curve has become too short for the edge. What is known of the gap has to do.
      }
    }
    edge._distance = distance;
  }
  return std::max(GetMaxGap(), distance);
}

// Finds the edge curves around this one, at any depth, whose stored gap may be too small once this
// gap has grown. If it has not grown the list is empty, as the stored gaps still have enough room.
std::vector<QelEdgeCurveRefKvo*> QelEdgeCurveRefKvo::FindGapsAbove(double gap) {
  std::vector<QelEdgeCurveRefKvo*> outer;
  if (!(gap > _maxGap)) return outer;
  std::unordered_set<const QelKvoObject*> known;
  const auto addUsers = [&](const QelKvoObject& inner) {
    for (const QelKvoLink& link : inner.GetUses().GetUsers()) {
      if (link.holder->IsBeingDestroyed() || !link.holder->IsATypeOf(QelEdgeCurve::TypeCode)) continue;
      auto* const edge = static_cast<QelEdgeCurveRefKvo*>(link.holder);
      // An edge curve without a stored gap has nothing to forget and is not searched beyond. The
      // set keeps one that is reached by two ways from being listed twice.
      if (edge->_maxGap != kNotMeasured && known.insert(edge).second) outer.push_back(edge);
    }
  };
  addUsers(*this);
  // The list grows while it is walked, which brings in the next edge curves outwards.
  for (std::size_t i = 0; i < outer.size(); ++i) addUsers(*outer[i]);
  return outer;
}

double QelEdgeCurveRefKvo::ComputeMaxGap() {
  const double former = _maxGap, measured = ComputeGapOf(_maps);
  // This has to come before the new gap is stored, because FindGapsAbove compares with the former
  // one.
  for (QelEdgeCurveRefKvo* const edge : FindGapsAbove(measured)) edge->StoreMaxGap(kNotMeasured);
  StoreMaxGap(measured);
  if (measured != former) SetDiff_Modified(1);
  return measured;
}

void QelEdgeCurveRefKvo::UpdateMapX() {
  if (_maps.empty()) return QelKvonull();
  CutToCurves(_maps);
}

namespace {

// The part of the reference curve on which both curves of a map are still there.
QelMathInterval FindCovered(const QelMapX& map) {
  const QelCurve *const reference = map.GetRefCurve(), *const curve = map.GetCurve();
  const QelMathTurns turns = QelTurnsOf(reference);
  QelMathInterval covered = RangeOf(map.GetLimits(reference));
  // On a reference curve that does not come back to its start, nothing beyond its ends counts as
  // covered.
  if (!turns.ComesBack()) covered = turns.GetCommon(covered, turns.GetWhole());
  // Without a second curve, or with a closed one, only the range on the reference curve narrows
  // the result.
  if (!curve || QelTurnsOf(curve).ComesBack()) return covered;
  for (const QelCrvLimits& limits : {map.GetLimits(curve), curve->GetMaxLimits()})
    covered = turns.GetCommon(covered, map.GetImage(false, RangeOf(limits)));
  return covered;
}

}  // namespace

// Narrows the limits and the ranges of the maps to the part which all curves cover. The maps
// themselves are changed, although the table that holds them is const.
void QelEdgeCurveRefKvo::CutToCurves(const Maps& maps) {
  const QelCurve* const reference = _reference.Get();
  const QelMathTurns turns = QelTurnsOf(reference);
  QelMathInterval common = RangeOf(reference->GetMaxLimits());
  // On an open reference curve from 0 to 10, maps that cover 0 to 8 and 2 to 10 leave 2 to 8.
  for (const auto& map : maps) common = turns.GetCommon(common, FindCovered(*map));
  // With no common part everything stays as it was, and no change is announced.
  if (common.IsEmpty()) return;
  // A whole turn has room for limits over the seam.
  if (!turns.IsWholeTurn(common)) {
    QelMathInterval kept = turns.GetCommon(RangeOf(GetLimits()), common);
    if (kept.IsEmpty()) kept = common;
    // The limits may have been found a turn away from the common part, which is moved to them so
    // that they lie inside it. With limits from 1 to 5 and a common part from 2 to 8, 2 to 5 is
    // kept.
    common = turns.MoveTowards(kept, common);
    StoreLimits(kept.GetLow(), kept.GetHigh());
  }
  const QelCrvLimits onReference(common.GetLow(), common.GetHigh(), reference->GetParamReference());
  for (const auto& map : maps) {
    // What was a place on a closed curve can be a turn away on a piece of it.
    const QelCurve* const curve = map->GetCurve();
    if (curve && !QelTurnsOf(curve).ComesBack()) map->SetLimits(curve, curve->GetMaxLimits());
    map->SetLimits(reference, onReference);
    // The range on the reference curve is set before this, so that the map is cut to the same
    // limits that it has just been given.
    map->Unextrapolate(onReference, 0.0, 0);
  }
  DefinitionHasChanged();
}
