/*
 * Holds and edits a spline given by nodes, each with a point and a tangent and, when quintic, a
 * second derivative, over one knot per node. Changes that alter the number of nodes build new
 * nodes and knots beside the old ones, then Store both together, since knots and nodes must match
 * in count and degree. Around such a change a QelKnotChange is made before the knots alter and
 * told afterwards, and the current limits are read first and placed again at the end.
 */
#include "library/CurveKvo.m/PSpline/QelPSplineKvo.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "library/CurveKvo.m/Curves/QelKnotChange.h"
#include "library/CurveKvo.m/PCurves/QelKnotCut.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/objects/QelKvoPeriodicityManager.h"

QEL_KVO_CLASS_ENTRY(QelPSpline, QelPSplineKvo)

// --- Set-up

void QelPSplineKvo::Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                        const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int iu,
                        int iv, QelSurface* support) {
  // The surface and the input are examined before the subscription, so input refused by these two
  // steps leaves support and definition as they were.
  QelSurface* const own = CheckSurfacePointer(support);
  Definition definition = Prepare(params, points, tangents, seconds, {iu, iv});
  SubscribeToSupport(own);
  Store(std::move(definition));
  DefinitionHasChanged();
}

void QelPSplineKvo::Set(const QelMathSetOfPointsNDWithVectors* points, const double* params,
                        QelSurface* support) {
  QelSurface* const own = CheckSurfacePointer(support);
  Definition definition = Prepare(points, params);
  SubscribeToSupport(own);
  Store(std::move(definition));
  DefinitionHasChanged();
}

QelSurParam QelPSplineKvo::GetPlace(int i) const {
  const QelMathPoint2D place = GetPoint(i);
  return {place[0], place[1], Surface().GetParamReference()};
}

QelMathVector2D QelPSplineKvo::GetSecondDerivative(int i) const {
  const int node = FindNode(i);
  // A quintic spline stores the value. A cubic one doesn't, so it is evaluated at the knot of the
  // node, where orders[0] is the point, orders[1] the first and orders[2] the second derivative.
  if (IsQuintic()) return _nodes.Get<QelMathVector2D>(QelHermiteNodes::Seconds, node);
  QelMathVector2D orders[3];
  EvalOrdersUV(CreateParamUnfolded(_knots.GetKnots()[node]), 2, orders);
  return orders[2];
}

void QelPSplineKvo::SetSecondDerivative(int i, const QelMathVector2D& second) {
  const int node = FindNode(i);
  for (const int c : {0, 1}) QelCheckNumber(second[c], "Second Derivative");
  // A cubic spline has no place for second derivatives, so the whole spline becomes quintic, not
  // just this node. The new nodes are made before the degree is set, and both must change
  // together.
  if (!IsQuintic()) {
    QelHermiteNodes nodes = _nodes.MakeQuintic(_knots.GetKnots());
    _knots.SetDegree(5);
    _nodes = std::move(nodes);
  }
  _nodes.Set(QelHermiteNodes::Seconds, node, second);
  IsModified();
}

void QelPSplineKvo::SetParameter(int i, double value) {
  // The one difference from the unchecked call: CheckCurvature comes first, before anything is
  // altered.
  CheckCurvature();
  SetParameterUnchecked(i, value);
}

void QelPSplineKvo::SetParameterUnchecked(int i, double value) {
  const int node = FindNode(i);
  const auto [start, end] = GetLimits().GetExtremities();
  QelKnotChange change(*this);
  // FindNode counts from 0 while SetKnotValue counts from 1, hence the added 1.
  _knots.SetKnotValue(node + 1, value, GetToleranceObject());
  PlaceLimitsWithin(start, end);
  const auto [low, high] = GetMaxLimits().GetExtremities();
  // Parameters outside the new range are moved to its nearest end. If the last knot goes from 10
  // to 8, parameter 9 becomes 8 and 5 stays. The range is read after the knot has moved, and is
  // copied by name because C++17 lambdas can't capture structured bindings.
  change.Tell([low = low, high = high](double t) { return std::clamp(t, low, high); });
  NodeHasChanged();
}

