/*
 * Keeps a ruled surface as two rows of Hermite nodes, _a and _b, over one knot vector in u, with
 * _vA and _vB as the v of the two curves. Set and Extrapolation read their input through Samples,
 * and like Unextrapol they build the new knots and nodes aside before they replace the members, so
 * that a refusal leaves the surface as it was. Knots and nodes must keep the same count. Whenever
 * the end points may have changed, FindClosure has to run again, after the new knots and nodes are
 * in place.
 */
#include "library/SurfaceKvo.m/GenericRuled/QelGenericRuledSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/CurveKvo.m/PCurves/QelKnotCut.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvLimits.h"

QEL_KVO_CLASS_ENTRY(QelGenericRuledSurface, QelGenericRuledSurfaceKvo)

QelGenericRuledSurfaceKvo::QelGenericRuledSurfaceKvo(QelKvoContainer* container) : QelKvoClass(container) {
  // Two nodes of three coordinates for each curve, the fewest that Samples accepts too.
  _a = _b = QelHermiteNodes(3, 2, true);
}

// --- Set-up

namespace {

// The values also serve as indices into arrays of sets, in the sequence points, tangents, seconds.
constexpr QelHermiteNodes::Order kOrders[] = {QelHermiteNodes::Points, QelHermiteNodes::Tangents,
                                              QelHermiteNodes::Seconds};

// The caller hands over its own __LINE__, so that the error points to the check that failed and
// not to this helper. Counts are passed as double as well.
[[noreturn]] void Refuse(const char* name, double value, const char* reason, int line) {
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(1, name)
      .SetParameters(1, value)
      .Explain(name, ": ", value, ", ", reason)
      .Throw("QelGenericRuledSurfaceKvo", line);
}

// The two curves, checked and taken out of the caller's sets. It is built before the surface is
// touched, so input that is refused here changes nothing.
struct Samples {
  QelHermiteNodes a, b;

  Samples(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
          const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int offsetT1,
          int offsetT2)
      : a(3), b(3) {
    QelCheckSamples(params, points, tangents, seconds);
    const int count = params->GetNumberOfPoints();
    if (count < 2) Refuse("SetOfPointsND NumberOfPoints", count, "must be 2 at least", __LINE__);
    for (const QelMathSetOfPointsND* const set : {points, tangents, seconds}) {
      if (set->GetNumberOfPoints() != count)
        Refuse("SetOfPointsND NumberOfPoints", set->GetNumberOfPoints(), "must be that of the parameters",
               __LINE__);
      // Both offsets are checked against each of the three sets, since take reads the same
      // components from all of them.
      QelCheckComponent(offsetT1, 3, *set);
      QelCheckComponent(offsetT2, 3, *set);
    }
    // Three components in a row make one curve: with offsetT2 = 3, the second curve is read from
    // components 3, 4 and 5.
    const auto take = [&](int first) {
      return QelHermiteNodes({first, first + 1, first + 2}, *points, *tangents, seconds);
    };
    a = take(offsetT1);
    b = take(offsetT2);
  }
};

// The mean is taken over the nodes alone, not along the curves: lines of length 2 and 4 give 3.
// Both curves must have the same count, and at least one node.
double GetMeanDistance(const QelHermiteNodes& a, const QelHermiteNodes& b) {
  double sum = 0;
  for (int i = 0; i < a.GetCount(); ++i)
    sum += a.Get<QelMathPoint>(QelHermiteNodes::Points, i)
               .DistanceTo(b.Get<QelMathPoint>(QelHermiteNodes::Points, i));
  return sum / a.GetCount();
}

}  // namespace

void QelGenericRuledSurfaceKvo::Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                                    const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds,
                                    int offsetT1, int offsetT2) {
  Samples samples(params, points, tangents, seconds, offsetT1, offsetT2);
  const int count = samples.a.GetCount();
  const double* const values = samples.a.GetParams(*params);
  const double length = GetMeanDistance(samples.a, samples.b);
  // The negated comparison refuses NaN along with lengths that are too small, and isfinite refuses
  // an infinite one. This length becomes the range of v, by which ReplaceCurves divides.
  if (!(length > GetToleranceObject().GetTinyLength() && std::isfinite(length)))
    Refuse("Ruled Length", length, "the lines must have one", __LINE__);
  if (count > QelMAXKnotsCount) Refuse("SetOfPointsND NumberOfPoints", count, "are too many", __LINE__);
  QelKnotVector knots(false, count, values, 2, 0, GetToleranceObject());
  // Point, tangent and second derivative at both ends of an arc make six conditions, which is what
  // a polynomial of degree 5 can meet.
  knots.SetDegree(5);
  _knots = std::move(knots);
  _a = std::move(samples.a);
  _b = std::move(samples.b);
  // Compares the end points in _a and _b and writes the answer into _knots, so all three must have
  // been replaced by now.
  FindClosure();
  _vA = 0;
  _vB = length;
  StoreLimits(_knots.GetKnots()[0], _vA, _knots.GetKnots()[count - 1], _vB);
  DefinitionHasChanged();
}

