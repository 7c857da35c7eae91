#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

#include <algorithm>
#include <cstddef>
#include <utility>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/PConics/QelPConicKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelCompareEdgeCurves.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEdgeCurveIterator.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAABB.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCurveBorders.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoVuskEdgeCurveEvaluator.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelTwx_FREEZE.h"

const QelMetaClass& QelEdgeCurveRefKvo::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelCurveBaseKvo::MetaObject(),
                                 sizeof(QelEdgeCurveRefKvo));
  return meta;
}

QelEdgeCurveRefKvo* QelEdgeCurveRefKvo::Of(const QelCurve* curve) {
  return curve ? static_cast<QelEdgeCurveRefKvo*>(curve->GetImplKvo(QelEdgeCurve::TypeCode)) : nullptr;
}

// --- Set-up

namespace {

QelCrvLimits LimitsOn(const QelMapX& map, const QelCurve* side) {
  const QelCrvLimits limits = map.GetLimits(side);
  QelCheckLimits(limits);
  return limits;
}

void CheckMap(const QelMapX& map) {
  QelCheckPointer(QelOwnInterface(map.GetRefCurve()), "Curve pointer");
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
  if (_maps.empty()) return SetMapX(1, &map, gap);
  QelCheckNumber(gap, "Gap");
  if (map->GetRefCurve() != _reference.Get())
    QelGeometricObjectsInputError(QelErrorNotOfEdge)
        .SetParameters(1, "Curve")
        .Throw("QelEdgeCurveRefKvo", __LINE__);
  if (!map->GetCurve()) return;  // tells nothing new
  CheckMap(*map);
  std::shared_ptr<QelMapX> added(map->Duplicate());
  Maps maps = _maps;
  const auto isOfCurve = [map](const auto& entry) { return entry->GetCurve() == map->GetCurve(); };
  if (std::none_of(maps.begin(), maps.end(), isOfCurve)) {
    maps.push_back(std::move(added));
  } else {
    std::replace_if(maps.begin(), maps.end(), isOfCurve, std::exchange(added, nullptr));
  }
  const double measured = ComputeGapOf(maps);
  Define(std::move(maps), GetLimits(), std::max(gap, measured));
}

void QelEdgeCurveRefKvo::Define(Maps maps, const QelCrvLimits& limits, double gap, const char* operation) {
  if (IsFrozen()) QelTwx_FREEZE::Error(this, "QelEdgeCurveRefKvo::SetMapX", 0, 1, nullptr, 0);
  if (!(gap > 0)) gap = ComputeGapOf(maps);
  const auto [start, end] = limits.GetExtremities();
  const std::vector<LostPlace> lostPlaces = FindLostPlaces(maps);
  const std::vector<QelEdgeCurveRefKvo*> following = FindGapsAbove(gap);
  ReplaceMaps(std::move(maps));
  StoreLimits(start, end);
  StoreMaxGap(gap);
  for (QelEdgeCurveRefKvo* const edge : following) edge->StoreMaxGap(kNotMeasured);
  for (const auto& [point, curve] : lostPlaces) point->LeaveCurve(curve);
  DefinitionHasChanged(operation);
}

void QelEdgeCurveRefKvo::ReplaceMaps(Maps maps) {
  constexpr std::size_t most = 65534;  // what records can count
  // Beside others a bare map would be a curve that isn't there.
  const auto isBare = [](const auto& map) { return !map->GetCurve(); };
  if (!std::all_of(maps.begin(), maps.end(), isBare)) std::erase_if(maps, isBare);
  if (!maps.empty() && isBare(maps.front())) maps.resize(1);

  QelCheckComponents(static_cast<int>(std::min(maps.size(), most)), "Components count of a EdgeCurve");
  QelCurve* const reference = maps.front()->GetRefCurve();
  const QelCurve* const own = GetOwnCurve();
  const auto check = [&](QelCurve* curve) {
    QelCheckPointer(QelOwnInterface(curve), "Curve pointer");
    if (curve == own)
      QelGeometricObjectsInputError(QelErrorNotAbove)
          .SetParameters(1, "Curve")
          .Explain("Curve: an edge can't hold itself")
          .Throw("QelEdgeCurveRefKvo", __LINE__);
    GetUses().RefuseCircle(curve);
  };
  check(reference);
  for (const auto& map : maps) {
    if (map->GetRefCurve() != reference || maps.size() > most)
      QelGeometricObjectsInputError(QelErrorNotOfEdge)
          .SetParameters(1, "Map")
          .Throw("QelEdgeCurveRefKvo", __LINE__);
    if (map->GetCurve()) check(map->GetCurve());
  }

  std::vector<QelSharpnessKvoData> sharpness = GetSharpnessWithin(maps);
  const auto leave = [this](const Maps& left) {
    for (const auto& map : left) SubscribeTo(nullptr, map->GetCurve(), QelKvoTrimSubscription);
  };
  QelSubscribeToAll(*this, maps, QelKvoTrimSubscription, &QelMapX::GetCurve);
  try {
    _reference.Set(reference);
  } catch (...) {
    leave(maps);
    throw;
  }
  for (const auto& map : maps) map->SetEdgeCurve(static_cast<const QelEdgeCurve*>(own));
  _maps.swap(maps);
  ForgetMeasures();
  leave(maps);
  DropCaches();
  StoreSharpness(std::move(sharpness));
}

void QelEdgeCurveRefKvo::StoreLimits(double start, double end) {
  _start = std::min(start, end);
  _end = std::max(start, end);
}

void QelEdgeCurveRefKvo::ChangeLimits(const RangeChange& change) {
  change(_start, _end);
  StoreLimits(_start, _end);
}

std::unique_ptr<QelMapX> QelEdgeCurveRefKvo::Simplest(std::unique_ptr<QelMapX> map) {
  QelMapX* const simplest = map->Simplify();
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
  const short orientation = 10 * against < along ? -1 : 1;
  return std::make_unique<QelLinearMapX>(reference, referenceLimits, curve, limits, 0.0, orientation);
}

QelEdgeCurveRefKvo::~QelEdgeCurveRefKvo() { QelEdgeCurveRefKvo::DropCaches(); }

void QelEdgeCurveRefKvo::DefinitionHasChanged(const char* operation) {
  if (!IsInserted()) return DropCaches();
  IsModified();
  for (const int rule : {570, 590, 640}) QelKvoCleanerRun(GetInterface(), rule);
  if (operation && QelKvoDebug::CheckEdgeCurveActive() != 0) Completed(0, operation);
}

void QelEdgeCurveRefKvo::Clear() {
  QelCurveBaseKvo::Clear();
  _reference.Clear();
  _maps.clear();
  DropCaches();
}

// --- The reference curve

inline const QelCurveBaseKvo& QelEdgeCurveRefKvo::Reference() const {
  const QelCurve* const reference = GetRefCurve();
  if (!reference) [[unlikely]]
    QelCheckPointer(reference, "Curve pointer");
  return QelImplOf<const QelCurveBaseKvo>(*reference);
}

const QelCurveBaseKvo* QelEdgeCurveRefKvo::FindReference() const {
  const auto* const reference = static_cast<const QelCurveBaseKvo*>(GetImplKvo(GetRefCurve()));
  if (!reference) QelKvonull();
  return reference;
}

// --- Limits and parameters

namespace {

// Limits run over the seam of a curve that comes back. Nearly all lie inside, where it need not be asked.
void CutToEnds(const QelCurve* reference, const QelCrvLimits& greatest, QelCrvLimits& limits) {
  if (!greatest.IsContaining(limits) && !QelTurnsOf(reference).ComesBack()) QelCutToRange(greatest, limits);
}

}  // namespace

void QelEdgeCurveRefKvo::GetLimits(QelCrvLimits& limits) const {
  limits = {};
  const QelEdgeCurveRefKvo& edge = WhoAnswers();
  if (const QelCrvParamReference* const params = GetParamReference())
    limits.SetExtremities(edge._start, edge._end, params);
  CutToEnds(GetRefCurve(), GetMaxLimits(), limits);
}

void QelEdgeCurveRefKvo::GetMaxLimits(QelCrvLimits& limits) const {
  limits = {};
  if (GetMaps().empty()) return QelKvonull();
  const QelCurve* const reference = GetRefCurve();
  GetMaps().front()->GetLimits(reference, limits);
  CutToEnds(reference, reference->GetMaxLimits(), limits);
}

void QelEdgeCurveRefKvo::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  limits = {};
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return;
  reference->GetInternalMaxLimits(arc, limits);
  const QelCrvLimits whole = GetMaxLimits();
  const bool isInside = arc >= whole.GetLow().GetArcNumber() && arc <= whole.GetHigh().GetArcNumber();
  if (isInside || !IsClosed()) limits.SetToIntersection(whole);  // a closed one goes on by whole turns
}

