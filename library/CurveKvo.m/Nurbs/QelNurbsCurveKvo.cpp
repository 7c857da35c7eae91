#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "library/CurveKvo.m/Curves/QelCurveSamples.h"
#include "library/CurveKvo.m/Curves/QelScaledParams.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelSameData.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassEntry.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelParameterizationOption.h"

QEL_KVO_CLASS_ENTRY(QelNurbsCurve, QelNurbsCurveKvo)

// --- Set-up

namespace {

void CheckPoles(const QelKnotVector& knots, bool isRational, const QelMathSetOfPoints& points,
                const double* weights) {
  QelCheckCount(knots.GetNumberOfKnots(), 2, "Knots");
  QelCheckNurbsCurve(knots, isRational, points, weights);
}

QelNurbsPoles<3> MakePoles(const QelKnotVector& knots, const QelMathPoint* points, const double* weights) {
  return {knots, reinterpret_cast<const double*>(points), weights};
}

double GetPolygonLength(const QelKnotVector& knots, const QelMathPoint* points) {
  const int count = knots.GetNumberOfVertices();
  double length = knots.IsPeriodic() ? points[count - 1].DistanceTo(points[0]) : 0;
  for (int i = 1; i < count; ++i) length += points[i - 1].DistanceTo(points[i]);
  return length;
}

}  // namespace

void QelNurbsCurveKvo::Set(const QelKnotVector& knots, bool isRational, const QelMathSetOfPoints& points,
                           const double* weights, QelParameterizationOption option, int check) {
  CheckPoles(knots, isRational, points, weights);
  if (check != 0) CheckContinuity(knots, QelKvoDebug::Services()._HasBeenDone(GetFactory(), 1) ? 1 : 2, 1);

  const int arcs = knots.GetNumberOfArcs();
  double coefficient = 1, shift = 0;
  if (option == QelRescaleKnots) {
    const auto [start, end] = IsInserted()
                                  ? GetMaxLimits().GetExtremities()
                                  : std::array{0.0, std::max(GetPolygonLength(knots, points.GetPoints()),
                                                             GetResolution(QelResolutionLength))};
    coefficient = (end - start) / (knots.GetKnots()[arcs] - knots.GetKnots()[0]);
    shift = start - coefficient * knots.GetKnots()[0];
  }
  const QelKnotVector stored(knots, coefficient, shift, GetToleranceObject());
  _poles = MakePoles(stored, points.GetPoints(), isRational ? weights : nullptr);
  _knots = stored;
  _coefficient = coefficient;
  _shift = shift;
  const int last = arcs - std::clamp(_knots.GetRightIndexOffset(), 0, arcs - 1);
  _start = {0, 1 - _knots.GetIndexOffset()};
  _end = {_knots.GetKnots()[last] - _knots.GetKnots()[last - 1], last - _knots.GetIndexOffset()};
  if (IsInserted()) IsModified();
  CleanerCheckRule600(GetInterface());
}

void QelNurbsCurveKvo::SetExtrapolated(const QelKnotVector& knots, bool isRational,
                                       const QelMathSetOfPoints& points, const double* weights) {
  CheckPoles(knots, isRational, points, weights);
  const int arcs = knots.GetNumberOfArcs(), offset = knots.GetIndexOffset();
  for (const int arc : {_start.ArcNumber, _end.ArcNumber}) {
    if (!knots.IsPeriodic() && (arc < 1 - offset || arc > arcs - offset))
      ThrowErrorOnArcNumber(1 - offset, arcs - offset, arc);
  }

  QelNurbsPoles<3> poles = MakePoles(knots, points.GetPoints(), isRational ? weights : nullptr);
  const QelCrvLimits before = GetMaxLimits();
  const int added = arcs - _knots.GetNumberOfArcs(), addedInFront = offset - _knots.GetIndexOffset();
  const int originalDegree = _knots.GetOriginalDegree(), rightOffset = _knots.GetRightIndexOffset();
  const bool isSameForm = knots.GetDegree() == _knots.GetDegree() && isRational == IsRational();
  _knots = knots;
  _knots.SetOriginalDegree(originalDegree);
  if (added > 0) _knots.SetRightIndexOffset(rightOffset + added - addedInFront);
  _poles = std::move(poles);
  _periodicity = {};
  if (!isSameForm) DropCaches();
  UpdateArcRange();
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

int QelNurbsCurveKvo::FindPole(int i) const {
  const int count = _poles.GetCount(), place = _knots.VirtualToRealVertex(i - 1);
  if (place < 0 || place >= count)
    QelGeometricObjectsInputError(0x20006)
        .SetParameters(1, "Control Point Index")
        .SetParameters(2, 1, count)
        .Explain("Control Point Index: ", i, ", must lie between ", 1, " and ", count)
        .Throw("QelNurbsCurveKvo", __LINE__);
  return place;
}

QelMathPoint QelNurbsCurveKvo::PoleAt(int place) const {
  const double* const pole = _poles.GetPoles() + 3 * place;
  return {pole[0], pole[1], pole[2]};
}

QelMathPoint QelNurbsCurveKvo::GetControlPoint(int i) const { return PoleAt(FindPole(i)); }

void QelNurbsCurveKvo::SetControlPoint(int i, const QelMathPoint& point) {
  const int place = FindPole(i);
  CheckPoint(point, 1);
  const double pole[] = {point.GetX(), point.GetY(), point.GetZ()};
  _poles.SetPole(place, pole);
  IsModified();
}

double QelNurbsCurveKvo::GetWeight(int i) const {
  const int place = FindPole(i);
  return IsRational() ? _poles.GetWeights()[place] : 1.0;
}

void QelNurbsCurveKvo::SetWeight(int i, double weight) {
  const int place = FindPole(i);
  if (!IsRational()) return;
  QelCheckNumber(weight, "Weight");
  _poles.SetWeight(place, weight);
  IsModified();
}

// --- Limits and parameters

void QelNurbsCurveKvo::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  for (const int arc : {limits.GetLow().GetArcNumber(), limits.GetHigh().GetArcNumber()}) FindArc(arc);
  StoreLimits(limits);
}

