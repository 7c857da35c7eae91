// How an edge curve gets its table, and what follows from another one.

#include <algorithm>
#include <cstddef>
#include <unordered_set>
#include <utility>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelTwx_FREEZE.h"

// --- Set-up

namespace {

// Reads and checks in one step, so limits taken from a map here have been through QelCheckLimits.
QelCrvLimits LimitsOn(const QelMapX& map, const QelCurve* side) {
  const QelCrvLimits limits = map.GetLimits(side);
  QelCheckLimits(limits);
  return limits;
}

void CheckMap(const QelMapX& map) {
  QelCheckPointer(QelOwnInterface(map.GetRefCurve()), "Curve pointer");
  // A bare map has just a reference curve, so there are no limits of a pair to check.
  if (!map.GetCurve()) return;
  QelCheckPointer(QelOwnInterface(map.GetCurve()), "Curve pointer");
  for (const QelCurve* const side : {map.GetRefCurve(), map.GetCurve()}) LimitsOn(map, side);
}

QelMathPoint PointAt(const QelCurve& curve, const QelCrvLimits& limits, double ratio) {
  QelCrvParam param;
  param.SetParam(ratio, limits);
  return curve.EvalPoint(param);
}

}  // namespace

void QelEdgeCurveRefKvo::SetMapX(int n, const QelMapX* const maps[], double gap) {
  QelCheckComponents(n, "Components count of a EdgeCurve");
  QelCheckMaps(n, maps, gap);
  Maps copies;
  for (int i = 0; i < n; ++i) {
    // The maps are checked and duplicated before the edge changes. The caller keeps its own maps,
    // and later changes to them don't reach this edge.
    CheckMap(*maps[i]);
    copies.push_back(std::shared_ptr<QelMapX>(maps[i]->Duplicate()));
  }
  // A bare map knows only the curve's greatest limits.
  const QelMapX& first = *copies.front();
  const QelCrvLimits limits =
      first.GetCurve() ? LimitsOn(first, first.GetRefCurve()) : first.GetRefCurve()->GetLimits();
  Define(std::move(copies), limits, gap);
}

void QelEdgeCurveRefKvo::SetMapX(const QelMapX* map, double gap) {
  if (!map) return QelKvonull();
  if (GetMaps().empty()) return SetMapX(1, &map, gap);
  QelCheckNumber(gap, "Gap");
  // A map can only join a table that starts from the same reference curve.
  if (map->GetRefCurve() != _reference.Get()) QelMapXTable::RefuseStranger();
  if (!map->GetCurve()) return;  // tells nothing new
  CheckMap(*map);
  std::shared_ptr<QelMapX> added(map->Duplicate());
  // This copies the list but shares its maps. The present table keeps its own list until
  // ReplaceMaps exchanges them.
  Maps maps = GetMaps();
  const auto isOfCurve = [map](const auto& entry) { return entry->GetCurve() == map->GetCurve(); };
  if (std::none_of(maps.begin(), maps.end(), isOfCurve)) {
    maps.push_back(std::move(added));
  } else {
    // A curve that is already on the edge has its map replaced in place, so the order of the
    // curves stays. The exchange hands over a temporary that lasts until the replacing is done.
    std::replace_if(maps.begin(), maps.end(), isOfCurve, std::exchange(added, nullptr));
  }
  // Has to come before the list is moved away. A gap given too small is raised: with 0.01 given
  // and 0.03 measured, 0.03 is stored.
  const double measured = QelMapXTable::ComputeGap(maps);
  Define(std::move(maps), GetLimits(), std::max(gap, measured));
}

QelCurve* QelEdgeCurveRefKvo::FindKeptReference(const QelListPtrQelCurve& curves) const {
  const auto isOnEdge = [this](const QelCurve* curve) { return IsContaining(curve); };
  // The reference is kept only if the curves asked for are all on this edge and it is among them.
  // An empty list passes this line but not the next, and gives null.
  if (!std::all_of(curves.begin(), curves.end(), isOnEdge)) return nullptr;
  return curves.Locate(GetRefCurve()) ? GetRefCurve() : nullptr;
}