void QelEdgeCurveRefKvo::GetInternalLimits(int arc, QelCrvLimits& limits) const {
  QelCurveBaseKvo::GetInternalLimits(arc, limits);
  const QelCrvParamReference* const params = GetParamReference();
  if (params && params->IsMonoArc()) GetLimits(limits);  // which can run over the seam
}

void QelEdgeCurveRefKvo::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  if (limits.GetParamReference() != GetParamReference()) return;
  const auto [start, end] = limits.GetExtremities();
  StoreLimits(start, end);
  IsTrimmed(1);
}

int QelEdgeCurveRefKvo::GetNumberOfComponent() const {
  const QelCrvLimits limits = GetMaxLimits();
  return limits.IsEmpty() ? 0 : limits.GetHigh().GetArcNumber() - limits.GetLow().GetArcNumber() + 1;
}

const QelKnotVector* QelEdgeCurveRefKvo::GetKnotVector() const {
  const QelCurveBaseKvo* const reference = FindReference();
  return reference ? reference->GetKnotVector() : nullptr;
}

void QelEdgeCurveRefKvo::AddBorders(const QelMathInterval& range, std::vector<double>& borders) const {
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return;
  const std::vector<double> all = QelCurveBorders(*reference, range);
  borders.insert(borders.end(), all.begin() + 1, all.end() - 1);
}

