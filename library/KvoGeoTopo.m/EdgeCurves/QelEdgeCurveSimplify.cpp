/*
 * Reduces an edge curve to those of its p-curves that lie on two given surfaces. SimplifyWithMap
 * walks the table, calls itself for nested edge curves, and collects what stays together with the
 * maps from the edge's reference curve. The outcome is null, a single curve, the edge itself when
 * nothing changed, or a new edge curve of the same kind. Simplify wraps this and turns the
 * resulting map into a function.
 */
#include <algorithm>
#include <utility>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/objects/QelCurveTurns.h"

namespace {

using OwnedMap = std::unique_ptr<QelMapX>;

// A curve that stays, and the map that leads to it from the edge's reference curve; null between equal
// parameters.
struct Kept {
  QelCurve* curve;
  OwnedMap map;
};

// Only a p-curve can qualify. Its support is tested for null first, or a null surface argument
// would match a p-curve without support.
bool LiesOn(const QelCurve* curve, const QelSurface* first, const QelSurface* second) {
  const auto* const pcurve = QelCast<QelPCurve>(curve);
  const QelSurface* const support = pcurve ? pcurve->GetSupport() : nullptr;
  return support && (support == first || support == second);
}

// Needs at least one entry: when no curve has a math curve, the last one is taken.
std::vector<Kept>::iterator ChooseReference(std::vector<Kept>& kept) {
  const auto found =
      std::find_if(kept.begin(), kept.end(), [](const Kept& each) { return each.curve->HasMathCurve(); });
  return found == kept.end() ? kept.end() - 1 : found;
}

OwnedMap MapBetween(const Kept& from, const Kept& to) {
  if (from.map && to.map) return OwnedMap(from.map->CreateComposition(to.map.get()));
  // Only curve 0 of the table can come without a map, so one of two different entries has one. It
  // leads away from the edge's reference curve; if it belongs to the start, it has to be turned
  // round.
  OwnedMap map((from.map ? from : to).map->Duplicate());
  if (from.map) map->Invert();
  return map;
}

QelEdgeCurve* CreateLike(const QelEdgeCurveRefKvo& edge, std::vector<QelMapX*> maps, double gap) {
  QelGeoFactory* const factory = edge.GetFactory();
  if (!factory) return QelNoObject();
  const int count = static_cast<int>(maps.size());
  if (edge.IsATypeOf(QelIntCurve::TypeCode)) return factory->CreateIntCurve(count, maps.data(), gap);
  if (edge.IsATypeOf(QelSimCurve::TypeCode)) return factory->CreateSimCurve(count, maps.data(), gap);
  if (edge.IsATypeOf(QelMergedCurve::TypeCode)) return factory->CreateMergedCurve(count, maps.data(), gap);
  return QelNoObject();
}

}  // namespace

QelCurve* QelEdgeCurveRefKvo::Simplify(QelSurface* first, QelSurface* second,
                                       QelMathFunctionX*& mapping) const {
  mapping = nullptr;
  QelUnfinishedWork work(GetFactory());
  OwnedMap map;
  QelCurve* const result = SimplifyWithMap(first, second, map);
  // The mapping stays null without a result, but also when the parameters are equal, so only the
  // returned curve tells whether there is a result.
  if (map) mapping = map->CreateFunctionX(1, 0, nullptr);
  if (result) work.Finish();
  return result;
}

QelCurve* QelEdgeCurveRefKvo::SimplifyWithMap(QelSurface* first, QelSurface* second,
                                              std::unique_ptr<QelMapX>& map) const {
  QelCurve* const own = GetOwnCurve();
  std::vector<Kept> kept;
  bool isChanged = false;
  for (int i = 0; i < _table.GetNbCurves(); ++i) {
    QelMapX* entry;
    QelCurve *const curve = _table.GetICurve(i, &entry), *part = curve;
    OwnedMap toPart;
    if (const QelEdgeCurveRefKvo* const nested = Of(curve)) {
      part = nested->GetTableOwner().SimplifyWithMap(first, second, toPart);
    } else if (!LiesOn(curve, first, second)) {
      part = nullptr;
    }
    // This stands before the skip below, so that a dropped curve counts as a change too.
    if (part != curve) isChanged = true;
    if (!part || std::any_of(kept.begin(), kept.end(), [=](const Kept& each) { return each.curve == part; }))
      continue;
    // The edge shares its parameters with curve 0, which therefore needs no map but the one from
    // its own simplification. For the others the table's map-x comes first, then the way on to the
    // part.
    if (i > 0) {
      toPart.reset(toPart ? entry->CreateComposition(toPart.get()) : entry->Duplicate());
      if (!toPart) return QelNoObject();
    }
    kept.push_back({part, std::move(toPart)});
  }
  if (kept.empty()) return nullptr;
  // The map stays null here, as the edge keeps its parameters. A table that holds a curve twice
  // fails the count and is built anew.
  if (kept.size() > 1 && !isChanged && static_cast<int>(kept.size()) == _table.GetNbCurves()) return own;

  const auto reference = ChooseReference(kept);
  QelCurve* result = reference->curve;
  if (kept.size() > 1) {
    std::vector<OwnedMap> maps;
    std::vector<QelMapX*> given;
    // With curves A, B and C, where B is dropped and only C has a math curve, C becomes the
    // reference. A has no map, so C's is duplicated and inverted, and one map from C to A makes
    // the new edge.
    for (const Kept& each : kept) {
      if (&each == &*reference) continue;
      maps.push_back(MapBetween(*reference, each));
      if (!maps.back()) return QelNoObject();
      maps.back()->SetCurves(reference->curve, each.curve);
      if (!maps.back()->IsATypeOf(QelSetOfPointsMapXType)) maps.back()->AdjustLimits();
      given.push_back(maps.back().get());
    }
    QelEdgeCurve* const made = CreateLike(*this, std::move(given), GetMaxGap());
    if (!made) return nullptr;
    result = made;
    Of(made)->StoreSharpness(GetSharpnessKvoData());
  }
  if (!IsContaining(result)) {  // a new edge curve, made here or within: it's as long as this one
    QelMathInterval range = GetLimits().GetRange();
    // The new curve runs by the parameters of the chosen reference, so the range has to be carried
    // there before it is moved by whole turns.
    if (reference->map) range = reference->map->GetImage(true, range);
    range = QelTurnsOf(result).MoveTowards(result->GetMaxLimits().GetRange(), range);
    result->SetLimits({range.GetLow(), range.GetHigh(), result->GetParamReference()});
  }
  map = std::move(reference->map);
  if (map) {
    map->SetCurves(own, result);
    map->SetEdgeCurve(nullptr);
  }
  return result;
}