void QelGenericRuledSurfaceKvo::GetDefinitionPoints(QelMathSetOfPointsND& params,
                                                    QelMathSetOfPointsND& points,
                                                    QelMathSetOfPointsND& tangents,
                                                    QelMathSetOfPointsND& seconds) const {
  QelMathSetOfPointsND* const sets[] = {&points, &tangents, &seconds};
  // The dimensions are checked before any set is emptied, so that a refusal doesn't cost the
  // caller the former content.
  QelCheckDimension(params, 1);
  for (const QelMathSetOfPointsND* const set : sets) QelCheckDimension(*set, 6);
  params.Reset();
  for (QelMathSetOfPointsND* const set : sets) set->Reset();
  for (int i = 0; i < _a.GetCount(); ++i) {
    params.AddPoint(_knots.GetKnots() + i);
    for (const auto order : kOrders) {
      const auto a = _a.Get<QelMathVector>(order, i), b = _b.Get<QelMathVector>(order, i);
      // T1 fills components 0 to 2 and T2 components 3 to 5, so these sets can go back into Set
      // with the offsets 0 and 3.
      const double row[] = {a[0], a[1], a[2], b[0], b[1], b[2]};
      sets[order]->AddPoint(row);
    }
  }
}

void QelGenericRuledSurfaceKvo::GetOriginalVRange(double& start, double& end) const {
  start = _vA;
  end = _vB;
}

void QelGenericRuledSurfaceKvo::SetVRange(double start, double end) {
  QelCheckNumber(start, "V Parameter");
  QelCheckNumber(end, "V Parameter");
  // Too short or reversed a range is dropped silently. What remains keeps _vB above _vA, as the
  // division in ReplaceCurves needs.
  if (!(end > start + GetToleranceObject().GetTinyLength())) return;
  const QelMathInterval u = GetLimits().GetRangeU();
  // The nodes stay, so T1 and T2 keep their places in space and only their v changes. Limits in v
  // are widened or narrowed to the full new range, while those in u are kept.
  _vA = start;
  _vB = end;
  StoreLimits(u.GetLow(), start, u.GetHigh(), end);
  DefinitionHasChanged();
}

void QelGenericRuledSurfaceKvo::ReplaceCurves(double start, double end) {
  // Places on the line as fractions, 0 at T1 and 1 at T2. With v from 0 to 10, a start of -5 gives
  // -0.5 and an end of 20 gives 2. They must be worked out before _vA and _vB are overwritten.
  const double toStart = (start - _vA) / (_vB - _vA), toEnd = (end - _vA) / (_vB - _vA);
  for (int i = 0; i < _a.GetCount(); ++i) {
    for (const auto order : kOrders) {
      // Both values are copied before _a is written, as the new _b is also measured from the
      // former a. Derivatives follow the same rule as points, because the fractions don't depend
      // on u.
      const auto a = _a.Get<QelMathVector>(order, i), line = _b.Get<QelMathVector>(order, i) - a;
      _a.Set(order, i, a + toStart * line);
      _b.Set(order, i, a + toEnd * line);
    }
  }
  FindClosure();
  _vA = start;
  _vB = end;
  DefinitionHasChanged();
}