const QelCrvParamReference* QelEdgeCurveRefKvo::GetParamReference() const {
  const QelCurveSource* const reference = QelSourceOf(GetRefCurve());
  return reference ? reference->GetParamReference() : nullptr;
}

void QelEdgeCurveRefKvo::CreateParam(double global, QelCrvParam& param) const {
  param = CreateParamUnfolded(global);
}

void QelEdgeCurveRefKvo::CreateParam(double local, int arc, QelCrvParam& param) const {
  param = CreateParamUnfolded(local, arc);
}

QelCrvParam QelEdgeCurveRefKvo::CreateParamUnfolded(double global) const {
  const QelCrvParam param(global, GetParamReference());
  PerformCurveCheck(param);
  return param;
}

QelCrvParam QelEdgeCurveRefKvo::CreateParamUnfolded(double local, int arc) const {
  const QelCrvParam param(local, arc, GetParamReference());
  PerformCurveCheck(param);
  return param;
}

double QelEdgeCurveRefKvo::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return Reference().GetNaturalParamFromParam(param);
}

void QelEdgeCurveRefKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  Reference().GetParamFromNaturalParam(natural, param);
}

void QelEdgeCurveRefKvo::ReframeRange(double& start, double& end, double oldInfinite) const {
  const QelCurveBaseKvo* const reference = FindReference();
  if (reference) reference->ReframeRange(start, end, oldInfinite);
}

QelSolutionDiagnostic QelEdgeCurveRefKvo::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  return GetParam(point, param, GetMaxLimits());
}

