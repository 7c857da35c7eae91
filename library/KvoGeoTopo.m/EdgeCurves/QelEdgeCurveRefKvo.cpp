/*
 * Lets an edge curve act as a curve by forwarding to the reference curve of its table, and
 * translates between that curve and the others along the edge. Parameters and limits are counted
 * on the reference curve: the stored ends mark the piece in use, and the first map tells how far
 * it could reach. Places given on another curve are carried over by the maps, and a question that
 * the reference curve can't answer can go on to the next curve of the table. GetLimits and
 * GetMaxLimits read through GetTableOwner, so a contact curve answers with the ends and maps of
 * the edge curve it holds. Two memos there spare the cutting of limits once it has proved
 * needless.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <utility>

#include "library/CurveKvo.m/PConics/QelPConicKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelCompareEdgeCurves.h"
#include "library/PointKvo.m/Points/QelCarryParam.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCast.h"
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
#include "platform/objects/QelKvoVuskEdgeCurveEvaluator.h"
#include "platform/objects/QelSetOfCrvParams.h"

const QelMetaClass& QelEdgeCurveRefKvo::MetaObject() {
  // A local static is built on the first call, once even when several threads arrive together. It
  // links to the base's meta object, which is therefore built before it.
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelCurveBaseKvo::MetaObject(),
                                 sizeof(QelEdgeCurveRefKvo));
  return meta;
}

QelEdgeCurveRefKvo* QelEdgeCurveRefKvo::Of(const QelCurve* curve) {
  // The cast relies on GetImplKvo being asked with the type code of edge curves, which it answers
  // with null for another kind of curve.
  return curve ? static_cast<QelEdgeCurveRefKvo*>(curve->GetImplKvo(QelEdgeCurve::TypeCode)) : nullptr;
}

void QelEdgeCurveRefKvo::Clear() {
  QelCurveBaseKvo::Clear();
  _reference.Clear();
  // The swap leaves the member empty first; the former maps go with the temporary at the end of
  // the statement.
  QelMapXTable().Swap(_table);
}

// --- The reference curve

inline const QelCurveBaseKvo& QelEdgeCurveRefKvo::Reference() const {
  const QelCurve* const reference = GetRefCurve();
  // Tested here as well, so that the usual way through evaluation costs one predicted branch and
  // no call.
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
  // With greatest limits 0 to 10, stored limits 8 to 12 become 8 to 10 on an open curve, but stay
  // 8 to 12 on one that comes back.
  if (!greatest.IsContaining(limits) && !QelTurnsOf(reference).ComesBack()) QelCutToRange(greatest, limits);
}

}  // namespace

void QelEdgeCurveRefKvo::GetLimits(QelCrvLimits& limits) const {
  limits = {};
  const QelEdgeCurveRefKvo& edge = GetTableOwner();
  if (const QelCrvParamReference* const params = GetParamReference())
    limits.SetExtremities(edge._start, edge._end, params);
  // The memo says that an earlier call found nothing to cut, so the stored ends can be answered as
  // they are. It spares asking for the greatest limits and for the turns of the reference curve.
  if (edge._limitsFit.Holds()) return;
  const QelCrvLimits stored = limits;
  CutToEnds(GetRefCurve(), GetMaxLimits(), limits);
  // Kept only when the cut changed nothing. Limits that had to be cut are worked out anew on the
  // next call, because the stored ends themselves stay uncut.
  if (limits == stored) edge._limitsFit.Keep();
}

void QelEdgeCurveRefKvo::GetMaxLimits(QelCrvLimits& limits) const {
  limits = {};
  if (GetMaps().empty()) return QelKvonull();
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return;
  const QelEdgeCurveRefKvo& edge = GetTableOwner();
  const QelMapX& map = *GetMaps().front();
  // Such a map has no range of its own to ask for. The stored ends tell around which place the
  // reference curve shall give its limits, which matters when it can be run through more than
  // once.
  if (map.IsATypeOf(QelBareMapXType))  // it covers all of the reference
    return reference->GetMaxLimitsAround(QelMathInterval::Between(edge._start, edge._end), limits);
  map.GetLimits(GetRefCurve(), limits);
  if (edge._greatestFit.Holds()) return;
  const QelCrvLimits stored = limits;
  QelCrvLimits greatest;
  // The reference curve may by now be shorter than the range in the map. It's asked around that
  // range, so that both are compared on the same turn.
  reference->GetMaxLimitsAround(limits.GetRange(), greatest);
  CutToEnds(GetRefCurve(), greatest, limits);
  if (limits == stored) edge._greatestFit.Keep();
}

void QelEdgeCurveRefKvo::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  limits = {};
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return;
  reference->GetInternalMaxLimits(arc, limits);
  const QelCrvLimits whole = GetMaxLimits();
  // Example: the edge covers arcs 1 to 4. Arc 3 is cut to the edge's own range. Arc 5 keeps the
  // limits that the reference curve gives when the edge is closed, and is intersected with the
  // range otherwise.
  const bool isInside = arc >= whole.GetLow().GetArcNumber() && arc <= whole.GetHigh().GetArcNumber();
  if (isInside || !IsClosed()) limits.SetToIntersection(whole);  // a closed one goes on by whole turns
}

void QelEdgeCurveRefKvo::GetInternalLimits(int arc, QelCrvLimits& limits) const {
  QelCurveBaseKvo::GetInternalLimits(arc, limits);
  const QelCrvParamReference* const params = GetParamReference();
  // With a single arc the limits of the edge are the answer, and replace what the base has just
  // computed.
  if (params && params->IsMonoArc()) GetLimits(limits);  // which can run over the seam
}

void QelEdgeCurveRefKvo::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  if (limits.GetParamReference() != GetParamReference()) return;
  const auto [start, end] = limits.GetExtremities();
  // Read before StoreLimits and put back after it: the greatest limits come from the range of the
  // first map, which new ends don't change. For a bare map they do depend on the ends, but there
  // GetMaxLimits returns before it looks at this memo.
  const bool fits = _greatestFit.Holds();
  StoreLimits(start, end);
  IsTrimmed(1);
  if (fits) _greatestFit.Keep();
  QelKvoCleanerRun(GetInterface(), 590);
}

int QelEdgeCurveRefKvo::GetNumberOfComponent() const {
  const QelCrvLimits limits = GetMaxLimits();
  // Both end arcs count: from arc 2 to arc 4 there are 3. Empty limits have no arcs to ask for,
  // hence the test before.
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
  // The first and the last entry, the ends of the range, are left out: of 0, 2, 5, 7 the borders 2
  // and 5 are added. The list must have at least these two ends. What the caller already has in
  // borders stays in front.
  borders.insert(borders.end(), all.begin() + 1, all.end() - 1);
}

std::shared_ptr<const QelCurveOutline> QelEdgeCurveRefKvo::GetOutline(const QelCrvLimits& limits) const {
  return Reference().GetOutline(limits);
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
  // Goes through Reference, which throws when the curve is gone: there is no number that could
  // stand for "no answer". Queries that can answer with null, false or empty limits use
  // FindReference.
  return Reference().GetNaturalParamFromParam(param);
}

void QelEdgeCurveRefKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  Reference().GetParamFromNaturalParam(natural, param);
}

void QelEdgeCurveRefKvo::ReframeRange(double& start, double& end, double oldInfinite) const {
  const QelCurveBaseKvo* const reference = FindReference();
  // Without a reference curve both ends stay as the caller gave them.
  if (reference) reference->ReframeRange(start, end, oldInfinite);
}

QelSolutionDiagnostic QelEdgeCurveRefKvo::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  return GetParam(point, param, GetMaxLimits());
}

QelSolutionDiagnostic QelEdgeCurveRefKvo::GetParam(const QelMathPoint& point, QelCrvParam& param,
                                                   const QelCrvLimits& limits) const {
  const QelCurve* const reference = GetRefCurve();
  const QelMapXTable& table = GetTable();
  // Walks the curves of the table until one gives an answer. The limits are those of the reference
  // curve and are mapped for the others; what is found there has to come back through the map.
  for (const QelCurve* curve = table.Next(nullptr); curve; curve = table.Next(curve)) {
    try {
      if (curve == reference) return curve->GetParam(point, param, limits);
      QelCrvParam found;
      const QelSolutionDiagnostic answer = curve->GetParam(point, found, table.MapLimits(limits, curve));
      // No solution, or one that isn't unique, ends the search here, with param left as it was.
      // Only a definite place is worth carrying back.
      if (answer != QelSolutionOne && answer != QelSolutionOnSeam) return answer;
      // Into the limits, which can lie over the seam.
      const std::unique_ptr<QelMapX> map(table.GetMapX(curve)->Duplicate());
      // Set on a duplicate, because the map in the table must keep its own range. The limits tell
      // the map on which turn of a closed reference curve the answer has to lie.
      map->SetLimits(reference, limits);
      map->GetEquivalentParam(curve, found, found);
      const auto [low, high] = limits.GetExtremities();
      // The point can lie on the other curve just beyond the mapped end. Within the margin it is
      // moved to the limit, farther out it doesn't count as found.
      if (!ClampParamToLimits(found, limits, GetToleranceObject().Margin(low, high))) return QelSolutionNone;
      param = found;
      return answer;
    } catch (const QelGeometricObjectsInternalError& error) {
      // Only "not possible" means that the curve has no method for this, and lets the loop go on.
      // Another internal error ends the search as not found, and errors of other types pass
      // through to the caller.
      if (error.GetCode() != QelErrorNotPossible) return QelSolutionNone;
      // The curve can't tell the parameter of a point: ask the next one.
    }
  }
  // Reached when no curve could tell. An edge curve without a reference curve just has no
  // solution; otherwise the caller gets the same error that a single curve would throw, and can
  // fall back in the same way.
  if (!reference) return QelSolutionNone;
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, "QelPCurve::GetParam")
      .Throw("QelEdgeCurveRefKvo", __LINE__);
}

// --- Its other curves

const QelCurve* QelEdgeCurveRefKvo::AsReference(const QelCurve* curve) const {
  // Two curves count as "itself": the one of this implementation and the one of the table's owner,
  // which differ for a contact curve. Null is passed on as null.
  const bool isOwn = curve && (curve == GetOwnCurve() || curve == GetTableOwner().GetOwnCurve());
  return isOwn ? GetRefCurve() : curve;
}

bool QelEdgeCurveRefKvo::FindPCOnSupportForLoopCompact(const QelSurface* support, QelPCurve*& result) const {
  auto* const reference = QelCast<QelPCurve>(GetRefCurve());
  // Looks at the own _table on purpose: GetTable would answer with the table of the owner, and a
  // contact curve could not be told from an edge curve with maps.
  if (!_table.GetMaps().empty() || !reference || reference->GetSupport() != support) return false;
  result = reference;
  return true;
}

void QelEdgeCurveRefKvo::GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from,
                                            const QelCurve* to, QelCrvParam& result, short mode) const {
  // Time counts where the first map, often the only one, does it all. It also knows this edge curve.
  // A contact curve has no map of its own.
  if (!_table.GetMaps().empty()) {
    const QelMapX& map = *_table.GetMaps().front();
    const QelCurve* const curve = map.GetCurve();
    const auto isReference = [&map](const QelCurve* side) {
      return side == map.GetRefCurve() || side == map.GetEdgeCurve();
    };
    // Either direction will do, as long as one side is the map's curve and the other its reference
    // curve or edge curve. Between two curves that both aren't the reference, two maps are needed,
    // and Carry below finds them.
    if (curve && ((from == curve && isReference(to)) || (to == curve && isReference(from))))
      return map.GetEquivalentParam(from, param, result, mode);
  }
  if (!Carry(param, from, to, result, {mode})) QelMapXTable::RefuseStranger();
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
  for (int i = 0; i < n; ++i) {
    // The first place given on the reference curve, or on the edge curve itself, is taken as it
    // stands. Only without one is the middle of the carried places used, so the order of the
    // places matters when several lie on the reference curve.
    if (AsReference(curves[i]) != GetRefCurve()) continue;
    result = QelGivenOnCurve(params[i], *this);
    return;
  }
  Compare(n, curves, params, result, nullptr);
}

// Carries the places to the reference curve and notes the lowest and highest parameter. The result
// is the middle between them, and the distance is estimated from their spread. The caller may pass
// null for length.
int QelEdgeCurveRefKvo::Compare(int n, const QelCurve* const curves[], const QelCrvParam params[],
                                QelCrvParam& result, double* length) const {
  CheckPlaces(n, curves, params);
  const auto [start, end] = GetMaxLimits().GetExtremities();
  // The edge can be a piece of a closed curve.
  const double turn = EndsMeet() ? end - start : QelTurnsOf(GetTable().GetCurveRep()).GetTurn();
  double first = 0, low = 0, high = 0;
  for (int i = 0; i < n; ++i) {
    QelCrvParam param;
    GetEquivalentPoint(params[i], curves[i], GetRefCurve(), param);
    double value = param.GetParam();
    if (i == 0) {
      first = low = high = value;
      continue;
    }
    // Example with a turn of 10: the first place is at 9.8, the next at 0.5. The remainder of -9.3
    // is 0.7, so the second counts as 10.5, and the spread is 0.7 instead of 9.3.
    if (turn > 0) value = first + std::remainder(value - first, turn);  // the nearer way round
    low = std::min(low, value);
    high = std::max(high, value);
  }
  double middle = 0.5 * (low + high);
  // Rounding must not move an end a turn away: on a piece of a closed curve that is another place.
  const double margin = GetToleranceObject().Margin(start, end);
  // The middle can have left the limits by the step above. With limits 0 to 10 and places at 9.8
  // and 10.5 it is 10.15, which goes back to 0.15.
  if (turn > 0 && middle < start - margin) middle += turn;
  if (turn > 0 && middle > end + margin) middle -= turn;
  result.SetParam(middle, GetParamReference());
  // Speed at the middle times the spread of parameters: a speed of 2 and a spread of 0.001 make a
  // distance of 0.002. This is a first-order estimate, good for places close together. A single
  // place has spread 0.
  const double distance = EvalFirstDeriv(result).Norm() * (high - low);
  if (length) *length = distance;
  const QelTolerance& tolerance = GetToleranceObject();
  // The smaller tolerance is asked first, so that Close means between the two tolerances.
  if (distance < tolerance.GetTinyLength()) return QelEdgeCurveSame;
  return distance < tolerance.GetLengthResolution() ? QelEdgeCurveClose : QelEdgeCurveApart;
}

QelMapX* QelEdgeCurveRefKvo::GetMapX(const QelCurve* first, const QelCurve* second) const {
  // The table knows the reference curve but not the edge curve, so the map is made with the
  // replaced curves. SetCurves then puts the curves back that the caller asked for.
  std::unique_ptr<QelMapX> map = GetTable().CreateMapX(AsReference(first), AsReference(second));
  if (!map) return QelNoObject();
  map->SetCurves(first, second);
  map->SetEdgeCurve(nullptr);
  return map.release();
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
  // The reference curve comes first: if locking it throws, no lock has been noted for the owner
  // here. Unlock goes the opposite way.
  _reference.Lock();
  _locks.Add(owner);
}

void QelEdgeCurveRefKvo::Unlock(const void* owner) {
  _locks.Drop(owner, [] {});
  _reference.Unlock();
}

void QelEdgeCurveRefKvo::GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                     const QelMathFunctionX*& z) const {
  // Without a reference curve the three pointers aren't written, so callers should set them to
  // null before.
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
  // Measured in space, so an edge on an open curve whose ends touch counts too. Empty limits have
  // no ends to evaluate.
  return !limits.IsEmpty() && EvalPoint(limits.GetLow()).DistanceTo(EvalPoint(limits.GetHigh())) <
                                  GetResolution(QelResolutionLength);
}

bool QelEdgeCurveRefKvo::IsClosed() const {
  const QelCurveBaseKvo* const reference = FindReference();
  // Both are needed: half a circle has a closed reference curve but ends apart, and an open curve
  // with touching ends has no turn to go on with.
  return reference && reference->IsClosed() && EndsMeet();
}

bool QelEdgeCurveRefKvo::IsInvariant(const QelMathTransformation& transformation,
                                     QelMathTransformation1D* map) const {
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return false;
  QelMathTransformation1D ofReference;
  const QelMapXTable& table = GetTable();
  for (const QelCurve* curve = table.Next(nullptr); curve; curve = table.Next(curve)) {
    // The reference curve alone is asked for its change of parameter, since the ends below are
    // given on it.
    if (!curve->IsInvariant(transformation, curve == GetRefCurve() ? &ofReference : nullptr)) return false;
  }
  // The curves lie on themselves; the edge does so only when its ends do.
  const auto [low, high] = GetMaxLimits().GetExtremities();
  const QelMathPoint start = EvalPoint(CreateParamUnfolded(low)), end = EvalPoint(CreateParamUnfolded(high));
  // Example: a circle turned about its axis lies on itself, but a quarter arc of it turned by 30
  // degrees has other ends and is not invariant.
  const QelMathPoint newStart = EvalPoint(CreateParamUnfolded(ofReference.Apply(low)));
  const QelMathPoint newEnd = EvalPoint(CreateParamUnfolded(ofReference.Apply(high)));
  const double tolerance = GetResolution(QelResolutionLength) + GetMaxGap();
  const auto areNear = [&](const QelMathPoint& a, const QelMathPoint& b) {
    return a.DistanceTo(b) < tolerance;
  };
  // The ends may also change places, as with a segment turned by half a turn about its middle. The
  // gap is part of the tolerance because the curves agree no better than that.
  if (!(areNear(start, newStart) && areNear(end, newEnd)) &&
      !(areNear(start, newEnd) && areNear(end, newStart)))
    return false;
  if (map) *map = ofReference;
  return true;
}

const QelCurve* QelEdgeCurveRefKvo::GetGeometricRep(QelCrvLimits& limits, short& orientation) const {
  const QelCurve *found = nullptr, *first = nullptr;
  const QelMapXTable& table = GetTable();
  for (const QelCurve* curve = table.NextThru(nullptr); curve && !found; curve = table.NextThru(curve)) {
    if (!first) first = curve;
    // The first curve with a mathematical form wins and ends the loop. Failing that, the first
    // curve of the walk is taken. Limits and orientation are written only when there is one.
    if (curve->HasMathCurve()) found = curve;
  }
  if (!found) found = first;
  if (!found) return QelNoObject();
  orientation = GetRelativeOrientation(found);
  limits = table.MapLimits(GetLimits(), found);
  return found;
}

void QelEdgeCurveRefKvo::GetAllGeometricRep(QelListPtrQelCurve& list, QelHashTabQelIKvoUnknown* seen) const {
  QelCurve* const own = GetOwnCurve();
  if (!own) return;
  QelHashTabQelIKvoUnknown visited;
  if (!seen) seen = &visited;
  // Marks this edge curve as visited and stops when it has been already, so that curves shared by
  // nested edge curves aren't gone through twice. The outermost call supplies the set, which the
  // nested calls then share.
  if (!seen->Insert(own)) return;
  const QelMapXTable& table = GetTable();
  for (const QelCurve* curve = table.Next(nullptr); curve; curve = table.Next(curve)) {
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
  // Takes the points of the edge curve to one of its curves. It reads in without a test, so it may
  // be called only where in is not null.
  const auto mapTo = [&](const QelCurve* curve) {
    QelSetOfCrvParams mapped(in->GetNumberOfPoints(), curve->GetStartLimit());
    for (int i = 0; i < in->GetNumberOfPoints(); ++i) {
      QelCrvParam param;
      GetEquivalentPoint(in->GetPoint(i), own, curve, param);
      mapped.SetPoint(i, param);
    }
    return mapped;
  };

  const QelMapXTable& table = GetTable();
  // An edge that already has a curve on this plane needs no projection: that curve is copied and
  // cut to the limits of the edge.
  if (const QelPCurve* const there = table.NextOnSupport(nullptr, plane)) {
    result = static_cast<QelPCurve*>(QelCreatorOf(plane->GetContainer()).Clone(there));
    if (!result) return QelProjectionNotHandled;
    if (in && out) {
      *out = mapTo(there);
      // The copy has a parameter reference of its own. Points and limits were mapped on the
      // original, and are handed over to the copy before it can accept them.
      out->SetParamReference(result->GetParamReference());
    }
    QelCrvLimits limits = table.MapLimits(GetLimits(), there);
    limits.SetParamReference(result->GetParamReference());
    SetLimitsOf(result, limits.GetLow(), limits.GetHigh());
  } else {
    const QelCurve* source = nullptr;
    const QelMathVector normal = plane->GetMathPlane().GetNormal();
    // Looks for a curve drawn on a plane parallel or orthogonal to the target. For a target with
    // normal z, a curve on a plane with normal z or x will do, one on a plane tilted by 45 degrees
    // will not.
    for (const QelCurve* curve = table.NextThru(nullptr); curve && !source; curve = table.NextThru(curve)) {
      const auto* const pcurve = QelCast<QelPCurve>(curve);
      const auto* const support = pcurve ? QelCast<QelPlane>(pcurve->GetSupport()) : nullptr;
      if (!support) continue;
      const QelMathVector other = support->GetMathPlane().GetNormal();
      if (normal.IsParallel(other) || normal.IsOrthogonal(other)) source = curve;
    }
    QelCrvLimits limits;
    short orientation;
    // The limits and orientation from here aren't used; limits is set again below for whichever
    // source was chosen.
    if (!source) source = GetGeometricRep(limits, orientation);
    if (!source) return QelProjectionNotHandled;
    // The curve is projected between its own limits. Those of the edge are taken over behind its parameters.
    QelSetOfCrvParams mapped, projected;
    if (in) mapped = mapTo(source);
    const int count = mapped.GetNumberOfPoints();
    limits = table.MapLimits(GetLimits(), source);
    // With 3 given points the ends of the edge become points 3 and 4. After the projection they
    // are read from there and cut off again, so that the caller gets 3 points back. Without given
    // points the ends are the only two.
    mapped.SetNumberOfPoints(count + 2);
    mapped.SetPoint(count, limits.GetLow());
    mapped.SetPoint(count + 1, limits.GetHigh());
    const int answer = source->CreateProjection(plane, result, &mapped, &projected);
    if (answer != QelProjectionDone) return answer;
    // The source projects its whole curve, so the result has to be cut to the images of the edge's
    // ends.
    SetLimitsOf(result, projected.GetPoint(count), projected.GetPoint(count + 1));
    if (in && out) {
      projected.SetNumberOfPoints(count);
      *out = projected;
    }
  }
  // Reached on success only; the returns above leave the work unfinished.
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
    // The fallback stands in just while an edge curve is being evaluated. In other cases the first
    // error goes on to the caller unchanged.
    if (!GetBoxOfOtherCurves(limits, box)) throw;
  }
  // The box so far holds the reference curve; the margin makes room for the other curves, which
  // run beside it.
  box.Inflate(GetMargin());
}

// While an edge curve is evaluated on given supports, its reference curve may not be ready yet.
bool QelEdgeCurveRefKvo::GetBoxOfOtherCurves(const QelCrvLimits& limits, QelMathBox& box) const {
  // The cast depends on the search key: a transaction found under it must be of this evaluator
  // type.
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
  const QelMapXTable& table = GetTable();
  // Starts behind the reference curve, whose own box has just failed. The limits are its
  // parameters and must be mapped for each of the others.
  for (const QelCurve* curve = table.Next(reference); curve; curve = table.Next(curve)) {
    QelMathBox ofCurve;
    curve->GetBox(table.MapLimits(limits, curve), ofCurve);
    box.AddInside(ofCurve);
  }
  // An empty box means that no other curve helped, and makes GetBox pass on the original error.
  return !box.IsEmpty();
}

int QelEdgeCurveRefKvo::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  const QelCurveBaseKvo* const reference = FindReference();
  if (!reference) return 0;
  const int answer = reference->GetAdvancedBox(limits, box);
  // An answer other than 0 is handed on as it is, before the box is widened.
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
      // The children are widened in a new array, which goes over to the cloud and must not be
      // deleted here.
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
  // Takes how far the edge could reach on this arc; GetInternalBoundingBox below takes the limits
  // in use instead.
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
  // Must come before the cast: it settles whether the members of the two are to be compared at
  // all, and otherwise leaves the result as it has set it.
  if (!MustCompareMembers(*this, other, result)) return;
  const auto& edge = static_cast<const QelEdgeCurveRefKvo&>(*other);
  // The limits are compared first, and the curves and maps in SameData only when these agree.
  if (CompareLimits(edge, context, result)) SameData(this, &edge, context, result);
}