void QelNurbsCurveKvo::GetUnextrapolatedLimits(QelCrvLimits& limits) const {
  const auto [start, end] = _knots.GetUnextrapolatedRange();
  limits.SetExtremities(start, end, GetParamReference());
}

bool QelNurbsCurveKvo::IsExtrapolated(int side) const {
  return (side == QelCurveStart && _knots.GetIndexOffset() > 0) ||
         (side == QelCurveEnd && _knots.GetRightIndexOffset() > 0);
}

unsigned QelNurbsCurveKvo::QueryLimitsManagement(QelCrvLimits* limits) const {
  if (limits) GetUnextrapolatedLimits(*limits);
  return 6;
}

int QelNurbsCurveKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  QelIKvoObject* const itf = GetInterface();
  if (!itf) {
    QelKvonull();
    return 0;
  }
  sensitive.Append(itf);
  return 1;
}

void QelNurbsCurveKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short) {
  if (!support || support != GetInterface()) return QelKvonull();
  _start.ArcNumber += offset;
  _end.ArcNumber += offset;
  UpdateArcRange();
}

// --- Evaluation

void QelNurbsCurveKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  double* at[4];
  for (int k = 0; k <= order; ++k) at[k] = &out[k][0];
  const QelParamData position = Locate(param);
  _poles.Eval(FindArc(position.ArcNumber), position.LocalValue, order, at);
}

void QelNurbsCurveKvo::EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points,
                                   QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  // Samples on the same arc wait for each other.
  double waiting[QelNurbsPoles<3>::kMostPlaces];
  int waitingCount = 0, arc = 0;
  const auto evalWaiting = [&](int end) {
    if (waitingCount == 0) return;
    const auto at = [first = end - waitingCount](auto* values) {
      return values ? reinterpret_cast<double*>(values + first) : nullptr;
    };
    _poles.EvalTogether(arc, waitingCount, waiting, {at(points), at(d1), at(d2), at(d3)});
    waitingCount = 0;
  };
  QelForEachSample(*this, limits, count, [&](int i, const QelCrvParam& param) {
    const int place = FindArc(param.GetArcNumber());
    if (place != arc || waitingCount == QelNurbsPoles<3>::kMostPlaces) evalWaiting(i);
    arc = place;
    waiting[waitingCount++] = param.GetLocalParam();
  });
  evalWaiting(count);
}

QelCurveEquation QelNurbsCurveKvo::GetArcEquation(int arc) const {
  QelCurveEquation equation;
  _poles.CreateFunctions(FindArc(arc), GetToleranceObject(), equation);
  return equation;
}

// --- Boxes

void QelNurbsCurveKvo::ComputeArcBox(int arc, double low, double high, QelMathBox& box) const {
  constexpr double kRelativeMargin = 1e-10;
  double start, end, lowest[3], highest[3];
  _knots.GetInternalExtremities(arc, start, end);
  const bool isWithinHull = low >= start && high <= end && _poles.GetHull(FindArc(arc), lowest, highest);
  if (!isWithinHull) return QelCurveKvo::ComputeArcBox(arc, low, high, box);
  double margin = 0;
  for (int c = 0; c < 3; ++c) margin += kRelativeMargin * (std::abs(lowest[c]) + std::abs(highest[c]));
  QelMathBox hull({lowest[0], lowest[1], lowest[2]}, {highest[0], highest[1], highest[2]});
  hull.Inflate(margin);
  QelMathBox ofFunctions;
  QelCurveKvo::ComputeArcBox(arc, low, high, ofFunctions);
  box.SetToIntersection(ofFunctions, hull);
}

// --- Copies and motions

void QelNurbsCurveKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& curve = static_cast<const QelNurbsCurveKvo&>(source);
  CopyKnotsAndLimits(curve);
  _poles = curve._poles;
  _coefficient = curve._coefficient;
  _shift = curve._shift;
}