QelKnotVector QelPSplineKvo::MakeKnots(const std::vector<double>& params) const {
  // Takes periodicity, both index offsets and the original degree from the present knots, so it
  // has to be called before Store. A caller that opens the curve must clear the periodicity
  // itself.
  QelKnotVector knots(_knots.IsPeriodic(), static_cast<int>(params.size()), params.data(), 2,
                      _knots.GetIndexOffset(), GetToleranceObject());
  if (IsQuintic()) knots.SetDegree(5);
  knots.SetRightIndexOffset(_knots.GetRightIndexOffset());
  knots.SetOriginalDegree(_knots.GetOriginalDegree());
  return knots;
}

bool QelPSplineKvo::InsertPoint(int after, double t, const QelMathPoint2D& point,
                                const QelMathVector2D& tangent, const QelMathVector2D& second) {
  QelCheckNumber(t, "Parameter");
  const int count = _nodes.GetCount();
  const double* const values = _knots.GetKnots();
  const bool isInFront = after == 0, isBehind = after == count;
  // The range test on after comes before the array is read, and the end cases skip the neighbour
  // that doesn't exist. The new parameter must lie strictly between its neighbours: with knots 0,
  // 1, 2 and after = 1, t must be above 0 and below 1. A periodic spline takes no point beyond its
  // ends.
  if (!IsQuintic() || after < 0 || after > count || count >= QelMAXKnotsCount ||
      ((isInFront || isBehind) && _knots.IsPeriodic()) || !(isInFront || t > values[after - 1]) ||
      !(isBehind || t < values[after]))
    return false;
  for (const int c : {0, 1}) {
    QelCheckNumber(point[c], "Point Coordinate");
    QelCheckNumber(tangent[c], "Tangent Coordinate");
    QelCheckNumber(second[c], "Second Derivative");
  }
  std::vector<double> params(values, values + count);
  params.insert(params.begin() + after, t);
  QelHermiteNodes nodes(2, count + 1, true);
  // Nodes before the gap keep their place and the others move up by one. With 3 nodes and after =
  // 1, node 0 stays, nodes 1 and 2 become 2 and 3, and slot 1 takes the new point.
  nodes.CopyNodes(_nodes, 0, after, 0);
  nodes.CopyNodes(_nodes, after, count - after, after + 1);
  nodes.Set(QelHermiteNodes::Points, after, point);
  nodes.Set(QelHermiteNodes::Tangents, after, tangent);
  nodes.Set(QelHermiteNodes::Seconds, after, second);

  const auto [start, end] = GetLimits().GetExtremities();
  QelKnotChange change(*this);
  Store({MakeKnots(params), std::move(nodes)});
  change.Tell();
  // A point added at an end stretches the limits to it: limits [0.5, 2] with a new last point at 3
  // become [0.5, 3]. An inner point leaves them alone.
  PlaceLimits(isInFront ? t : start, isBehind ? t : end);
  IsModified();
  return true;
}

bool QelPSplineKvo::ReduceToLimits(const QelCrvLimits& limits, bool cutsArcs) {
  const auto cut = QelFindKnotCut(_knots, limits, cutsArcs, GetToleranceObject());
  if (!cut) return false;
  // Turns arc numbers into places from 0. Arcs 2 to 3 with offset 0 give first = 1 and count = 3,
  // that is nodes 1, 2 and 3: one node more than arcs.
  const int first = cut->first - 1 + _knots.GetIndexOffset(), count = cut->last - cut->first + 2;
  std::vector<double> params(_knots.GetKnots() + first, _knots.GetKnots() + first + count);
  QelHermiteNodes nodes(2, count, IsQuintic());
  nodes.CopyNodes(_nodes, first, count, 0);
  // Replaces an end node by the values of the old arc at the cut. Point and tangent at both ends
  // fix a cubic arc, and with second derivatives a quintic one, so the shortened arc keeps its
  // shape. The order constants also serve as indices into the derivatives.
  const auto cutAt = [&](int node, int arc, double t) {
    const double start = _knots.GetKnots()[arc], length = _knots.GetKnots()[arc + 1] - start;
    QelMathVector2D orders[3];
    _nodes.Eval(arc, length, t - start, 2, &orders[0][0]);
    for (const auto order : {QelHermiteNodes::Points, QelHermiteNodes::Tangents, QelHermiteNodes::Seconds})
      if (order != QelHermiteNodes::Seconds || IsQuintic()) nodes.Set(order, node, orders[order]);
    params[static_cast<std::size_t>(node)] = t;
  };
  if (cut->cutsFirst) cutAt(0, first, cut->start);
  // Reads the old nodes and knots like the first cut, so both cuts may fall in the same arc
  // without disturbing each other.
  if (cut->cutsLast) cutAt(count - 1, first + count - 2, cut->end);

  QelKnotVector knots = MakeKnots(params);
  // MakeKnots copied the periodicity, but what is left after the cut is an open curve;
  // _periodicity is reset below for the same reason.
  if (knots.IsPeriodic()) knots.SetPeriodic(false);
  // Needs the old knots for the arc numbering, so it comes before Store.
  cut->Number(_knots, knots);
  const auto [start, end] = GetLimits().GetExtremities();
  QelKnotChange change(*this);
  Store({knots, std::move(nodes)});
  change.Tell();
  PlaceLimitsWithin(start, end);
  _periodicity = {};
  ArcsWereCut(cut->cutsFirst);
  return true;
}

