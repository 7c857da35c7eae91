/*
 * Makes the B-spline curve in space out of the shared arcs: it checks and unpacks points, and
 * hands them to Prepare and Redefine, or to Extend for an extrapolation. Evaluation, boxes and
 * projection all work on the stored poles, with FindArc turning arc numbers into places. Motions
 * and comparison go to the shared code, which needs only the map, the growth or the other curve.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"

#include <vector>

#include "library/CurveKvo.m/Curves/QelCurveSamples.h"
#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurParam.h"

QEL_KVO_CLASS_ENTRY(QelNurbsCurve, QelNurbsCurveKvo)

// --- Set-up

namespace {

// Runs ahead of any use of the coordinates, since Prepare and Extend take bare pointers and can't
// check their length.
void CheckPoles(const QelKnotVector& knots, bool isRational, const QelMathSetOfPoints& points,
                const double* weights) {
  QelCheckCount(knots.GetNumberOfKnots(), 2, "Knots");
  QelCheckNurbsCurve(knots, isRational, points, weights);
}

// Relies on a point being three doubles in a row, which lets the shared code read x, y, z without
// a copy.
const double* GetCoordinates(const QelMathSetOfPoints& points) {
  return reinterpret_cast<const double*>(points.GetPoints());
}

}  // namespace

void QelNurbsCurveKvo::Set(const QelKnotVector& knots, bool isRational, const QelMathSetOfPoints& points,
                           const double* weights, QelParameterizationOption option, int check) {
  CheckPoles(knots, isRational, points, weights);
  // Weights given for a curve that isn't rational are dropped here, as null is what tells Prepare
  // so.
  Redefine(Prepare(knots, GetCoordinates(points), isRational ? weights : nullptr, option, check));
}

void QelNurbsCurveKvo::SetExtrapolated(const QelKnotVector& knots, bool isRational,
                                       const QelMathSetOfPoints& points, const double* weights) {
  CheckPoles(knots, isRational, points, weights);
  // Unlike Set, this keeps the limits and doesn't rescale the knots.
  Extend(knots, GetCoordinates(points), isRational ? weights : nullptr);
}

// --- Evaluation

void QelNurbsCurveKvo::EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points,
                                   QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  // Samples on the same arc wait for each other.
  double waiting[QelNurbsPoles<3>::kMostPlaces];
  // The arc of 0 is only a start value: nothing waits yet, so the first flush returns at once
  // whatever it is.
  int waitingCount = 0, arc = 0;
  const auto evalWaiting = [&](int end) {
    if (waitingCount == 0) return;
    // The waiting samples are the last ones before end, so their results start at end -
    // waitingCount: with 3 waiting and end 5 they go to 2, 3 and 4. This needs the samples to come
    // in rising order without gaps. Outputs that are null stay null.
    const auto at = [first = end - waitingCount](auto* values) {
      return values ? reinterpret_cast<double*>(values + first) : nullptr;
    };
    _poles.EvalTogether(arc, waitingCount, waiting, {at(points), at(d1), at(d2), at(d3)});
    waitingCount = 0;
  };
  QelForEachSample(*this, limits, count, [&](int i, const QelCrvParam& param) {
    const int place = FindArc(param.GetArcNumber());
    // Must come before the new sample is stored: the batch shares one arc, and the array holds no
    // more than kMostPlaces.
    if (place != arc || waitingCount == QelNurbsPoles<3>::kMostPlaces) evalWaiting(i);
    arc = place;
    waiting[waitingCount++] = param.GetLocalParam();
  });
  // The last batch has no later sample to set it off.
  evalWaiting(count);
}

QelCurveEquation QelNurbsCurveKvo::GetArcEquation(int arc) const {
  QelCurveEquation equation;
  _poles.CreateFunctions(FindArc(arc), GetToleranceObject(), equation);
  return equation;
}

int QelNurbsCurveKvo::CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                       QelSetOfCrvParams* out) const {
  // Without a plane nothing is made, and result is left as it was.
  if (!plane) return QelProjectionNotHandled;
  std::vector<double> uv;
  // Projecting the poles is enough: plane coordinates are an affine function of the point, so the
  // same knots and weights give the exact image of the curve.
  for (int i = 0; i < _poles.GetCount(); ++i) {
    QelSurParam image;
    plane->GetParam(PoleAt(i), image);
    const auto [u, v] = image.GetParams();
    uv.insert(uv.end(), {u, v});
  }
  QelKnotVector knots = _knots;
  // The knots are kept as they are, so a parameter means the same place on both curves. That is
  // why the limits can be handed over unchanged below.
  result = plane->GetContainer()->CreatePNurbs(knots, IsRational(), uv.data(), _poles.GetWeights(), plane,
                                               QelKeepKnots, 0);
  result->SetLimits(GetLimits());
  QelCarryParams(GetLimits(), result, false, in, out);
  return QelProjectionDone;
}

// --- Boxes

void QelNurbsCurveKvo::ComputeArcBox(int arc, double low, double high, QelMathBox& box) const {
  QelCurveKvo::ComputeArcBox(arc, low, high, box);
  double lowest[3], highest[3];
  // Without a hull, the box that the base class found stands.
  if (!GetHull(arc, low, high, lowest, highest)) return;
  const QelMathBox ofFunctions = box;
  // Both boxes hold the piece, so their common part does too, and it can be tighter than either.
  // From 0 to 5 and from 1 to 7 there remains 1 to 5.
  box.SetToIntersection(ofFunctions,
                        QelMathBox({lowest[0], lowest[1], lowest[2]}, {highest[0], highest[1], highest[2]}));
}

// --- Motions, comparison and dump

void QelNurbsCurveKvo::MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) {
  // Only the parameter factor is taken from the scaling; the change of size itself is in the
  // motion.
  MoveNurbs(motion, params.GetParamFactor());
}

bool QelNurbsCurveKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                         QelCompareResult& result) const {
  // The cast is unchecked, so the other curve must be of this class.
  return CompareNurbs(static_cast<const QelNurbsCurveKvo&>(other), context, result);
}

void QelNurbsCurveKvo::Dump(QelKvoOutput& output) const {
  const int knots = _knots.GetNumberOfKnots(), arcs = _knots.GetNumberOfArcs(), count = _poles.GetCount();
  const int left = _knots.GetIndexOffset();
  double coefficient, shift;
  GetParameterization(coefficient, shift);
  output << "  Dump NurbsCurve values : \n"
         << " IsRational = " << (IsRational() ? 1 : 0) << "\n";
  QelKvoPeriodicityManager::Dump(GetInterface(), output);
  // Limits are shown as stored, a local value and an arc number, so the end value is counted from
  // the start of its own arc and not from the first knot.
  output << "   Start     =  " << _start.LocalValue << ",  End =  " << _end.LocalValue << "\n"
         << "   StartRank =  " << _start.ArcNumber << ",  EndRank =  " << _end.ArcNumber << "\n"
         << "   Coefficient  =  " << coefficient << "\n"
         << "   Shift        =  " << shift << "\n"
         << " Knot Vector : Knots Number  = " << knots << "\n"
         << " Knot Vector : Degree          = " << _knots.GetDegree() << "\n"
         << " Knot Vector : IsPeriodic      = " << (_knots.IsPeriodic() ? 1 : 0) << "\n"
         << " Knot Vector : IsUniform       = " << (_knots.IsUniform() ? 1 : 0) << "\n"
         << " Knot Vector : Vertices Number = " << count << "\n"
         << " Knot Vector defines " << arcs << " Arc(s)  ranked from " << 1 - left << "  to  " << arcs - left
         << "\n";
  DumpExtrapolation("NurbsCurve", output);
  // Multiplicities are asked for by a number from 1, while the array of knots starts at 0.
  for (int i = 1; i <= knots; ++i)
    output << "Knot  ( " << i << " )= " << _knots.GetKnots()[i - 1]
           << "Multiplicity =  " << _knots.GetKnotMultiplicity(i) << "\n";
  output << " StartRank  = " << _start.ArcNumber << " Start   = " << _start.LocalValue << "\n"
         << " EndRank    = " << _end.ArcNumber << " End     = " << _end.LocalValue << "\n";
  // Runs over places in storage, but prints the numbers from 1 that GetControlPoint takes.
  for (int i = 0; i < count; ++i) {
    const QelMathPoint pole = PoleAt(i);
    output << " Vertex[" << i + 1 << "] = " << pole.GetX() << " , " << pole.GetY() << " , " << pole.GetZ();
    if (IsRational()) output << " weight= " << _poles.GetWeights()[i];
    output << "\n";
  }
}