void QelNurbsCurveKvo::MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) {
  std::vector<QelMathPoint> points;
  for (int i = 0; i < _poles.GetCount(); ++i) {
    points.push_back(motion * PoleAt(i));
    CheckPoint(points.back(), 1);
  }
  const double factor = params.GetParamFactor();
  const QelKnotVector knots(_knots, factor, 0, GetToleranceObject());
  _poles = MakePoles(knots, points.data(), _poles.GetWeights());
  for (QelParamData* const limit : {&_start, &_end}) {
    double start, end, newEnd;
    _knots.GetInternalExtremities(limit->ArcNumber, start, end);
    knots.GetInternalExtremities(limit->ArcNumber, start, newEnd);
    limit->LocalValue = limit->LocalValue == end ? newEnd : factor * limit->LocalValue;  // an end stays one
  }
  _knots = knots;
  _coefficient *= factor;
  _shift *= factor;
}

// --- Comparison and dump

bool QelNurbsCurveKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                         QelCompareResult& result) const {
  const auto& curve = static_cast<const QelNurbsCurveKvo&>(other);
  const int count = _poles.GetCount();
  const double tolerance = context.GetTolerance();
  if (count != curve._poles.GetCount() || IsRational() != curve.IsRational() ||
      _periodicity != curve._periodicity)
    return result.SetOutcome(QelCompareDifferent);
  return CompareLimits(curve, context, result) &&
         SameData(_coefficient, curve._coefficient, tolerance, result) &&
         SameData(_shift, curve._shift, tolerance, result) &&
         SameData(_knots, curve._knots, tolerance, result) &&
         (!IsRational() ||
          SameData(_poles.GetWeights(), curve._poles.GetWeights(), count, tolerance, result)) &&
         SameData(_poles.GetPoles(), curve._poles.GetPoles(), 3 * count, tolerance, result);
}

std::size_t QelNurbsCurveKvo::GetDynamicMemoryBytes() const {
  return QelCurveKvo::GetDynamicMemoryBytes() + _knots.GetDynamicMemoryBytes() +
         _poles.GetDynamicMemoryBytes();
}

void QelNurbsCurveKvo::Dump(QelKvoOutput& output) const {
  const int knots = _knots.GetNumberOfKnots(), arcs = _knots.GetNumberOfArcs(), count = _poles.GetCount();
  const int left = _knots.GetIndexOffset(), right = _knots.GetRightIndexOffset();
  output << "  Dump NurbsCurve values : \n"
         << " IsRational = " << (IsRational() ? 1 : 0) << "\n";
  QelKvoPeriodicityManager::Dump(GetInterface(), output);
  output << "   Start     =  " << _start.LocalValue << ",  End =  " << _end.LocalValue << "\n"
         << "   StartRank =  " << _start.ArcNumber << ",  EndRank =  " << _end.ArcNumber << "\n"
         << "   Coefficient  =  " << _coefficient << "\n"
         << "   Shift        =  " << _shift << "\n"
         << " Knot Vector : Knots Number  = " << knots << "\n"
         << " Knot Vector : Degree          = " << _knots.GetDegree() << "\n"
         << " Knot Vector : IsPeriodic      = " << (_knots.IsPeriodic() ? 1 : 0) << "\n"
         << " Knot Vector : IsUniform       = " << (_knots.IsUniform() ? 1 : 0) << "\n"
         << " Knot Vector : Vertices Number = " << count << "\n"
         << " Knot Vector defines " << arcs << " Arc(s)  ranked from " << 1 - left << "  to  " << arcs - left
         << "\n";
  if (left > 0 || right > 0) {
    output << " The NurbsCurve is extrapolated\n"
           << " Left index offset  = " << left << "\n"
           << " Right index offset = " << right << "\n";
    if (_knots.GetOriginalDegree() == _knots.GetDegree()) {
      output << " The degree is NOT modified\n";
    } else {
      output << " The degree is modified, original degree  = " << _knots.GetOriginalDegree() << "\n";
    }
  } else {
    output << " The NurbsCurve is NOT extrapolated\n";
  }
  for (int i = 1; i <= knots; ++i)
    output << "Knot  ( " << i << " )= " << _knots.GetKnots()[i - 1]
           << "Multiplicity =  " << _knots.GetKnotMultiplicity(i) << "\n";
  output << " StartRank  = " << _start.ArcNumber << " Start   = " << _start.LocalValue << "\n"
         << " EndRank    = " << _end.ArcNumber << " End     = " << _end.LocalValue << "\n";
  for (int i = 0; i < count; ++i) {
    const QelMathPoint pole = PoleAt(i);
    output << " Vertex[" << i + 1 << "] = " << pole.GetX() << " , " << pole.GetY() << " , " << pole.GetZ();
    if (IsRational()) output << " weight= " << _poles.GetWeights()[i];
    output << "\n";
  }
}
