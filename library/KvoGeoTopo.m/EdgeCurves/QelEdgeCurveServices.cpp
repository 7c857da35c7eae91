/*
 * Copies, moves, checks and prints an edge curve: a table of maps, each tying a curve to a common
 * reference curve, together with the edge's own limits, its measured gap and distance, and its
 * sharpness entries. Copying and moving build a new set of maps aside and hand it over with
 * ReplaceMaps, and only then set the distance, the limits and the sharpness that depend on it.
 * PrepareMotion has to run before Move3D, since it saves a distance that the motion may otherwise
 * lose. Clone leaves copies that still have to move untrimmed, and CloneAndMove3D trims its copy
 * after the motion.
 */
#include <algorithm>
#include <cmath>
#include <unordered_set>
#include <utility>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelModelRoom.h"
#include "platform/objects/QelTwx_CHECKUP.h"

// --- Copies and motions

bool QelEdgeCurveRefKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  // Clones are collected in a local list first, so a map that can't be cloned ends the copy with
  // false before this edge's table is replaced.
  const auto& edge = static_cast<const QelEdgeCurveRefKvo&>(source);
  Maps maps;
  std::unordered_set<const QelCurve*> curves;  // two of them can have one image
  const Maps sources = edge.GetMaps();         // a callback that hears of an image can change the edge
  for (const auto& map : sources) {
    std::shared_ptr<QelMapX> copy(map->Clone(manager));
    if (!copy) return false;
    curves.insert(copy->GetRefCurve());
    // A map without a second curve is kept. Otherwise its curve must be new: if two source curves
    // both have the image C, the first map stays and the second is dropped, and a curve whose
    // image is the reference curve is dropped as well.
    if (!copy->GetCurve() || curves.insert(copy->GetCurve()).second) maps.push_back(std::move(copy));
  }
  // Here every second curve fell together with one already seen, so a single map on the reference
  // curve alone stands for the edge.
  if (!curves.empty() && maps.empty()) maps.push_back(std::make_shared<QelMapX>(*curves.begin()));
  if (!maps.empty()) ReplaceMaps(std::move(maps), edge._table.GetKnownGap());
  // The source's distance holds for the copy only when its curves are plain clones; with given
  // images it isn't taken over.
  if (!manager.HasGivenImages()) _table.SetDistance(edge._table.GetKnownDistance());
  StoreLimits(edge._start, edge._end);
  TakeSharpness(edge.GetSharpnessKvoData(), manager);
  return true;
}

namespace {

using OwnedMap = std::unique_ptr<QelMapX>;

// Puts the image in the place of one side, the curve or else the reference curve.
void ReplaceSide(OwnedMap& map, bool isCurve, const QelCurve* image, const QelMathTransformation1D* change) {
  // SetCurve can answer with another map when the old kind can't hold the new curve or parameter
  // change. The owner then takes that one and deletes the old map; resetting to the same pointer
  // would delete the map still in use.
  QelMapX* const replaced = map->SetCurve(isCurve ? map->GetCurve() : nullptr, image, change);
  if (replaced != map.get()) map.reset(replaced);
}

// Tells whether the map's range on both sides lies within what the curves offer, give or take a
// margin that depends on the range. A missing side and a curve that comes back on itself set no
// bound.
bool FitsCurves(const QelMapX& map) {
  for (const QelCurve* const side : {map.GetRefCurve(), map.GetCurve()}) {
    if (!side || QelTurnsOf(side).ComesBack()) continue;
    const QelCrvLimits range = map.GetLimits(side);
    const auto [low, high] = range.GetExtremities();
    if (!side->GetMaxLimits().IsContaining(range, QelGetDefaultTolerance().Margin(low, high))) return false;
  }
  return true;
}

}  // namespace

void QelEdgeCurveRefKvo::PrepareMotion(QelTransfoManager& manager) {
  // Kept because the curves may move before this edge does, and the table can have dropped its
  // distance by then. Move3D takes the value and resets it.
  _distanceBefore = _table.GetKnownDistance();
  for (const QelKvoLink& link : GetUses().GetUsers()) {
    const auto* const point = dynamic_cast<const QelPointOnEdgeCurveKvo*>(link.holder);
    if (point && point->IsInserted() && point->GetCurve() == GetOwnCurve())
      manager.BringAlong(point->GetInterface());
  }
}

