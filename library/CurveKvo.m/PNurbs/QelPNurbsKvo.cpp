/*
 * Builds, cuts, evaluates, converts and dumps a B-spline that lies in the parameter plane of a
 * surface. A new definition is checked and prepared apart from the curve, then stored between the
 * making of a QelKnotChange and its Tell, so that the change is told once the new knots are in
 * place. Set and SplitAtLimits both take this path. The poles and knots are shared with the base
 * QelNurbsArcs, which does the evaluation, while the support surface supplies the parameter
 * reference for each place handed out.
 */
#include "library/CurveKvo.m/PNurbs/QelPNurbsKvo.h"

#include <cmath>
#include <vector>

#include "library/CurveKvo.m/Curves/QelKnotChange.h"
#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsPart.h"
#include "library/CurveKvo.m/PCurves/QelKnotCut.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelParameterizationOption.h"

QEL_KVO_CLASS_ENTRY(QelPNurbs, QelPNurbsKvo)

// --- Set-up

namespace {

void CheckPoles(const QelKnotVector& knots, bool isRational, const double* uv, const double* weights) {
  QelCheckCount(knots.GetNumberOfKnots(), 2, "Knots");
  QelCheckPNurbs(knots, isRational, uv, weights);
}

}  // namespace

void QelPNurbsKvo::Set(const QelKnotVector& knots, bool isRational, const double* uv, const double* weights,
                       QelSurface* support, QelParameterizationOption option, int check) {
  // The support, the poles and the prepared definition are dealt with before the curve changes, so
  // input refused here leaves the old definition and the old support in place.
  QelSurface* const own = CheckSurfacePointer(support);
  CheckPoles(knots, isRational, uv, weights);
  // Weights count only with isRational; otherwise null goes on and a weight array that the caller
  // passed is ignored.
  Definition definition = Prepare(knots, uv, isRational ? weights : nullptr, option, check);
  QelKnotChange change(*this);
  // Has to be made while the old knots are still there, and Tell has to follow Store.
  SubscribeToSupport(own, [&] { Store(std::move(definition)); });
  change.Tell();
  if (IsInserted()) IsModified();
  CleanerCheckRule600(GetInterface());
}

void QelPNurbsKvo::SetExtendedDefinition(const QelKnotVector& knots, bool isRational, const double* uv,
                                         const double* weights) {
  CheckPoles(knots, isRational, uv, weights);
  // No support or parameterization option is taken here: the curve stays on its surface and Extend
  // works from the definition it already has.
  Extend(knots, uv, isRational ? weights : nullptr);
}

bool QelPNurbsKvo::SplitAtLimits(const QelCrvLimits& limits, int mode, bool isForced) {
  const QelTolerance& tolerance = GetToleranceObject();
  QelCrvLimits needed;
  GetUnextrapolatedLimits(needed);
  // A closed curve is refused even when forced. Otherwise the limits must hold the whole part that
  // was not extrapolated, within the tiny length: if that part is [0, 10], limits [-1, 10] pass
  // and [2, 10] need isForced.
  if (_knots.IsPeriodic() || !(isForced || limits.IsContaining(needed, tolerance.GetTinyLength())))
    return false;
  const auto cut = QelFindKnotCut(_knots, limits, mode != 0, tolerance);
  if (!cut) return false;

  // The current limits are read as global parameters before Store replaces the knots, since
  // PlaceLimitsWithin needs them afterwards.
  const auto [start, end] = GetLimits().GetExtremities();
  const int count = _poles.GetCount();
  // Two numbers per pole, u then v, so 4 poles give 8 values. The part works on copies, and the
  // weight copy stays empty for a curve that isn't rational.
  const std::vector<double> poles(_poles.GetPoles(), _poles.GetPoles() + 2 * count);
  std::vector<double> weights;
  if (IsRational()) weights.assign(_poles.GetWeights(), _poles.GetWeights() + count);
  QelNurbsPart part(_knots, 2, poles, weights, cut->start, cut->end, tolerance.GetTinyLength());
  // Carries the arc numbering of the old knots over to the part, so it must run while _knots still
  // holds the old ones.
  cut->Number(_knots, part.knots);
  Definition left{.knots = part.knots,
                  .poles = {part.knots, part.poles.data(), IsRational() ? part.weights.data() : nullptr},
                  .start = {},
                  .end = {}};
  // Takes over the present coefficient and shift, because the cut doesn't alter how the curve was
  // parameterized.
  GetParameterization(left.coefficient, left.shift);
  QelKnotChange change(*this);
  Store(std::move(left));
  change.Tell();
  // Runs after Store, since the old limits have to be fitted to the shorter curve.
  PlaceLimitsWithin(start, end);
  ArcsWereCut(cut->cutsFirst);
  return true;
}