QelSolutionDiagnostic QelEdgeCurveRefKvo::GetParam(const QelMathPoint& point, QelCrvParam& param,
                                                   const QelCrvLimits& limits) const {
  const QelCurve* const reference = GetRefCurve();
  for (const QelCurve* curve = Next(nullptr); curve; curve = Next(curve)) {
    try {
      if (curve == reference) return curve->GetParam(point, param, limits);
      QelCrvParam found;
      const QelSolutionDiagnostic answer = curve->GetParam(point, found, MapLimits(limits, curve));
      if (answer != QelSolutionOne && answer != QelSolutionOnSeam) return answer;
      // Into the limits, which can lie over the seam.
      const std::unique_ptr<QelMapX> map(GetMapX(curve)->Duplicate());
      map->SetLimits(reference, limits);
      map->GetEquivalentParam(curve, found, found);
      const auto [low, high] = limits.GetExtremities();
      if (!ClampParamToLimits(found, limits, GetToleranceObject().Margin(low, high))) return QelSolutionNone;
      param = found;
      return answer;
    } catch (const QelGeometricObjectsInternalError& error) {
      if (error.GetCode() != QelErrorNotPossible) return QelSolutionNone;
      // The curve can't tell the parameter of a point: ask the next one.
    }
  }
  if (!reference) return QelSolutionNone;
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, "QelPCurve::GetParam")
      .Throw("QelEdgeCurveRefKvo", __LINE__);
}

// --- Evaluation and shape

void QelEdgeCurveRefKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  Reference().EvalOrders(param, order, out);
}

void QelEdgeCurveRefKvo::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
                              QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  Reference().Eval(param, command, point, d1, d2, d3);
}

void QelEdgeCurveRefKvo::Lock(const void* owner) {
  _reference.Lock();
  _locks.Add(owner);
}

void QelEdgeCurveRefKvo::Unlock(const void* owner) {
  _locks.Drop(owner, [] {});
  _reference.Unlock();
}

void QelEdgeCurveRefKvo::GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                     const QelMathFunctionX*& z) const {
  if (const QelCurveBaseKvo* const reference = FindReference()) reference->GetEquation(arc, x, y, z);
}

void QelEdgeCurveRefKvo::GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                           const QelMathFunctionX*& z) const {
  if (const QelCurveBaseKvo* const reference = FindReference()) reference->GetGlobalEquation(x, y, z);
}

bool QelEdgeCurveRefKvo::HasMathCurve() const {
  const QelCurveBaseKvo* const reference = FindReference();
  return reference && reference->HasMathCurve();
}

QelMathCurve* QelEdgeCurveRefKvo::GetMathCurve() const {
  const QelCurveBaseKvo* const reference = FindReference();
  return reference ? reference->GetMathCurve() : nullptr;
}

bool QelEdgeCurveRefKvo::EndsMeet() const {
  const QelCrvLimits limits = GetMaxLimits();
  return !limits.IsEmpty() && EvalPoint(limits.GetLow()).DistanceTo(EvalPoint(limits.GetHigh())) <
                                  GetResolution(QelResolutionLength);
}

bool QelEdgeCurveRefKvo::IsClosed() const {
  const QelCurveBaseKvo* const reference = FindReference();
  return reference && reference->IsClosed() && EndsMeet();
}

bool QelEdgeCurveRefKvo::IsInvariant(const QelMathTransformation& transformation,
                                     QelMathTransformation1D* map) const {
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return false;
  QelMathTransformation1D ofReference;
  for (const QelCurve* curve = Next(nullptr); curve; curve = Next(curve)) {
    if (!curve->IsInvariant(transformation, curve == GetRefCurve() ? &ofReference : nullptr)) return false;
  }
  // The curves lie on themselves; the edge does so only when its ends do.
  const auto [low, high] = GetMaxLimits().GetExtremities();
  const QelMathPoint start = EvalPoint(CreateParamUnfolded(low)), end = EvalPoint(CreateParamUnfolded(high));
  const QelMathPoint newStart = EvalPoint(CreateParamUnfolded(ofReference.Apply(low)));
  const QelMathPoint newEnd = EvalPoint(CreateParamUnfolded(ofReference.Apply(high)));
  const double tolerance = GetResolution(QelResolutionLength) + GetMaxGap();
  const auto areNear = [&](const QelMathPoint& a, const QelMathPoint& b) {
    return a.DistanceTo(b) < tolerance;
  };
  if (!(areNear(start, newStart) && areNear(end, newEnd)) &&
      !(areNear(start, newEnd) && areNear(end, newStart)))
    return false;
  if (map) *map = ofReference;
  return true;
}

