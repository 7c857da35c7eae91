/*
 * Keeps a spline as a knot vector with one Hermite node at each knot, for curves in space
 * (Dimension 3) and in a parameter plane (Dimension 2). A set-up runs through Prepare, which
 * checks its input and builds a Definition without touching the curve, and then through Store,
 * which takes it over. Later edits turn a point number into an index from 0 with FindNode, while
 * evaluation turns an arc number into a place with FindArc; that place picks the nodes and the
 * knots alike. Knots and nodes must therefore stay in step, which is why Extend hands both to one
 * call.
 */
#include "library/CurveKvo.m/Spline/QelSplineArcs.h"

#include <algorithm>

#include "library/CurveKvo.m/Curves/QelDumpKnots.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelParamOn.h"

// --- Set-up

namespace {

// The caller passes its own line, since one taken in here would be the same for all refusals. This
// never returns, so callers need no return after it.
template <class... T>
[[noreturn]] void RefuseNodes(const char* className, int line, const T&... reason) {
  QelGeometricObjectsInternalError(QelErrorBadData)
      .SetParameters(1, className)
      .Explain(reason...)
      .Throw("QelSplineArcs", line);
}

// One point has no arc, and the code below relies on a first and a last knot that differ.
void CheckPointCount(const char* className, int count) {
  if (count < 2) RefuseNodes(className, __LINE__, "Number of Points: ", count, ", must be at least 2");
}

// What errors call splines in space, and those on a surface.
struct Names {
  const char *set, *extend, *cubic, *quintic;
};
template <int Dimension>
constexpr Names kNames =
    Dimension == 3
        ? Names{"QelSplineCurveKvo::Set", "QelSplineCurveKvo::Extrapol", "cubic QelSplineCurve",
                "quintic QelSplineCurve"}
        : Names{"QelPSpline::Set", "QelPSpline::Extrapol", "QelGeometry", "Not C2 continuous QelGeometry"};

}  // namespace

template <class Base, int Dimension>
auto QelSplineArcs<Base, Dimension>::Prepare(const QelMathSetOfPointsND* params,
                                             const QelMathSetOfPointsND* points,
                                             const QelMathSetOfPointsND* tangents,
                                             const QelMathSetOfPointsND* seconds,
                                             std::initializer_list<int> components) const -> Definition {
  QelCheckSamples(params, points, tangents, seconds);
  const int count = params->GetNumberOfPoints();
  CheckPointCount(this->IsA(), count);
  if (params->GetDimension() != 1)
    RefuseNodes(this->IsA(), __LINE__, "Parameters: hold ", params->GetDimension(),
                " numbers a point, must hold one");
  const int counts[] = {points->GetNumberOfPoints(), tangents->GetNumberOfPoints(),
                        seconds->GetNumberOfPoints()};
  // Each list is held against the number of parameters: 4 parameters with 4 points, 3 tangents and
  // 4 second derivatives are refused. The nodes are addressed by one common index afterwards.
  if (std::any_of(std::begin(counts), std::end(counts), [count](int n) { return n != count; }))
    RefuseNodes(Dimension == 3 ? this->IsA() : "QelPSpline", __LINE__,
                "Numbers of parameters, points, first ", "and second derivatives: ", count, ", ", counts[0],
                ", ", counts[1], " and ", counts[2], ", must be the same");
  // The address of the first parameter serves as a plain array of count numbers. This holds only
  // because the dimension was found to be 1 above.
  return Prepare(params->GetPoint(0), QelHermiteNodes(components, *points, *tangents, seconds));
}

template <class Base, int Dimension>
auto QelSplineArcs<Base, Dimension>::Prepare(const QelMathSetOfPointsNDWithVectors* points,
                                             const double* params) const -> Definition {
  if (points) CheckPointCount(this->IsA(), points->GetNumberOfPoints());  // an empty list has no array
  QelCheckSamples(points, params);
  return Prepare(params, QelHermiteNodes(Dimension, *points));
}