QelSurParam QelPNurbsKvo::GetOneControlPoint(int i) const {
  const QelMathPoint2D place = GetControlPoint(i);
  return {place[0], place[1], Surface().GetParamReference()};
}

// --- Limits and parameters

double QelPNurbsKvo::GetParamResolution(const QelCrvLimits&) const {
  // Sums the absolute values of the stored pole coordinates, so the resolution grows with the
  // distance from the origin. Poles (1, 2) and (3, -4) give 10 times the numerical tolerance. The
  // limits play no part: the whole curve counts.
  double size = 0;
  for (int i = 0; i < 2 * _poles.GetCount(); ++i) size += std::abs(_poles.GetPoles()[i]);
  return size * GetToleranceObject().GetNumerical();
}

// --- Evaluation and shape

void QelPNurbsKvo::EvalUV(const QelCrvParam& param, const QelCrvEvalCommand& command, QelSurParam* point,
                          QelMathVector2D* d1, QelMathVector2D* d2, QelMathVector2D* d3) const {
  // Evaluation goes to a local point, so the caller may pass null for the point; it is written
  // only when the command asks for it as well.
  QelMathPoint2D uv;
  EvalNurbs(param, command, &uv, d1, d2, d3);
  if (command & QelCrvEvalCommand::EvalPoint && point)
    point->SetParam(uv[0], uv[1], Surface().GetParamReference());
}

QelCurveEquationUV QelPNurbsKvo::GetArcEquationUV(int arc) const {
  QelCurveEquationUV equation;
  _poles.CreateFunctions(FindArc(arc), GetToleranceObject(), equation);
  return equation;
}

QelCurve* QelPNurbsKvo::CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                              QelSetOfCrvParams* out) const {
  // A missing factory or support is answered with QelNoObject, whereas a support that isn't a
  // plane is an ordinary case and gives a plain null.
  if (!factory || !FindSurface()) return QelNoObject();
  if (!IsOnPlane()) return nullptr;
  const int count = _poles.GetCount();
  QelMathSetOfPoints points(count);
  // A plane maps (u, v) to space by an affine map, and such a map carries a B-spline over by its
  // poles alone. Knots and weights therefore go to the new curve unchanged. On a curved surface
  // this would not hold.
  for (int i = 0; i < count; ++i) {
    const QelMathPoint2D pole = PoleAt(i);
    QelMathPoint point;
    Surface().EvalPoint({pole[0], pole[1], Surface().GetParamReference()}, point);
    points.SetPoint(point, i);
  }
  QelNurbsCurve* const curve =
      factory->CreateNurbsCurve(_knots, IsRational(), points, _poles.GetWeights(), QelRescaleKnots, 0);
  if (!curve) return QelNoObject();
  // The new curve may have rescaled its knots, so the limits are converted with its own
  // coefficient and shift. With coefficient 2 and shift 1, limits [0, 3] become [1, 7].
  double coefficient, shift;
  curve->GetParameterization(coefficient, shift);
  const auto [start, end] = GetLimits().GetExtremities();
  curve->SetLimits({coefficient * start + shift, coefficient * end + shift, curve->GetParamReference()});
  QelCarryParams(GetLimits(), curve, false, in, out);
  return curve;
}