const QelCurve* QelEdgeCurveRefKvo::GetGeometricRep(QelCrvLimits& limits, short& orientation) const {
  const QelCurve *found = nullptr, *first = nullptr;
  for (const QelCurve* curve = NextThru(nullptr); curve && !found; curve = NextThru(curve)) {
    if (!first) first = curve;
    if (curve->HasMathCurve()) found = curve;
  }
  if (!found) found = first;
  if (!found) return QelNoObject();
  orientation = GetRelativeOrientation(found);
  limits = MapLimits(GetLimits(), found);
  return found;
}

void QelEdgeCurveRefKvo::GetAllGeometricRep(QelListPtrQelCurve& list, QelHashTabQelIKvoUnknown* seen) const {
  QelCurve* const own = GetOwnCurve();
  if (!own) return;
  QelHashTabQelIKvoUnknown visited;
  if (!seen) seen = &visited;
  if (!seen->Insert(own)) return;
  for (const QelCurve* curve = Next(nullptr); curve; curve = Next(curve)) {
    if (const QelKvoObject* const object = GetImplKvo(curve))
      static_cast<const QelCurveBaseKvo*>(object)->GetAllGeometricRep(list, seen);
  }
}

namespace {

// A conic refuses limits over its seam, but can start its turn elsewhere.
void SetLimitsOf(QelPCurve* projection, const QelCrvParam& start, const QelCrvParam& end) {
  const QelCrvLimits limits(start, end, QelLimitsInOrder);
  auto& curve = QelImplOf<QelCurveBaseKvo>(*projection);
  auto* const conic = dynamic_cast<QelPConicKvo*>(&curve);
  conic ? conic->SetArc(limits) : curve.SetLimits(limits);
}

}  // namespace

int QelEdgeCurveRefKvo::CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                         QelSetOfCrvParams* out) const {
  result = nullptr;
  if (!plane) return QelProjectionNotHandled;
  QelUnfinishedWork work(plane->GetContainer());
  const QelCurve* const own = GetOwnCurve();
  const auto mapTo = [&](const QelCurve* curve) {
    QelSetOfCrvParams mapped(in->GetNumberOfPoints(), curve->GetStartLimit());
    for (int i = 0; i < in->GetNumberOfPoints(); ++i) {
      QelCrvParam param;
      GetEquivalentPoint(in->GetPoint(i), own, curve, param);
      mapped.SetPoint(i, param);
    }
    return mapped;
  };

  if (const QelPCurve* const there = NextOnSupport(nullptr, plane)) {
    result = static_cast<QelPCurve*>(QelCreatorOf(plane->GetContainer()).Clone(there));
    if (!result) return QelProjectionNotHandled;
    if (in && out) {
      *out = mapTo(there);
      out->SetParamReference(result->GetParamReference());
    }
    QelCrvLimits limits = MapLimits(GetLimits(), there);
    limits.SetParamReference(result->GetParamReference());
    SetLimitsOf(result, limits.GetLow(), limits.GetHigh());
  } else {
    const QelCurve* source = nullptr;
    const QelMathVector normal = plane->GetMathPlane().GetNormal();
    for (const QelCurve* curve = NextThru(nullptr); curve && !source; curve = NextThru(curve)) {
      const auto* const pcurve = QelCast<QelPCurve>(curve);
      const auto* const support = pcurve ? QelCast<QelPlane>(pcurve->GetSupport()) : nullptr;
      if (!support) continue;
      const QelMathVector other = support->GetMathPlane().GetNormal();
      if (normal.IsParallel(other) || normal.IsOrthogonal(other)) source = curve;
    }
    QelCrvLimits limits;
    short orientation;
    if (!source) source = GetGeometricRep(limits, orientation);
    if (!source) return QelProjectionNotHandled;
    // The curve is projected between its own limits. Those of the edge are taken over behind its parameters.
    QelSetOfCrvParams mapped, projected;
    if (in) mapped = mapTo(source);
    const int count = mapped.GetNumberOfPoints();
    limits = MapLimits(GetLimits(), source);
    mapped.SetNumberOfPoints(count + 2);
    mapped.SetPoint(count, limits.GetLow());
    mapped.SetPoint(count + 1, limits.GetHigh());
    const int answer = source->CreateProjection(plane, result, &mapped, &projected);
    if (answer != QelProjectionDone) return answer;
    SetLimitsOf(result, projected.GetPoint(count), projected.GetPoint(count + 1));
    if (in && out) {
      projected.SetNumberOfPoints(count);
      *out = projected;
    }
  }
  work.Finish();
  if (result) result->SetMode(IsExplicit() ? QelKvoExplicit : QelKvoOrdinary);
  return QelProjectionDone;
}