void QelEdgeCurveRefKvo::Define(Maps maps, const QelCrvLimits& limits, double gap, const char* operation) {
  if (IsFrozen()) QelTwx_FREEZE::Error(this, "QelEdgeCurveRefKvo::SetMapX", 0, 1, nullptr, 0);
  // Written this way round so that a negative gap or one that isn't a number is measured too, like
  // zero.
  const bool isMeasured = !(gap > 0);
  if (isMeasured) gap = QelMapXTable::ComputeGap(maps);
  const auto [start, end] = limits.GetExtremities();
  // Lost places, the comparison of gaps and the edges around are worked out while the old table is
  // in place. ReplaceMaps then takes the list away and overwrites the gap compared with.
  const std::vector<LostPlace> lostPlaces = FindLostPlaces(maps);
  const bool isWider = gap > _table.GetKnownGap();
  const std::vector<QelEdgeCurveRefKvo*> outer = FindEdgesAround();
  ReplaceMaps(std::move(maps), gap);
  if (isMeasured) _table.TakeGapAsDistance();
  StoreLimits(start, end);
  for (QelEdgeCurveRefKvo* const edge : outer) {
    // Edges around this one may have measured their gaps through the old maps, and a wider gap
    // here can make those too small. A narrower one leaves them large enough.
    if (isWider) edge->_table.SetGap(QelMapXTable::kNotMeasured);
  }
  // Points leave their lost curves once the new table and limits are in place, and the change is
  // announced after that.
  for (const auto& [point, curve] : lostPlaces) point->LeaveCurve(curve);
  DefinitionHasChanged(operation);
}

void QelEdgeCurveRefKvo::ReplaceMaps(Maps maps, double gap) {
  constexpr std::size_t most = 65534;  // what records can count
  // Beside others a bare map would be a curve that isn't there.
  const auto isBare = [](const auto& map) { return !map->GetCurve(); };
  // A list of a bare map, A and B becomes A and B, while two bare maps become one.
  if (!std::all_of(maps.begin(), maps.end(), isBare)) std::erase_if(maps, isBare);
  if (!maps.empty() && isBare(maps.front())) maps.resize(1);

  // The count is checked before the first map is read, which needs at least one. Clipping keeps
  // the conversion to int in range; a longer list is refused in the loop below.
  QelCheckComponents(static_cast<int>(std::min(maps.size(), most)), "Components count of a EdgeCurve");
  QelCurve* const reference = maps.front()->GetRefCurve();
  const QelCurve* const own = GetOwnCurve();
  const auto check = [&](QelCurve* curve) {
    QelCheckPointer(QelOwnInterface(curve), "Curve pointer");
    // The edge itself gets a message of its own; circles through other objects are left to
    // RefuseCircle.
    if (curve == own)
      QelGeometricObjectsInputError(QelErrorNotAbove)
          .SetParameters(1, "Curve")
          .Explain("Curve: an edge can't hold itself")
          .Throw("QelEdgeCurveDefinition", __LINE__);
    GetUses().RefuseCircle(curve);
  };
  check(reference);
  for (const auto& map : maps) {
    if (map->GetRefCurve() != reference || maps.size() > most)
      QelGeometricObjectsInputError(QelErrorNotOfEdge)
          .SetParameters(1, "Map")
          .Explain("Map: starts from another reference curve, or there are more than ", most)
          .Throw("QelEdgeCurveDefinition", __LINE__);
    if (map->GetCurve()) check(map->GetCurve());
  }

  QelMapXTable table(std::move(maps), gap);
  // Taken while the old table is still there, and stored after the exchange and the dropping of
  // caches.
  std::vector<QelSharpnessKvoData> sharpness = GetSharpnessWithin(table);
  // Works on whatever the local table holds at the time. Before the swap those are the new maps,
  // so it undoes a failed attempt; after the swap they are the old ones, so it ends their
  // subscriptions.
  const auto leave = [this, &table] {
    for (const auto& map : table.GetMaps()) SubscribeTo(nullptr, map->GetCurve(), QelKvoTrimSubscription);
  };
  QelSubscribeToAll(*this, table.GetMaps(), QelKvoTrimSubscription, &QelMapX::GetCurve);
  try {
    _reference.Set(reference);
  } catch (...) {
    leave();
    throw;
  }
  // Maps are told of their edge once the reference is held, so a failure there leaves them without
  // one.
  for (const auto& map : table.GetMaps()) map->SetEdgeCurve(static_cast<const QelEdgeCurve*>(own));
  _table.Swap(table);
  leave();
  DropCaches();
  StoreSharpness(std::move(sharpness));
}

void QelEdgeCurveRefKvo::StoreLimits(double start, double end) {
  // Takes the two ends in either order: 3 and 1 are stored as 1 and 3.
  _start = std::min(start, end);
  _end = std::max(start, end);
  _limitsFit.Forget();
}

void QelEdgeCurveRefKvo::ChangeLimits(const RangeChange& change) {
  // The change works on the fields themselves and may turn them round. Changing signs makes 1 and
  // 3 into -1 and -3, which are then stored as -3 and -1.
  change(_start, _end);
  StoreLimits(_start, _end);
}

std::unique_ptr<QelMapX> QelEdgeCurveRefKvo::Simplest(std::unique_ptr<QelMapX> map) {
  QelMapX* const simplest = map->Simplify();
  // Simplify can return the map itself. Resetting to the same pointer would delete the map that is
  // about to be returned.
  if (simplest != map.get()) map.reset(simplest);
  return map;
}

