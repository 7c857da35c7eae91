#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"

#include <algorithm>
#include <cmath>

#include "library/CurveKvo.m/Curves/QelScaledParams.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelSameData.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassEntry.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoPeriodicityManager.h"

QEL_KVO_CLASS_ENTRY(QelSplineCurve, QelSplineCurveKvo)

// --- Set-up

namespace {

[[noreturn]] void RefuseNodes(int line) {
  QelGeometricObjectsInternalError(0x20002)
      .SetParameters(1, "QelSplineCurveKvo")
      .Throw("QelSplineCurveKvo", line);
}

}  // namespace

void QelSplineCurveKvo::Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                            const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int ix,
                            int iy, int iz) {
  QelCheckSamples(params, points, tangents, seconds);
  const int count = params->GetNumberOfPoints();
  if (count < 2 || points->GetNumberOfPoints() != count || tangents->GetNumberOfPoints() != count ||
      seconds->GetNumberOfPoints() != count)
    RefuseNodes(__LINE__);
  QelHermiteNodes nodes({ix, iy, iz}, *points, *tangents, seconds);
  const double* const values = nodes.GetParams(*params);
  Define(values, std::move(nodes));
}

void QelSplineCurveKvo::Set(const QelMathSetOfPointsNDWithVectors* points, const double* params) {
  QelCheckSamples(points, params);
  if (points->GetNumberOfPoints() < 2) RefuseNodes(__LINE__);
  Define(params, QelHermiteNodes(3, *points));
}

void QelSplineCurveKvo::Define(const double* params, QelHermiteNodes nodes) {
  const int count = nodes.GetCount();
  if (count < 2 || count > QelMAXKnotsCount)
    QelGeometricObjectsInternalError(0x20008)
        .SetParameters(1, "QelSplineCurveKvo::Set")
        .Throw("QelSplineCurveKvo", __LINE__);
  QelKnotVector knots(false, count, params, 2, 0, GetToleranceObject());
  if (nodes.IsQuintic()) knots.SetDegree(5);
  _knots = knots;
  _nodes = std::move(nodes);
  PlaceLimits(params[0], params[count - 1]);
}

int QelSplineCurveKvo::FindNode(int i) const {
  const int first = 1 - _knots.GetIndexOffset(), last = first + _nodes.GetCount() - 1;
  if (i < first || i > last)
    QelGeometricObjectsInputError(0x20006)
        .SetParameters(1, "Point Index")
        .SetParameters(2, first, last)
        .Explain("Point Index: ", i, ", must lie between ", first, " and ", last)
        .Throw("QelSplineCurveKvo", __LINE__);
  return i - first;
}

void QelSplineCurveKvo::CheckCurvature() const {
  if (!_nodes.IsQuintic() && !QelKvoDebug::Services()._HasBeenDone(GetFactory(), 1))
    QelGeoObIntError(6, "GeoObIntShouldBeA")
        .SetParameters(2, "cubic QelSplineCurve", "quintic QelSplineCurve")
        .Throw("QelSplineCurveKvo", __LINE__);
}

void QelSplineCurveKvo::NodeHasChanged() {
  IsModified();
  CleanerCheckRule600(GetInterface());
}

void QelSplineCurveKvo::SetPoint(int i, const QelMathPoint& point) {
  CheckCurvature();
  SetPointUnchecked(i, point);
}

void QelSplineCurveKvo::SetPointUnchecked(int i, const QelMathPoint& point) {
  const int node = FindNode(i);
  CheckPoint(point, 1);
  _nodes.Set(QelHermiteNodes::Points, node, point);
  NodeHasChanged();
}

void QelSplineCurveKvo::SetTangent(int i, const QelMathVector& tangent) {
  CheckCurvature();
  SetTangentUnchecked(i, tangent);
}