// --- Boxes

void QelEdgeCurveRefKvo::GetBoundingBox(QelMathBox& box) const { GetBox(GetLimits(), box); }

void QelEdgeCurveRefKvo::GetBox(const QelCrvLimits& limits, QelMathBox& box) const {
  box.SetEmpty();
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return;
  try {
    reference->GetBox(limits, box);
  } catch (const QelError&) {
    if (!GetBoxOfOtherCurves(limits, box)) throw;
  }
  box.Inflate(GetMargin());
}

// While an edge curve is evaluated on given supports, its reference curve may not be ready yet.
bool QelEdgeCurveRefKvo::GetBoxOfOtherCurves(const QelCrvLimits& limits, QelMathBox& box) const {
  const auto* const evaluation = static_cast<const QelKvoVuskEdgeCurveEvaluator*>(
      QelKvoTransaction::TrueSearch(QelKvoEvaluatingEdgeCurve));
  if (!evaluation) return false;
  QelListPtrQelGeometry supports;
  evaluation->GetSupport(supports);
  if (std::none_of(supports.begin(), supports.end(), [](const QelGeometry* support) {
        return support &&
               (support->IsATypeOf(QelSurface::TypeCode) || support->IsATypeOf(QelEdgeCurve::TypeCode));
      }))
    return false;
  box.SetEmpty();
  const QelCurve* const reference = GetRefCurve();
  for (const QelCurve* curve = Next(reference); curve; curve = Next(curve)) {
    QelMathBox ofCurve;
    curve->GetBox(MapLimits(limits, curve), ofCurve);
    box.AddInside(ofCurve);
  }
  return !box.IsEmpty();
}

int QelEdgeCurveRefKvo::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return 0;
  const int answer = reference->GetAdvancedBox(limits, box);
  if (answer != 0) return answer;
  const double gap = GetMargin();
  switch (box.GetType()) {
    case QelMathAABBType: {
      auto& aligned = static_cast<QelMathAABB&>(box);
      QelMathBox inflated = aligned.GetBox();
      inflated.Inflate(gap);
      aligned.SetBox(inflated);
      break;
    }
    case QelMathOBBType:
      static_cast<QelMathOBB&>(box).Inflate(gap);
      break;
    case QelMathOBBCloudType: {
      auto& cloud = static_cast<QelMathOBBCloud&>(box);
      const int count = cloud.GetNumberOfChildren();
      auto* const children = new QelMathOBB[static_cast<std::size_t>(count)];
      for (int i = 0; i < count; ++i) {
        children[i] = cloud.GetChild(i);
        children[i].Inflate(gap);
      }
      cloud.SetChildrenNoAlloc(children, count);
      break;
    }
    default:  // in a parameter plane, where the gap says nothing
      break;
  }
  return 0;
}

bool QelEdgeCurveRefKvo::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  const QelCurveBaseKvo* const reference = FindReference();
  return reference && reference->IsAdvancedBoundingBoxTypeAvailable(type);
}

void QelEdgeCurveRefKvo::GetInternalMaxBoundingBox(int arc, QelMathBox& box) const {
  QelCrvLimits limits;
  GetInternalMaxLimits(arc, limits);
  GetBox(limits, box);
}

void QelEdgeCurveRefKvo::GetInternalBoundingBox(int arc, QelMathBox& box) const {
  QelCrvLimits limits;
  GetInternalLimits(arc, limits);
  GetBox(limits, box);
}

// --- Comparison

void QelEdgeCurveRefKvo::CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                                         QelCompareResult& result) const {
  if (!MustCompareMembers(*this, other, result)) return;
  const auto& edge = static_cast<const QelEdgeCurveRefKvo&>(*other);
  if (CompareLimits(edge, context, result)) SameData(this, &edge, context, result);
}