void QelGenericRuledSurfaceKvo::Extrapolation(const QelMathSetOfPointsND* params,
                                              const QelMathSetOfPointsND* points,
                                              const QelMathSetOfPointsND* tangents,
                                              const QelMathSetOfPointsND* seconds, int offsetT1,
                                              int offsetT2) {
  const Samples added(params, points, tangents, seconds, offsetT1, offsetT2);
  const double* const values = added.a.GetParams(*params);
  QelHermiteNodes a = _a, b = _b;
  QelKnotVector knots = _knots;
  const auto extend = [&](QelHermiteNodes& nodes, const QelHermiteNodes& further) {
    // Each curve must start from the former knots. Without this, the second call would extend
    // knots that the first one had already extended. Both calls get the same parameters, and the
    // knots of the last one are kept.
    knots = _knots;
    nodes.Extend(knots, values, further, GetToleranceObject(), "QelGenericRuledSurface::Extrapolation");
  };
  extend(a, added.a);
  extend(b, added.b);
  // Must be read before the knots are replaced, as MaxLimitsHaveChanged compares the two states.
  const QelSurLimits before = GetMaxLimits();
  _knots = std::move(knots);
  _a = std::move(a);
  _b = std::move(b);
  FindClosure();
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

bool QelGenericRuledSurfaceKvo::Unextrapol(const QelSurLimits& limits, int splitOption) {
  // The split option is tested first, so a locked surface with a wrong option reports the option.
  const char* const reason = splitOption != 0
                                 ? ": Split option is not available for QelGenericRuledSurfaceKvo."
                             : IsLocked() ? " due to a non null LockCount."
                                          : nullptr;
  if (reason) {
    QelPrintFixed("Error in QelGenericRuledSurfaceKvo::Unextrapol method", reason, "\n");
    return false;
  }
  const QelTolerance& tolerance = GetToleranceObject();
  QelSurLimits own = limits;
  // The caller's limits may refer to another parametrization; the copy is brought to this
  // surface's own before it is compared.
  own.SetParamReference(GetParamReference());
  if (limits.IsEmpty() || !GetMaxLimits().IsContaining(own, tolerance.GetTinyLength())) return false;
  own.SetToIntersection(GetMaxLimits());  // beyond the end a closed surface begins again
  const auto cut = QelFindKnotCut(_knots, own.GetRangeU(), false, tolerance);
  if (!cut) return false;
  // Arcs first to last are last - first + 1, and they have one node more: arcs 2 to 4 need 4
  // nodes.
  const int count = cut->last - cut->first + 2;
  // No arc can be dropped, which counts as success, and the surface isn't marked as modified.
  if (count == _a.GetCount()) return true;

  // From the number of an arc to the place of its first node, counted from 0. Arcs in front of the
  // first one shift the places: with an index offset of 1, arc 0 is at place 0 and arc 2 at place
  // 2.
  const int place = cut->first - 1 + _knots.GetIndexOffset();
  QelKnotVector knots(false, count, _knots.GetKnots() + place, 2, 0, tolerance);
  knots.SetDegree(5);
  // Needs the former knots beside the new ones, and so comes before _knots is replaced.
  cut->Number(_knots, knots);
  QelHermiteNodes a(3, count, true), b(3, count, true);
  a.CopyNodes(_a, place, count, 0);
  b.CopyNodes(_b, place, count, 0);
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  _knots = std::move(knots);
  _a = std::move(a);
  _b = std::move(b);
  FindClosure();
  // The current u limits are fitted into the arcs that are left, as they may have reached into
  // dropped ones. Those in v are stored again unchanged.
  const QelMathInterval current = KeepWithin({cut->start, cut->end}, {startU, endU});
  StoreLimits(current.GetLow(), startV, current.GetHigh(), endV);
  IsModified();
  return true;
}

// --- Limits and parameters

void QelGenericRuledSurfaceKvo::FindClosure() {
  // The squared gaps of both curves are added up, so one small sum proves that both close; a gap
  // in either is enough to keep the surface open.
  const int last = _a.GetCount() - 1;
  double square = 0;
  for (const QelHermiteNodes* const nodes : {&_a, &_b})
    square += nodes->Get<QelMathPoint>(QelHermiteNodes::Points, 0)
                  .SquareDistanceTo(nodes->Get<QelMathPoint>(QelHermiteNodes::Points, last));
  const QelTolerance& tolerance = GetToleranceObject();
  _knots.SetRepeating(square < tolerance.GetRelative() * tolerance.GetSquareScale());
}

// --- Iso-parametric curves

QelCurve* QelGenericRuledSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                            QelGeoFactory* factory) const {
  const double v = param.GetLocalParamV();
  // The comparison is exact on purpose: only at these two v are the nodes themselves the curve's
  // definition. Any other v, a curve of constant u or a call without factory goes to the base
  // class.
  if (!factory || iso != QelIsoParameterV || (v != _vA && v != _vB))
    return QelSurfaceKvo::MakeIsoParametricCurve(iso, param, factory);
  const QelHermiteNodes& nodes = v == _vA ? _a : _b;
  QelMathSetOfPointsND params(1),
      values[] = {QelMathSetOfPointsND(3), QelMathSetOfPointsND(3), QelMathSetOfPointsND(3)};
  for (int i = 0; i < nodes.GetCount(); ++i) {
    params.AddPoint(_knots.GetKnots() + i);
    for (const auto order : kOrders) {
      auto value = nodes.Get<QelMathVector>(order, i);
      values[order].AddPoint(&value[0]);
    }
  }
  QelCurve* const curve = factory->CreateSplineCurve(&params, &values[0], &values[1], &values[2], 0, 1, 2);
  if (!curve) return QelNoObject();
  // The spline was made from all the nodes and so runs over the full knots; it is cut to the
  // surface's current u limits here.
  const QelMathInterval u = GetLimits().GetRangeU();
  curve->SetLimits({u.GetLow(), u.GetHigh(), curve->GetParamReference()});
  return curve;
}