std::unique_ptr<QelMapX> QelEdgeCurveRefKvo::MakeLinearMap(QelCurve* reference,
                                                           const QelCrvLimits& referenceLimits,
                                                           QelCurve* curve, const QelCrvLimits& limits) {
  // Points that lie ten times closer when one curve is run through backwards leave no doubt.
  const QelMathPoint points[] = {PointAt(*reference, referenceLimits, 0.25),
                                 PointAt(*reference, referenceLimits, 0.75)};
  const QelMathPoint others[] = {PointAt(*curve, limits, 0.25), PointAt(*curve, limits, 0.75)};
  const double along = points[0].DistanceTo(others[0]) + points[1].DistanceTo(others[1]);
  const double against = points[0].DistanceTo(others[1]) + points[1].DistanceTo(others[0]);
  // Quarter points are used because the ends of a closed curve coincide and tell no direction. For
  // one unit segment run through both ways, along is 0.5 + 0.5 = 1 and against is 0, which gives
  // -1. Sums of 0.9 and 0.1 aren't clear enough and give 1.
  const short orientation = 10 * against < along ? -1 : 1;
  return std::make_unique<QelLinearMapX>(reference, referenceLimits, curve, limits, 0.0, orientation);
}

void QelEdgeCurveRefKvo::RunCleanerRules() const {
  for (const int rule : {570, 590, 640}) QelKvoCleanerRun(GetInterface(), rule);
}

void QelEdgeCurveRefKvo::DefinitionHasChanged(const char* operation) {
  if (IsInserted()) {
    IsModified();
    RunCleanerRules();
  } else {
    DropCaches();
  }
  // Callers that pass a null name, such as copying, end without a check.
  if (operation) CheckAfter(operation, GetInterface());
}

void QelEdgeCurveRefKvo::CheckAfter(const char* operation, QelIKvoObject* edgeCurve) {
  if (edgeCurve && QelKvoDebug::CheckEdgeCurveActive() != 0) edgeCurve->Completed(0, operation);
}

// --- Points and edge curves on it that have to follow

namespace {

// Adds everything that is on an edge once one of the tables, its own or a nested one, has other maps.
void CollectCurves(const QelMapXTable& table, const QelMapXTable& changed, const QelMapXTable::Maps& maps,
                   std::unordered_set<const QelCurve*>& curves) {
  // The changed table is read as it will be, with the new maps, and the others as they are.
  for (const auto& map : &table == &changed ? maps : table.GetMaps()) {
    for (const QelCurve* const side : {map->GetRefCurve(), map->GetCurve()}) {
      // A curve is entered once, so an edge reached by two ways isn't walked through again. The
      // missing curve of a bare map is passed over.
      const bool isNew = side && curves.insert(side).second;
      if (const QelEdgeCurveRefKvo* const nested = isNew ? QelEdgeCurveRefKvo::Of(side) : nullptr)
        CollectCurves(nested->GetTable(), changed, maps, curves);
    }
  }
}

}  // namespace

std::vector<QelEdgeCurveRefKvo*> QelEdgeCurveRefKvo::FindEdgesAround() const {
  std::vector<QelEdgeCurveRefKvo*> edges;
  const auto addUsers = [&edges](const QelEdgeCurveRefKvo& inner) {
    for (const QelKvoLink& link : inner.GetUses().GetUsers()) {
      // Holders that are being destroyed are left out, since the callers go on to use what is
      // found.
      if (link.holder->IsBeingDestroyed() || !link.holder->IsATypeOf(QelEdgeCurve::TypeCode)) continue;
      auto* const edge = static_cast<QelEdgeCurveRefKvo*>(link.holder);
      if (std::find(edges.begin(), edges.end(), edge) == edges.end()) edges.push_back(edge);
    }
  };
  addUsers(*this);
  // The list grows while it is walked, so it is read by index. If B holds this edge and C holds B,
  // the first call adds B and the round for B adds C. An edge found twice is listed once.
  for (std::size_t i = 0; i < edges.size(); ++i) addUsers(*edges[i]);
  return edges;
}