// --- Limits and parameters

double QelPSplineKvo::GetParamResolution(const QelCrvLimits& limits) const {
  double largest = 0;
  for (int arc = limits.GetLow().GetArcNumber(); arc <= limits.GetHigh().GetArcNumber(); ++arc) {
    const int place = FindArc(arc);
    const double* const knots = _knots.GetKnots() + place;
    // Each arc counts twice its parameter length plus the absolute coordinates of its two end
    // points, and the largest arc decides. An arc of length 1 from (0, 0) to (3, 4) gives 2 + 7 =
    // 9, times the numerical tolerance. Only arcs touched by the limits are visited.
    double size = 2 * (knots[1] - knots[0]);
    for (const int node : {place, place + 1}) {
      const auto uv = _nodes.Get<QelMathPoint2D>(QelHermiteNodes::Points, node);
      size += std::abs(uv[0]) + std::abs(uv[1]);
    }
    largest = std::max(largest, size);
  }
  return largest * QelGetDefaultTolerance().GetNumerical();
}

// --- Queries

void QelPSplineKvo::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits,
                                   QelKvoQueryManager& manager) {
  if (manager.QueryKind != QelKvoCutLimits) return QelPCurveKvo::PropagateQuery(from, limits, manager);
  // Keeps whole arcs, so the curve can still reach beyond the limits. The Forced flag of the query
  // isn't consulted, and a refusal is not reported.
  ReduceToLimits(limits, false);
}

// --- Motions, comparison and dump

QelMathTransformation1D QelPSplineKvo::TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                             double growth) {
  MoveSpline(transformation, growth);
  // Says how old parameters map to new ones: scaled by the growth, with 0 fixed.
  return {growth, 0};
}

bool QelPSplineKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                        QelCompareResult& result) const {
  // Relies on the caller to pass a spline of this class, since the cast isn't checked.
  return CompareSpline(static_cast<const QelPSplineKvo&>(other), context, result);
}

void QelPSplineKvo::Dump(QelKvoOutput& output) const {
  const auto [start, end] = GetLimits().GetExtremities();
  // The number of nodes also stands for the number of knots below, as there is one knot to a node.
  const int count = _nodes.GetCount(), offset = _knots.GetIndexOffset();
  output << " Dump PSpline values :\n"
         << " -------------------- \n"
         << "  Is on Surface = " << GetTagOfSupport() << "\n";
  QelKvoPeriodicityManager::Dump(GetInterface(), output);
  output << "  Dump Nodal Vector values : \n"
         << "  ------------------------ : \n"
         << " Index offset of PSpline    =" << offset << "\n"
         << " Indexoffset of KnotVector =" << offset << "\n"
         << "        Nombre de Knots  = " << count << "\n";
  DumpKnots(output);
  output << " Number of definition points = " << count << "\n"
         << " Spline points\n";
  const auto dump = [&](const char* u, const char* v, QelHermiteNodes::Order order, int node) {
    const auto value = _nodes.Get<QelMathVector2D>(order, node);
    output << "      " << u << " = " << value[0] << "\n"
           << "      " << v << " = " << value[1] << "\n";
  };
  for (int i = 0; i < count; ++i) {
    output << " ---- Point number " << i + 1 << "\n";
    dump("u", "v", QelHermiteNodes::Points, i);
    dump("du", "dv", QelHermiteNodes::Tangents, i);
    // Cubic nodes hold no second derivatives to read.
    if (IsQuintic()) dump("d2u", "d2v", QelHermiteNodes::Seconds, i);
  }
  output << " Start  = " << start << " End    = " << end << "\n";
}