void QelEdgeCurveRefKvo::Move3D(QelTransfoManager& manager) {
  if (GetMaps().empty()) return;
  const Maps sources = GetMaps();  // callbacks again
  const auto [reference, change] = _reference.FindMoved(manager);
  // A missing image ends the motion here or in the loop below, while the table still has its old
  // maps: the work is done on duplicates.
  if (!reference) return QelKvonull();
  double ratio = 1.0;
  const bool isSimilitude = manager.IsSimilitude(&ratio);
  Maps maps;
  for (const auto& map : sources) {
    OwnedMap moved(map->Duplicate());
    if (const QelCurve* const curve = map->GetCurve()) {
      QelCurve* image = nullptr;
      const QelMathTransformation1D* changeOfCurve = nullptr;
      manager.ComputeW(curve, image, changeOfCurve);
      if (!image) return QelKvonull();
      ReplaceSide(moved, true, image, changeOfCurve);
    }
    ReplaceSide(moved, false, reference, change);
    moved->ForceMaxGap(ratio * moved->GetMaxGap());
    maps.push_back(std::move(moved));
  }
  // Distances that aren't known yet are measured when they're asked for.
  const double known = _table.GetKnownGap();
  // A similitude scales a known gap: with ratio 2, 0.003 becomes 0.006. Zero or a negative value
  // passes unchanged, so an unmeasured gap stays unmeasured. Any other motion can distort
  // distances, so the gap is computed from the new maps.
  double gap = isSimilitude ? (known > 0 ? ratio * known : known) : QelMapXTable::ComputeGap(maps);
  const double resolution = GetResolution(QelResolutionLength), excess = gap / resolution - 1;
  if (QelIsoSimilitudeFixed(manager) && excess > 0 && excess < GetToleranceObject().GetNumerical())
    gap = resolution;  // rounding must not make it one that counts

  // When all curves move, they stay together. In place they have moved already, and let this one forget it.
  double distance = std::exchange(_distanceBefore, QelMapXTable::kNotMeasured);
  // The value saved by PrepareMotion counts only when the manager has this edge as added and the
  // table has no distance now; otherwise the table's own value is used, which may be unmeasured
  // too.
  if (!manager.IsAdded(GetInterface()) || _table.GetKnownDistance() >= 0)
    distance = _table.GetKnownDistance();
  const bool isKnown = distance >= 0 && isSimilitude && !manager.HasGivenImages();

  // Read before ReplaceMaps, because reading leaves out entries whose curves aren't in the current
  // table. Afterwards the entries of replaced curves would be gone.
  std::vector<QelSharpnessKvoData> sharpness = GetSharpnessKvoData();
  for (QelSharpnessKvoData& entry : sharpness) entry.convexity = QelSharpnessConvexityUnknown;
  // The places are looked up against the old table, but the points leave their curves only once
  // the new maps are in.
  std::vector<LostPlace> lostPlaces = FindLostPlaces(maps);
  std::erase_if(lostPlaces, [&manager](const LostPlace& lost) { return !manager.KeepUser(*lost.point); });
  ReplaceMaps(std::move(maps), gap);
  if (isKnown) _table.SetDistance(ratio * distance);
  for (const auto& [point, curve] : lostPlaces) point->LeaveCurve(curve);
  TakeSharpness(std::move(sharpness), manager);
  // The edge's own limits are parameters of the reference curve and follow its change: with scale
  // 2 and shift 1, limits 0 and 3 become 1 and 7. The manager gets the same change under this
  // edge's interface.
  if (change) {
    ChangeLimits([map = *change](double& start, double& end) {
      start = map.Apply(start);
      end = map.Apply(end);
    });
    manager.SetTransfoW(GetInterface(), *change);
  }
  DefinitionHasChanged(manager.IsMovingCopy(GetInterface()) ? nullptr : "EdgeCurveRef::Move3D");
}

QelIKvoObject* QelEdgeCurveRefKvo::Clone(QelCloneManager& manager) const {
  QelIKvoObject* const copy = QelCurveBaseKvo::Clone(manager);
  // Before a copy has moved, its limits don't belong to its curves yet.
  const bool willMove = manager.GetType() == QelMovedCopies || manager.GetType() == QelMovedInPlace;
  if (willMove) return copy;
  KeepWithinCurves(copy);
  QelKvoCleanerRun(copy, 640);
  CheckAfter("EdgeCurveRef::Clone", copy);
  return copy;
}

QelGeometry* QelEdgeCurveRefKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  QelGeometry* const copy = QelCurveBaseKvo::CloneAndMove3D(manager);
  KeepWithinCurves(copy);
  CheckAfter("EdgeCurveRef::CloneAndMove3D", copy);
  return copy;
}

