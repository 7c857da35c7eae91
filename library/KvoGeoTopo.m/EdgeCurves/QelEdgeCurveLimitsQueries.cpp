// How an edge curve takes part when a model is cut back to what it uses: it tells its curves which part of
// them it needs, and is cut with them.

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelKvoQueryManager.h"

namespace {

bool IsBetweenLines(const QelMapX& map) {
  return map.GetCurve() && map.GetRefCurve()->IsATypeOf(QelPLine::TypeCode) &&
         map.GetCurve()->IsATypeOf(QelPLine::TypeCode);
}

// Whether a surface is flat enough for lines without end.
bool HasLines(const QelSurface* support) {
  const QelSurface* const shape = support ? support->GetGeometricRep() : nullptr;
  if (!shape) return QelNoObject();
  return shape->IsATypeOf(QelPlane::TypeCode) || shape->IsATypeOf(QelCylinder::TypeCode) ||
         shape->IsATypeOf(QelCone::TypeCode);
}

// Whether one of the curves is itself an edge on a closed curve. Each of the two would be cut to a range of
// its own, and on a loop such ranges begin at different places: beyond what is in use they would not fit.
bool HoldsEdgeOnLoop(const QelMapXTable& table) {
  for (int i = 0; i < table.GetNbCurves(); ++i) {
    const QelEdgeCurveRefKvo* const nested = QelEdgeCurveRefKvo::Of(table.GetICurve(i));
    if (nested && QelTurnsOf(nested->GetTable().GetCurveRep()).GetTurn() > 0) return true;
  }
  return false;
}

// Whether a parameter is near enough to the curve for its shape to go on there.
bool IsNear(const QelCrvParam& param, const QelCurve& curve) {
  const auto [low, high] = curve.GetMaxLimits().GetExtremities();
  const double reach = 0.5 * (high - low), value = param.GetParam();
  const double margin = QelGetDefaultTolerance().Margin(low - reach, high + reach);
  return value >= low - reach - margin && value <= high + reach + margin;
}

}  // namespace

unsigned QelEdgeCurveRefKvo::QueryLimitsManagement(QelCrvLimits*) const {
  if (GetMaps().empty()) {
    QelKvonull();
    return QelLimitsGrow;
  }
  if (GetMaps().size() != 1) return QelLimitsGrow;
  const QelMapX& map = *GetMaps().front();
  if (!map.GetCurve()) return QelLimitsGrow | QelLimitsFollow;
  const bool hasCircle =
      map.GetRefCurve()->IsATypeOf(QelPCircle::TypeCode) || map.GetCurve()->IsATypeOf(QelPCircle::TypeCode);
  return hasCircle ? 0u : unsigned{QelLimitsGrow};
}

// It has to be cut with its curves, although nobody else uses it.
void QelEdgeCurveRefKvo::StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  const QelCrvLimits limits = GetLimits();
  if (manager.QueryKind != QelKvoCollectLimits || manager.MustPropagateToCurve(from, limits, GetOwnCurve()))
    PropagateQuery(from, limits, manager);
}

void QelEdgeCurveRefKvo::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits,
                                        QelKvoQueryManager& manager) {
  if (&GetTableOwner() != this) return QelCurveBaseKvo::PropagateQuery(from, limits, manager);
  if (GetMaps().empty()) return QelKvonull();
  if (manager.QueryKind == QelKvoCollectLimits) {
    if (!HoldsEdgeOnLoop(_table) && PassQueryOn(limits, manager)) return;
    // It keeps all that it has, and needs all of its curves.
    manager.AddLimitsRequest(QelKvoAskLimits, GetInterface());
    QelCurveBaseKvo::PropagateQuery(from, limits, manager);
  } else if (manager.QueryKind == QelKvoCutLimits && !IsEndless()) {
    const QelCrvLimits before = GetMaxLimits();
    for (const auto& map : GetMaps()) map->Unextrapolate(limits, 0.0, 0);
    DropCaches();
    auto [start, end] = GetLimits().GetExtremities();
    QelCutToRange(limits.GetRange(), start, end);
    StoreLimits(start, end);
    MaxLimitsHaveChanged(before, GetMaxLimits());
    DefinitionHasChanged();
  }
}