QelIsoParameter QelGenericRuledSurfaceKvo::IsLinear() const { return QelIsoParameterU; }

// Agrees with GetMathCurve, which has a line for constant u and a null pointer otherwise.
bool QelGenericRuledSurfaceKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam&) const {
  return iso == QelIsoParameterU;
}

QelMathCurve* QelGenericRuledSurfaceKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  if (iso != QelIsoParameterU) return nullptr;
  QelMathVector S[NumberOfOrders(1)];
  EvalOrders(param, 1, S);
  // S[2] is the derivative by v, so going back v times along it gives the point for v = 0. If S[0]
  // has x = 7 at v = 3 and S[2] has x = 2, the line starts at x = 1 and reaches 7 at 3. The caller
  // receives the object made by new.
  return new QelMathLine(QelMathO + (S[0] - param.GetLocalParamV() * S[2]), S[2]);  // at the surface's v
}

// --- Boxes

QelBoxAxes QelGenericRuledSurfaceKvo::FindBoxAxes(const QelSurLimits& limits) const {
  const auto [u0, v0, u1, v1] = limits.GetExtremities();
  const auto at = [&](double u, double v) { return EvalPoint(QelSurParam(u, v, GetParamReference())); };
  const QelMathPoint start = at(u0, v0);
  const QelMathVector line = at(u0, v1) - start, lastLine = at(u1, v1) - at(u1, v0);
  // A curve that comes back, or runs along the line, shows its width halfway.
  QelMathVector along = at(u1, v0) - start;
  // A cosine above 0.98 is an angle below about 11.5 degrees, too narrow for the two directions to
  // set up a good pair of axes.
  if (std::abs(along * line) > 0.98 * along.Norm() * line.Norm()) along = at(0.5 * (u0 + u1), v0) - start;
  return along.SquareNorm() <= line.SquareNorm() ? QelMakeBoxAxes(line, along, lastLine)
                                                 : QelMakeBoxAxes(along, line, lastLine);
}

// --- Queries

void QelGenericRuledSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                               QelKvoQueryManager& manager) {
  // Collecting limits adds nothing here, and cutting drops arcs with split option 0. The answer of
  // Unextrapol is ignored, so a cut that isn't possible leaves the surface whole. Other kinds go
  // to the base class.
  if (manager.QueryKind == QelKvoCollectLimits) return;
  if (manager.QueryKind != QelKvoCutLimits) return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  Unextrapol(limits, 0);
}

// --- Dump

void QelGenericRuledSurfaceKvo::Dump(QelKvoOutput& output) const {
  // U and V show the current limits. Original V shows where the two curves lie, which can differ
  // once the surface is trimmed or ReplaceCurves has run.
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  output << "  Dump GenericRuledSurface values : \n"
         << "  ------------------  \n"
         << " U  = [ " << startU << " , " << endU << " ]\n"
         << " V  = [ " << startV << " , " << endV << " ]\n"
         << " Original V  = [ " << _vA << " , " << _vB << " ]\n"
         << "  Dump U Nodal Vector values : \n"
         << "  -------------------------- : \n";
  DumpPoints(output, {{"    Point T1 ", _a, QelHermiteNodes::Points},
                      {"    Point T2 ", _b, QelHermiteNodes::Points},
                      {"    Tangent T1 ", _a, QelHermiteNodes::Tangents},
                      {"    Tangent T2 ", _b, QelHermiteNodes::Tangents},
                      {"    d2 T1 ", _a, QelHermiteNodes::Seconds},
                      {"    d2 T2 ", _b, QelHermiteNodes::Seconds}});
}