void QelEdgeCurveRefKvo::KeepWithinCurves(QelIKvoObject* copy) const {
  const auto fits = [](const std::shared_ptr<QelMapX>& map) { return FitsCurves(*map); };
  auto* const edge = static_cast<QelEdgeCurveRefKvo*>(GetImplKvo(copy));
  // The copy is trimmed only if all maps of this edge fit their curves; if one already ran over,
  // the copy keeps its limits.
  if (!edge || !std::all_of(_table.GetMaps().begin(), _table.GetMaps().end(), fits)) return;
  // A curve that was shorter than the edge before doesn't shorten the copy.
  Maps shortened = edge->_table.GetMaps();
  // The list is separate but shares its map objects with the copy's table, so erasing here takes
  // nothing out of the table. What remains are the maps that run past a curve.
  std::erase_if(shortened, fits);
  if (shortened.empty()) return;
  edge->CutToCurves(shortened);
  if (!QelKvoSwitches::Get().Wzh_ECG_ECREFKvo) return;
  // The others that are longer end there, too.
  const QelCurve* const reference = edge->GetRefCurve();
  // The range of the first shortened map on the reference curve is the measure. If it is 0 to 5, a
  // map over 0 to 8 is cut to it, while one over 1 to 8 doesn't contain it and stays.
  const QelCrvLimits left = shortened.front()->GetLimits(reference);
  for (const auto& map : edge->GetMaps())
    if (map->GetLimits(reference).IsContaining(left)) map->Unextrapolate(left, 0.0, 0);
  edge->DropCaches();
}

QelKvoAttrReframeDesignLimits* QelEdgeCurveRefKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                       const QelCloneManager* manager) {
  const double infinite = QelMovedInfinite(oldInfinite, manager);
  // The limits in a model of this size; empty when they stay.
  const auto reframe = [infinite](const QelMapX& map, const QelCurve* side) {
    const auto* const curve = static_cast<const QelCurveBaseKvo*>(GetImplKvo(side));
    if (!curve) return QelCrvLimits();
    const auto [low, high] = map.GetLimits(side).GetExtremities();
    double newLow = low, newHigh = high;
    curve->ReframeRange(newLow, newHigh, infinite);
    // Exact comparison is enough, since both values start as plain copies and differ only if
    // ReframeRange has changed them.
    return newLow == low && newHigh == high ? QelCrvLimits()
                                            : QelCrvLimits(newLow, newHigh, curve->GetParamReference());
  };
  for (const auto& map : GetMaps()) {
    // Both are found first: some maps keep one range for both sides.
    const QelCrvLimits onReference = reframe(*map, map->GetRefCurve()),
                       onCurve = reframe(*map, map->GetCurve());
    if (!onReference.IsEmpty()) map->SetLimits(map->GetRefCurve(), onReference);
    if (!onCurve.IsEmpty()) map->SetLimits(map->GetCurve(), onCurve);
  }
  ChangeLimits([&](double& start, double& end) { ReframeRange(start, end, infinite); });
  // Gaps and distances measured over the old ranges no longer describe the edge, so they go
  // together with the caches.
  ForgetMeasures();
  DropCaches();
  return nullptr;
}

// --- Links and check-up

void QelEdgeCurveRefKvo::ListLinks(const QelKvoLinkList& list) const {
  const QelMapXTable& table = GetTable();
  for (int i = 0; i < table.GetNbCurves(); ++i)
    list.Add(table.GetICurve(i), QelNeeded::FromOutside, "Component Curve");
}

void QelEdgeCurveRefKvo::CheckUp(QelTwx_CHECKUP* report) {
  if (!EnterCheckPass(report)) return;
  const QelMapXTable& table = GetTable();
  // An edge without curves, or with one that can't be reached, is reported as incomplete and gets
  // no geometry check. The curves are checked first, the geometry that rests on them last.
  if (table.GetNbCurves() == 0) return report->Offense(QelKvoNotDefined, this, "Definition", "Incomplete");
  for (int i = 0; i < table.GetNbCurves(); ++i) {
    QelKvoObject* const curve = GetImplKvo(table.GetICurve(i));
    if (!curve) return report->Offense(QelKvoNotDefined, this, "Definition", "Incomplete", {}, {i});
    curve->CheckUp(report);
  }
  CheckGeometry(nullptr, nullptr, 0.0, report, nullptr);
}