template <class Base, int Dimension>
auto QelSplineArcs<Base, Dimension>::Prepare(const double* params, QelHermiteNodes nodes) const
    -> Definition {
  const int count = nodes.GetCount();
  // Checked before the knot vector is made, so that too long a list never reaches it.
  if (count > QelMAXKnotsCount)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, kNames<Dimension>.set)
        .Explain("Number of Points: ", count, ", must be at most ", QelMAXKnotsCount)
        .Throw("QelSplineArcs", __LINE__);
  QelKnotVector knots(false, count, params, 2, 0, this->GetToleranceObject());
  // The form of the nodes decides the degree; the knots must agree with it before they go into the
  // Definition.
  if (nodes.IsQuintic()) knots.SetDegree(5);
  return {knots, std::move(nodes)};
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::Store(Definition definition) {
  // It has to come first: if it throws, the nodes and limits are still those of before.
  _knots = definition.knots;  // the only one that can fail
  _nodes = std::move(definition.nodes);
  // Reads the new knots, so it follows their assignment. With 4 points there are 3 arcs, and the
  // limits become knots 0 and 3.
  this->PlaceLimits(_knots.GetKnots()[0], _knots.GetKnots()[_knots.GetNumberOfArcs()]);
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::Extend(const QelMathSetOfPointsND* params,
                                            const QelMathSetOfPointsND* points,
                                            const QelMathSetOfPointsND* tangents,
                                            const QelMathSetOfPointsND* seconds,
                                            std::initializer_list<int> components) {
  // Second derivatives may be missing only while the curve is cubic; a quintic one can't go on
  // without them.
  if (!params || !points || !tangents || (!seconds && _nodes.IsQuintic())) return QelKvonull();
  // The tangents stand in for missing second derivatives, so that the check still gets four sets.
  QelCheckSamples(params, points, tangents, seconds ? seconds : tangents);
  const QelHermiteNodes added(components, *points, *tangents, seconds);
  // The limits and the form must be noted before the nodes are extended, because both are compared
  // with the new state at the end.
  const QelCrvLimits before = this->GetMaxLimits();
  const bool wasQuintic = _nodes.IsQuintic();
  // Both kinds of spline give points that fit neither end the same name.
  const bool isTooLong = params->GetNumberOfPoints() > QelMAXKnotsCount;
  _nodes.Extend(_knots, added.GetParams(*params), added, this->GetToleranceObject(),
                isTooLong ? kNames<Dimension>.extend : kNames<2>.extend);
  // A curve that has been carried on past an end no longer closes on itself there.
  _periodicity = {};
  // Only a change from cubic to quintic drops the caches here; an extension in the same form
  // leaves them.
  if (_nodes.IsQuintic() != wasQuintic) this->DropCaches();
  this->UpdateArcRange();
  this->MaxLimitsHaveChanged(before, this->GetMaxLimits());
}

template <class Base, int Dimension>
int QelSplineArcs<Base, Dimension>::FindNode(int i) const {
  // In space the offset keeps old numbers in place: with an offset of 2 and 6 nodes, first is -1
  // and last is 4, so point 1 is node 2. In a parameter plane point 1 is node 0, and an extension
  // in front shifts the numbers.
  const int first = Dimension == 3 ? 1 - _knots.GetIndexOffset() : 1, last = first + _nodes.GetCount() - 1;
  if (i < first || i > last)
    QelGeometricObjectsInputError(QelErrorIndex)
        .SetParameters(1, "Point Index")
        .SetParameters(2, first, last)
        .Explain("Point Index: ", i, ", must lie between ", first, " and ", last)
        .Throw("QelSplineArcs", __LINE__);
  return i - first;
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::CheckCurvature() const {
  // A quintic curve passes at once. A cubic one passes only if its factory is marked as accepting
  // C1, and the error names both forms.
  if (!_nodes.IsQuintic() && !QelKvoDebug::Services()._HasBeenDone(this->GetFactory(), QelFactoryAcceptsC1))
    QelGeoObIntError(6, "GeoObIntShouldBeA")
        .SetParameters(2, kNames<Dimension>.cubic, kNames<Dimension>.quintic)
        .Throw("QelSplineArcs", __LINE__);
}

// Must follow the change of a node, since it reports the curve as modified and then has it
// checked. Both unchecked setters end with it, and so do the checked ones through them.
template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::NodeHasChanged() {
  this->IsModified();
  this->CleanerCheckRule600(this->GetInterface());
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::SetPoint(int i, const Point& point) {
  CheckCurvature();
  SetPointUnchecked(i, point);
}

// Leaves out the curvature check alone: the number of the point and its coordinates are still
// checked.
template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::SetPointUnchecked(int i, const Point& point) {
  const int node = FindNode(i);
  // All coordinates are checked before the first is stored, so a refused one leaves the old point
  // whole.
  for (int c = 0; c < Dimension; ++c) QelCheckNumber(point[c], "Point Coordinate");
  _nodes.Set(QelHermiteNodes::Points, node, point);
  NodeHasChanged();
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::SetTangent(int i, const Vector& tangent) {
  CheckCurvature();
  SetTangentUnchecked(i, tangent);
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::SetTangentUnchecked(int i, const Vector& tangent) {
  const int node = FindNode(i);
  for (int c = 0; c < Dimension; ++c) QelCheckNumber(tangent[c], "Tangent Coordinate");
  _nodes.Set(QelHermiteNodes::Tangents, node, tangent);
  NodeHasChanged();
}

// --- Limits and parameters

// A curve in a parameter plane can run on beyond its ends, as others do there.
template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  const QelCrvLimits own = QelLimitsOn(*this, limits);
  // The places found are not used: the calls serve to check both arc numbers before any limit is
  // changed.
  for (const int arc : {own.GetLow().GetArcNumber(), own.GetHigh().GetArcNumber()}) FindArc(arc);
  auto [start, end] = limits.GetExtremities();
  const auto [low, high] = this->GetMaxLimits().GetExtremities();
  const QelTolerance& tolerance = this->GetToleranceObject();
  if (Dimension == 3) QelCheckRange("Start Limit", "End Limit", start, end, low, high, tolerance);
  // One that rounding has moved over a knot would leave a piece of an arc without length.
  const double *const knots = _knots.GetKnots(), *const last = knots + _knots.GetNumberOfArcs();
  // The last knot is left out of both searches. With knots 0, 1, 2, 3, a start just below 1 finds
  // 1 and moves up to it, while one just below 3 finds none and stays.
  const double* const after = std::upper_bound(knots, last, start);
  const double* const before = std::lower_bound(knots, last, end);
  if (after < last && *after < end && *after - start < tolerance.Margin(start, 0)) start = *after;
  // The mirror case: an end just above 2 finds the knot 2 behind it and moves back. An end exactly
  // on 2 looks at 1, which is too far away, and stays. The comparison with the start, perhaps
  // moved already, keeps the two apart.
  if (before > knots && before[-1] > start && end - before[-1] < tolerance.Margin(end, 0)) end = before[-1];
  this->PlaceLimits(start, end);
  this->IsTrimmed(1);
}

// --- Evaluation

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::EvalSpline(const QelCrvParam& param, int order, Vector* out) const {
  const QelParamData position = this->Locate(param);
  const int arc = FindArc(position.ArcNumber);
  const double* const knots = _knots.GetKnots() + arc;
  // The nodes know no parameters, so they get the arc's length and the value within the arc. They
  // write into out as one run of numbers, which needs vectors that consist of their coordinates
  // alone.
  _nodes.Eval(arc, knots[1] - knots[0], position.LocalValue, order, &out[0][0]);
}

template <class Base, int Dimension>
std::unique_ptr<QelMathFunctionX> QelSplineArcs<Base, Dimension>::CreateArcFunction(int arc,
                                                                                    int coordinate) const {
  const int place = FindArc(arc);
  // The function gets the length of the arc but not the knot at which it starts.
  return _nodes.CreateFunction(place, _knots.GetKnots()[place + 1] - _knots.GetKnots()[place], coordinate);
}

// --- Copies and motions

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  // The cast checks nothing: the source must have the same Base and Dimension.
  const auto& curve = static_cast<const QelSplineArcs&>(source);
  this->CopyKnotsAndLimits(curve);
  _nodes = curve._nodes;
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::MoveSpline(const Map& map, double growth) {
  // The motion is tried on a copy. If a moved coordinate is refused, nodes, knots and limits are
  // all unchanged.
  QelHermiteNodes moved = _nodes;
  moved.template Move<Point, Vector>(map, growth);
  for (int i = 0; i < moved.GetCount(); ++i) {
    const Point point = moved.Get<Point>(QelHermiteNodes::Points, i);
    for (int c = 0; c < Dimension; ++c) QelCheckNumber(point[c], "Point Coordinate");
  }
  if (growth != 1) {
    // The limits are read before the knots grow, while they still belong to the old parameters.
    // With a growth of 2, limits 0.5 and 2 become 1 and 4.
    const auto [start, end] = this->GetLimits().GetExtremities();
    _knots.Set(_knots, growth, 0, this->GetToleranceObject());
    this->PlaceLimits(growth * start, growth * end);
  }
  _nodes = std::move(moved);
}

// --- Comparison and dump

template <class Base, int Dimension>
bool QelSplineArcs<Base, Dimension>::CompareSpline(const QelSplineArcs& other, QelCompareContext& context,
                                                   QelCompareResult& result) const {
  const int count = _nodes.GetCount();
  const double tolerance = context.GetTolerance();
  // Equal counts come first, because the loop below reads Dimension * count numbers from both
  // curves: 15 for 5 points in space.
  if (count != other._nodes.GetCount() || _knots.GetIndexOffset() != other._knots.GetIndexOffset() ||
      _periodicity != other._periodicity)
    return result.SetOutcome(QelCompareDifferent);
  if (!this->CompareLimits(other, context, result) || !SameData(_knots, other._knots, tolerance, result))
    return false;
  for (const auto order : {QelHermiteNodes::Points, QelHermiteNodes::Tangents, QelHermiteNodes::Seconds}) {
    if (!SameData(_nodes.GetValues(order), other._nodes.GetValues(order), Dimension * count, tolerance,
                  result))
      return false;
  }
  return true;
}

template <class Base, int Dimension>
std::size_t QelSplineArcs<Base, Dimension>::GetDynamicMemoryBytes() const {
  return Base::GetDynamicMemoryBytes() + _knots.GetDynamicMemoryBytes() + _nodes.GetDynamicMemoryBytes();
}

template <class Base, int Dimension>
void QelSplineArcs<Base, Dimension>::DumpKnots(QelKvoOutput& output) const {
  output << "        Interpolation Degree           = " << (_nodes.IsQuintic() ? 5 : 3) << "\n";
  QelDumpKnots(output, _knots);
}

// The members are defined in this file, so every pair of Base and Dimension in use needs its line
// here, or it won't link.
template class QelSplineArcs<QelCurveKvo, 3>;
template class QelSplineArcs<QelPCurveKvo, 2>;