void QelSplineCurveKvo::SetTangentUnchecked(int i, const QelMathVector& tangent) {
  const int node = FindNode(i);
  for (int c = 0; c < 3; ++c) QelCheckNumber(tangent[c], "Tangent Coordinate");
  _nodes.Set(QelHermiteNodes::Tangents, node, tangent);
  NodeHasChanged();
}

void QelSplineCurveKvo::SetParameter(int i, double value) {
  const int node = FindNode(i);
  auto limits = GetLimits().GetExtremities();
  const auto before = GetMaxLimits().GetExtremities();
  _knots.SetKnotValue(node + 1, value, QelGetDefaultTolerance());
  const auto after = GetMaxLimits().GetExtremities();
  const double margin = GetToleranceObject().Margin(before[0], before[1]);
  for (double& limit : limits) {
    if (limit <= before[0] + margin) {
      limit = after[0];
    } else if (limit >= before[1] - margin) {
      limit = after[1];
    } else {
      limit = std::clamp(limit, after[0], after[1]);
    }
  }
  PlaceLimits(limits[0], limits[1]);
  IsModified();
}

void QelSplineCurveKvo::Extrapol(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                                 const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds,
                                 int ix, int iy, int iz) {
  if (!params || !points || !tangents || (!seconds && _nodes.IsQuintic())) return QelKvonull();
  QelCheckSamples(params, points, tangents, seconds ? seconds : tangents);
  const QelHermiteNodes added({ix, iy, iz}, *points, *tangents, seconds);
  const QelCrvLimits before = GetMaxLimits();
  const bool wasQuintic = _nodes.IsQuintic();
  _nodes.Extend(_knots, added.GetParams(*params), added, GetToleranceObject(), "QelSplineCurveKvo::Extrapol");
  _periodicity = {};
  if (_nodes.IsQuintic() != wasQuintic) DropCaches();
  UpdateArcRange();
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

// --- Limits and parameters

void QelSplineCurveKvo::PlaceLimits(double start, double end) {
  GetParamReference()->ComputeLocalPositions(start, _start, end, _end);
}

void QelSplineCurveKvo::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  const QelCrvLimits greatest = GetMaxLimits();
  for (const int arc : {limits.GetLow().GetArcNumber(), limits.GetHigh().GetArcNumber()}) FindArc(arc);
  const auto [start, end] = limits.GetExtremities();
  const auto [low, high] = greatest.GetExtremities();
  QelCheckRange("Start Limit", "End Limit", start, end, low, high, GetToleranceObject());
  PlaceLimits(start, end);
  IsTrimmed(1);
}

// --- Evaluation

void QelSplineCurveKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  const QelParamData position = Locate(param);
  const int arc = FindArc(position.ArcNumber);
  const double* const knots = _knots.GetKnots() + arc;
  _nodes.Eval(arc, knots[1] - knots[0], position.LocalValue, order, &out[0][0]);
}

QelCurveEquation QelSplineCurveKvo::GetArcEquation(int arc) const {
  const int place = arc + _knots.GetIndexOffset() - 1;
  const double length = _knots.GetKnots()[place + 1] - _knots.GetKnots()[place];
  return {_nodes.CreateFunction(place, length, 0), _nodes.CreateFunction(place, length, 1),
          _nodes.CreateFunction(place, length, 2)};
}

int QelSplineCurveKvo::CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                        QelSetOfCrvParams* out) const {
  if (!plane || !_nodes.IsQuintic()) return QelProjectionNotHandled;
  QelUnavailable("QelSplineCurve::CreateProjection", result, in, out);
}

// --- Copies and motions

void QelSplineCurveKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& curve = static_cast<const QelSplineCurveKvo&>(source);
  CopyKnotsAndLimits(curve);
  _nodes = curve._nodes;
}