std::vector<QelEdgeCurveRefKvo::LostPlace> QelEdgeCurveRefKvo::FindLostPlaces(const Maps& maps) const {
  std::vector<LostPlace> lost;
  const auto addPlacesOn = [&](const QelEdgeCurveRefKvo& edge) {
    std::unordered_set<const QelCurve*> curves;
    for (const QelKvoLink& link : edge.GetUses().GetUsers()) {
      if (!link.holder->IsInserted() || link.holder->IsBeingDestroyed() ||
          !link.holder->IsATypeOf(QelPointOnEdgeCurve::TypeCode))
        continue;
      auto* const point = static_cast<QelPointOnEdgeCurveKvo*>(link.holder);
      // A point can use this edge without lying on it; such a point has no place to lose here.
      if (point->GetCurve() != edge.GetOwnCurve()) continue;
      // The curves are gathered at the first point that needs them. The set starts with the edge's
      // own curve, so it isn't empty for the next point and isn't built again.
      if (curves.empty()) {
        curves.insert(point->GetCurve());
        CollectCurves(edge.GetTable(), _table, maps, curves);
      }
      for (int k = 0; k < point->GetNumberOfSpecCurves(); ++k) {
        QelCurve* curve = nullptr;
        QelCrvParam param;
        point->GetSpec(k, curve, param);
        // Places are only noted, one entry for each lost curve, so a point can appear several
        // times. Define has the points leave them.
        if (!curves.contains(curve)) lost.push_back({point, curve});
      }
    }
  };
  addPlacesOn(*this);
  for (const QelEdgeCurveRefKvo* const edge : FindEdgesAround()) addPlacesOn(*edge);
  return lost;
}

double QelEdgeCurveRefKvo::ComputeMaxGap() {
  const double former = _table.GetKnownGap(), measured = QelMapXTable::ComputeGap(GetMaps());
  // Growth from 0.02 to 0.05 makes the edges around forget their gaps. Shrinking back to 0.02 is
  // just stored, as their gaps are then still large enough.
  if (measured > former) {
    for (QelEdgeCurveRefKvo* const edge : FindEdgesAround()) edge->_table.SetGap(QelMapXTable::kNotMeasured);
  }
  _table.SetGap(measured);
  if (measured != former) SetDiff_Modified(1);
  return measured;
}

void QelEdgeCurveRefKvo::UpdateMapX() {
  if (GetMaps().empty()) return QelKvonull();
  CutToCurves(GetMaps());
}

namespace {

// The part of the reference curve on which both curves of a map are still there.
QelMathInterval FindCovered(const QelMapX& map) {
  const QelCurve *const reference = map.GetRefCurve(), *const curve = map.GetCurve();
  const QelMathTurns turns = QelTurnsOf(reference);
  QelMathInterval covered = map.GetLimits(reference).GetRange();
  // An open reference can't be used beyond its own ends, whatever the map's limits say.
  if (!turns.ComesBack()) covered = turns.GetCommon(covered, turns.GetWhole());
  if (!curve || QelTurnsOf(curve).ComesBack()) return covered;
  // The limits on the other curve are carried back to the reference. If the map takes 0 to 10 onto
  // 0 to 20 and the curve now ends at 12, the reference is covered from 0 to 6.
  for (const QelCrvLimits& limits : {map.GetLimits(curve), curve->GetMaxLimits()})
    covered = turns.GetCommon(covered, map.GetImage(false, limits.GetRange()));
  return covered;
}

}  // namespace

void QelEdgeCurveRefKvo::CutToCurves(const Maps& maps) {
  const QelCurve* const reference = _reference.Get();
  const QelMathTurns turns = QelTurnsOf(reference);
  QelMathInterval common = reference->GetMaxLimits().GetRange();
  for (const auto& map : maps) common = turns.GetCommon(common, FindCovered(*map));
  // With no common part nothing is cut and no change is announced, so maps and limits stay as they
  // were.
  if (common.IsEmpty()) return;
  // A whole turn has room for limits over the seam.
  if (!turns.IsWholeTurn(common)) {
    // The edge keeps what is left of its limits: 2 to 8 with a common part of 0 to 6 becomes 2 to
    // 6. Limits of 7 to 8 have nothing left, so the whole common part replaces them.
    QelMathInterval kept = turns.GetCommon(GetLimits().GetRange(), common);
    if (kept.IsEmpty()) kept = common;
    // On a closed reference the common part can be a turn away from the limits; the maps are to
    // have theirs on the same turn as the edge.
    common = turns.MoveTowards(kept, common);
    StoreLimits(kept.GetLow(), kept.GetHigh());
  }
  const QelCrvLimits onReference(common.GetLow(), common.GetHigh(), reference->GetParamReference());
  for (const auto& map : maps) {
    // What was a place on a closed curve can be a turn away on a piece of it.
    const QelCurve* const curve = map->GetCurve();
    if (curve && !QelTurnsOf(curve).ComesBack()) map->SetLimits(curve, curve->GetMaxLimits());
    // Limits on both sides are set before the map is cut down to them. These are the maps of the
    // edge itself, changed in place, so the change is announced after the loop.
    map->SetLimits(reference, onReference);
    map->Unextrapolate(onReference, 0.0, 0);
  }
  DefinitionHasChanged();
}