// --- Boxes

void QelPNurbsKvo::ComputeUVBox(int arc, double low, double high, QelSurLimits& box) const {
  // The box of the base class is the fallback and stays as it is when GetHull finds no usable
  // hull. Otherwise both boxes hold the arc, so their intersection does too and is the tighter
  // one.
  QelPCurveKvo::ComputeUVBox(arc, low, high, box);
  double lowest[2], highest[2];
  if (!GetHull(arc, low, high, lowest, highest)) return;
  box.SetToIntersection({lowest[0], lowest[1], highest[0], highest[1], Surface().GetParamReference()});
}

// --- Queries

void QelPNurbsKvo::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits,
                                  QelKvoQueryManager& manager) {
  if (manager.QueryKind != QelKvoCutLimits) return QelPCurveKvo::PropagateQuery(from, limits, manager);
  // Mode 0 cuts at whole arcs, so a part beyond the limits can remain. The query goes no further
  // than this, and a refused cut is not reported.
  SplitAtLimits(limits, 0, manager.Forced);
}

// --- Motions, comparison and dump

QelMathTransformation1D QelPNurbsKvo::TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                            double growth) {
  MoveNurbs(transformation, growth);
  // Parameters scale by the growth with no shift: with growth 2, parameter 3 becomes 6 and 0
  // stays.
  return {growth, 0};
}

bool QelPNurbsKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                       QelCompareResult& result) const {
  // The cast has no check of its own, so the caller must pass a curve of this same class.
  return CompareNurbs(static_cast<const QelPNurbsKvo&>(other), context, result);
}

void QelPNurbsKvo::Dump(QelKvoOutput& output) const {
  const int knots = _knots.GetNumberOfKnots(), arcs = _knots.GetNumberOfArcs(), count = _poles.GetCount();
  // Arc numbers are shifted by the index offset: 3 arcs with offset 1 are dumped as ranked from 0
  // to 2.
  const int offset = _knots.GetIndexOffset();
  output << "  Dump PNurbs values : \n"
         << "  ------------------  \n"
         << "  Pointe sur Surface = " << GetTagOfSupport() << "\n";
  QelKvoPeriodicityManager::Dump(GetInterface(), output);
  output << "  Dump Nodal Vector values : \n"
         << "  ------------------------ : \n"
         << "        Knots Number     = " << knots << "\n"
         << "        Degree           = " << _knots.GetDegree() << "\n"
         << "        IsPeriodic       = " << (_knots.IsPeriodic() ? 1 : 0) << "\n"
         << "        IsUniform        = " << (_knots.IsUniform() ? 1 : 0) << "\n"
         << "        Defines " << arcs << " Arc(s)  ranked from " << 1 - offset << "  to  " << arcs - offset
         << "\n";
  DumpExtrapolation("PNurbs", output);
  // Knots are counted from 1 here, as GetKnotMultiplicity expects, while the array of values
  // starts at 0.
  for (int i = 1; i <= knots; ++i)
    output << " Knot  " << i << " = " << _knots.GetKnots()[i - 1]
           << "Mult=  " << _knots.GetKnotMultiplicity(i) << "\n";
  output << " IsRational       = " << (IsRational() ? 1 : 0) << "\n"
         << " Vertices Number = " << count << "\n"
         << " StartRank  = " << _start.ArcNumber << " Start   = " << _start.LocalValue << "\n"
         << " EndRank    = " << _end.ArcNumber << " End     = " << _end.LocalValue << "\n";
  for (int i = 0; i < count; ++i) {
    const QelMathPoint2D pole = PoleAt(i);
    output << " Vertex  " << i + 1 << " U= " << pole[0] << "V=  " << pole[1];
    if (IsRational()) output << " weight= " << _poles.GetWeights()[i];
    output << "\n";
  }
}