void QelEdgeCurveRefKvo::CheckLoaded() const {
  if (GetMaps().empty() || !_reference.Get()) RefuseRecord();
}

// --- Dump

std::size_t QelEdgeCurveRefKvo::GetDynamicMemoryBytes() const {
  const Maps& maps = _table.GetMaps();
  // Capacity counts rather than size, as reserved slots take memory too: three maps in a vector
  // with room for four count four slots, plus what each map estimates for itself.
  std::size_t bytes = QelCurveBaseKvo::GetDynamicMemoryBytes() + maps.capacity() * sizeof(Maps::value_type);
  for (const auto& map : maps) bytes += map->GetEstimatedMemoryBytes();
  return bytes;
}

namespace {

const QelSurface* SupportOf(const QelCurve* curve) {
  const auto* const pcurve = QelCast<QelPCurve>(curve);
  return pcurve ? pcurve->GetSupport() : nullptr;
}

const char* NameOf(short convexity) {
  if (convexity == QelSharpnessConvex) return "Convex.";
  return convexity == QelSharpnessConcave ? "Concave." : "convexity unknown.";
}

}  // namespace

void QelEdgeCurveRefKvo::Dump(QelKvoOutput& output) const {
  const QelMapXTable& table = GetTable();
  const bool isPersistent = output.IsDedicatedToPersistentData();
  const auto [start, end] = GetLimits().GetExtremities();
  const auto [low, high] = GetMaxLimits().GetExtremities();
  output << " _NbMapX  = " << table.GetNbMapX() << " Current Limits : (" << start << ", " << end << ")\n"
         << " Max Limits : " << low << " -> " << high << "\n"
         << " Includes " << table.GetNbCurves() << " imbedded curves:\n";
  for (int i = 0; i < table.GetNbCurves(); ++i) {
    QelMapX* map;
    const QelCurve* const curve = table.GetICurve(i, &map);
    const auto [from, to] = map->GetLimits(curve).GetExtremities();
    if (i == 0) {
      output << " RefCurve[0] : ";
    } else {
      output << " Curve[" << i << "] : ";
    }
    output << QelKvoName(curve) << "\t( " << from << " , " << to << " )";
    if (curve->IsATypeOf(QelPCurve::TypeCode)) output << " Support " << QelKvoName(SupportOf(curve));
    output << "\n";
    if (i == 0) {
      // The reference curve has no mapping to itself to print, so its place is used for the whole
      // tree of nested curves.
      DeepDump(output, 1);
      continue;
    }
    output << "      ";
    if (isPersistent && (map->GetType() == QelTrivialMapXType || map->GetType() == QelIdentityMapXType)) {
      output << "Linear mapping (scale : 1, shift : 0)\n";  // the same text for what does the same
    } else {
      map->Dump(output);
    }
  }
  // Measured values differ in their last digits.
  if (isPersistent) output.precision(8);
  output << " Maximum gap is " << GetMaxGap() << "\n";
  if (isPersistent) output.precision(30);

  output << "=================================\n"
         << "Continuity :\n";
  const std::vector<QelSharpnessKvoData> sharpness = GetSharpnessKvoData();
  if (sharpness.empty()) output << "  No information.\n";
  for (const QelSharpnessKvoData& entry : sharpness) {
    output << "  - Between " << QelKvoName(entry.first.Get()) << " and " << QelKvoName(entry.second.Get())
           << " : " << (entry.continuity == QelSharpnessSmooth ? "Smooth, " : "Sharp, ")
           << NameOf(entry.convexity) << "\n";
  }
}

void QelEdgeCurveRefKvo::DeepDump(QelKvoOutput& output, short depth) const {
  const QelMapXTable& table = GetTable();
  for (int i = 0; i < table.GetNbCurves(); ++i) {
    QelMapX* map;
    const QelCurve* const curve = table.GetICurve(i, &map);
    const auto [from, to] = map->GetLimits(curve).GetExtremities();
    // Depth starts at 1 without indentation, and each nested edge curve adds one column: depth 3
    // writes two of them.
    for (int k = 1; k < depth; ++k) output << " I                   ";
    output << " I------------------ " << QelKvoName(curve) << (GetRelativeOrientation(curve) == 1 ? "+" : "-")
           << " (" << from << ", " << to << ")";
    if (const QelSurface* const support = SupportOf(curve)) output << " on support " << QelKvoName(support);
    output << "\n";
    if (const QelEdgeCurveRefKvo* const nested = Of(curve))
      nested->DeepDump(output, static_cast<short>(depth + 1));
  }
}