void QelSplineCurveKvo::MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) {
  const double factor = params.GetParamFactor();
  QelHermiteNodes moved = _nodes;
  for (int i = 0; i < moved.GetCount(); ++i) {
    const QelMathPoint point = motion * moved.Get<QelMathPoint>(QelHermiteNodes::Points, i);
    CheckPoint(point, 1);
    moved.Set(QelHermiteNodes::Points, i, point);
    const auto moveVector = [&](QelHermiteNodes::Order order, double scale) {
      moved.Set(order, i, motion * moved.Get<QelMathVector>(order, i) / scale);
    };
    moveVector(QelHermiteNodes::Tangents, factor);
    if (moved.IsQuintic()) moveVector(QelHermiteNodes::Seconds, factor * factor);
  }
  if (factor != 1) {
    const auto [start, end] = GetLimits().GetExtremities();
    _knots.Set(_knots, factor, 0, GetToleranceObject());
    PlaceLimits(factor * start, factor * end);
  }
  _nodes = std::move(moved);
}

// --- Comparison and dump

bool QelSplineCurveKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                          QelCompareResult& result) const {
  const auto& curve = static_cast<const QelSplineCurveKvo&>(other);
  const int count = _nodes.GetCount();
  const double tolerance = context.GetTolerance();
  if (count != curve._nodes.GetCount() || _knots.GetIndexOffset() != curve._knots.GetIndexOffset() ||
      _periodicity != curve._periodicity)
    return result.SetOutcome(QelCompareDifferent);
  if (!CompareLimits(curve, context, result) || !SameData(_knots, curve._knots, tolerance, result))
    return false;
  for (const auto order : {QelHermiteNodes::Points, QelHermiteNodes::Tangents, QelHermiteNodes::Seconds}) {
    if (!SameData(_nodes.GetValues(order), curve._nodes.GetValues(order), 3 * count, tolerance, result))
      return false;
  }
  return true;
}

std::size_t QelSplineCurveKvo::GetDynamicMemoryBytes() const {
  return QelCurveKvo::GetDynamicMemoryBytes() + _knots.GetDynamicMemoryBytes() +
         _nodes.GetDynamicMemoryBytes();
}

void QelSplineCurveKvo::Dump(QelKvoOutput& output) const {
  const auto [start, end] = GetLimits().GetExtremities();
  const int count = _nodes.GetCount(), arcs = count - 1, offset = _knots.GetIndexOffset();
  output << " Dump Spline values :\n"
         << " -------------------- \n"
         << " Start  = " << start << " End    = " << end << "\n";
  QelKvoPeriodicityManager::Dump(GetInterface(), output);
  output << "  Dump Nodal Vector values : \n"
         << "  ------------------------ : \n"
         << "        Nombre de Knots  = " << count << "\n"
         << "        Interpolation Degree           = " << (_nodes.IsQuintic() ? 5 : 3) << "\n"
         << "        Degree           = " << _knots.GetDegree() << "\n"
         << "        IsPeriodic       = " << (_knots.IsPeriodic() ? 1 : 0) << "\n"
         << "        IsUniform        = " << (_knots.IsUniform() ? 1 : 0) << "\n"
         << " Knot Vector defines " << arcs << " Arc(s)  ranked from " << 1 - offset << "  to  "
         << arcs - offset << "\n";
  for (int i = 0; i < count; ++i)
    output << " Knot:  " << i + 1 << " Value= " << _knots.GetKnots()[i]
           << "Mult=  " << _knots.GetKnotMultiplicity(i + 1) << "\n";
  output << " Number of definition  points = " << count << "\n"
         << " Spline points\n";
  const auto dump = [&](const char* label, QelHermiteNodes::Order order, int node) {
    const auto value = _nodes.Get<QelMathVector>(order, node);
    output << label << value[0] << " , " << value[1] << " , " << value[2] << " ] \n";
  };
  for (int i = 0; i < count; ++i) {
    output << " ---- Point number " << i + 1 << "\n";
    dump("     Point = [ ", QelHermiteNodes::Points, i);
    dump("     Tangent = [ ", QelHermiteNodes::Tangents, i);
    if (_nodes.IsQuintic()) dump("     d2     = [ ", QelHermiteNodes::Seconds, i);
  }
}