// False when the curves don't agree, and can't be cut at the same places.
bool QelEdgeCurveRefKvo::PassQueryOn(const QelCrvLimits& limits, QelKvoQueryManager& manager) {
  const bool isEndless = IsEndless();
  const bool needsAll = isEndless && GetKvoLevel(manager.GetSoftwareConfiguration(), "") >=
                                         QelKvoVersionLevel_EdgeCurvePropagateQuery_MaxLimitsIflrrelevant;
  const QelCrvLimits used = needsAll ? GetMaxLimits() : limits;
  const double squaredGap = ComputeSafeGap2();
  QelCurve *const own = GetOwnCurve(), *const reference = GetRefCurve();
  for (int i = 0; i < _table.GetNbCurves(); ++i) {
    QelCurve* const curve = _table.GetICurve(i);
    if (!GetImplKvo(curve)) continue;
    QelCrvLimits there = used;
    if (curve != reference) {
      const auto distanceAt = [&](const QelCrvParam& param) {
        QelCrvParam image;
        GetEquivalentPoint(param, reference, curve, image);
        return EvalPoint(param).SquareDistanceTo(curve->EvalPoint(image));
      };
      const double atLow = distanceAt(used.GetLow()), atHigh = distanceAt(used.GetHigh());
      if (!(atLow <= squaredGap && atHigh <= squaredGap)) {
        QelPrintFixed("check_ko d2lo ", atLow, " d2hi ", atHigh, " tol2 ", squaredGap, "\n");
        return false;
      }
      there = _table.MapLimits(used, curve);
    }
    if (manager.MustPropagateToCurve(own, there, curve)) curve->PropagateQuery(own, there, manager);
  }
  if (isEndless) return true;
  return !(QelKvoSwitches::Get().QelKvoCleanerFatEdge && IsFat()) &&
         std::all_of(GetMaps().begin(), GetMaps().end(),
                     [&](const auto& map) { return map->Unextrapolate(limits, squaredGap, 1) == 0; });
}

// Whether the curves cover different parts of the edge.
bool QelEdgeCurveRefKvo::IsFat() const {
  const auto rangeOf = [this](const QelMapX& map) { return map.GetLimits(GetRefCurve()).GetExtremities(); };
  const auto [low, high] = rangeOf(*GetMaps().front());
  const QelTolerance& tolerance = GetToleranceObject();
  return std::any_of(GetMaps().begin() + 1, GetMaps().end(), [&, start = low, end = high](const auto& map) {
    const auto [otherStart, otherEnd] = rangeOf(*map);
    return std::abs(otherStart - start) > tolerance.Margin(start, start) ||
           std::abs(otherEnd - end) > tolerance.Margin(end, end);
  });
}

// A line without end on surfaces that have such lines: there is nothing to cut back to.
bool QelEdgeCurveRefKvo::IsEndless() const {
  if (GetMaps().size() != 1 || !IsBetweenLines(*GetMaps().front())) return false;
  for (const QelCurve* const line : {GetMaps().front()->GetRefCurve(), GetMaps().front()->GetCurve()}) {
    if (!HasLines(static_cast<const QelPLine*>(line)->GetSupport())) return false;
  }
  const auto [low, high] = GetMaxLimits().GetExtremities();
  return high - low > 100000 * GetToleranceObject().GetScale();
}

double QelEdgeCurveRefKvo::ComputeSafeGap2() const {
  constexpr double refused = -1.0, withMargin = 1.1 * 1.1;
  if (_table.GetNbCurves() < 2) return 0.0;
  const QelCurve* const reference = GetRefCurve();
  const QelCrvLimits limits = GetMaxLimits();
  double largest = GetToleranceObject().GetSquareLengthResolution();
  for (const auto& map : GetMaps()) {
    const QelCurve* const curve = map->GetCurve();
    if (!GetImplKvo(reference) || !GetImplKvo(curve)) {
      QelKvonull();
      return 0.0;
    }
    for (const QelCrvParam& end : {limits.GetLow(), limits.GetHigh()}) {
      QelCrvParam there, back;
      GetEquivalentPoint(end, reference, curve, there);
      GetEquivalentPoint(there, curve, reference, back);
      if (!IsNear(end, *reference) || !IsNear(there, *curve) || !IsNear(back, *reference)) return refused;
      const QelMathPoint point = EvalPoint(end);
      largest = std::max({largest, point.SquareDistanceTo(curve->EvalPoint(there)),
                          point.SquareDistanceTo(EvalPoint(back))});
    }
  }
  return withMargin * largest;
}
