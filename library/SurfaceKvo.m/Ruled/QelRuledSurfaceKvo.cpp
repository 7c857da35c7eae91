/*
 * Builds a ruled surface either from two splines or by sampling lines along a curve at an angle to
 * a direction, and gives its boundary and iso-parametric curves back. Both set-ups check their
 * input and prepare nodes on the side, then store knots, nodes, _vA, _vB and limits together and
 * report the change last. Curves of constant v are mixed from the nodes of both splines, and
 * curves of constant u are straight lines between the limits in v.
 */
#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Draft/QelDraftSampler.h"
#include "platform/interfaces/QelLine.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

QEL_KVO_CLASS_ENTRY(QelRuledSurface, QelRuledSurfaceKvo)

// --- Set-up

namespace {

// The line is passed in, because __LINE__ taken here would be the same for every reason.
[[noreturn]] void Refuse(const std::string& reason, int line) {
  QelGeometricObjectsInternalError(QelErrorBadData)
      .SetParameters(1, "QelRuledSurface")
      .Explain(reason)
      .Throw("QelRuledSurfaceKvo", line);
}

// The caller decides what is right, since some pairs may be equal and others may not. The numbers
// serve only for the message.
void CheckOrder(double first, double second, bool isRight) {
  if (isRight) return;
  Refuse("V Parameter: " + QelNumberText(second) + ", must lie above the first one, " + QelNumberText(first),
         __LINE__);
}

// The type is tested before the implementation is taken. The result refers to the curve's own data
// and lives no longer than the curve.
const QelSplineCurveKvo& CheckSpline(const QelCurve* curve) {
  QelCheckPointer(curve, "Curve pointer");
  if (!curve->IsATypeOf(QelSplineCurve::TypeCode)) Refuse("Curve: is no spline curve", __LINE__);
  return QelImplOf<const QelSplineCurveKvo>(*curve);
}

// The cubic through a spline's points. A quintic one is followed at its points.
QelHermiteNodes TakeNodes(const QelSplineCurveKvo& spline) {
  QelHermiteNodes nodes(3, spline.GetNumberOfPoints());
  // A spline counts its points from 1 - offset, while the nodes count from 0.
  const int first = 1 - spline.GetIndexOffset();
  for (int i = 0; i < nodes.GetCount(); ++i) {
    nodes.Set(QelHermiteNodes::Points, i, spline.GetPoint(first + i));
    nodes.Set(QelHermiteNodes::Tangents, i, spline.GetTangent(first + i));
  }
  return nodes;
}

// Tangents belong to a curve's own knots. Over others they grow with the spans around each knot: exactly,
// when one set of knots is an affine image of the other.
void FollowKnots(const QelKnotVector& from, const QelKnotVector& to, QelHermiteNodes& nodes) {
  const int last = nodes.GetCount() - 1;
  const auto spanAround = [&](const QelKnotVector& knots, int i) {
    // At the first and last knot, the span covers only the one arc that is there.
    return knots.GetKnots()[std::min(i + 1, last)] - knots.GetKnots()[std::max(i - 1, 0)];
  };
  for (int i = 0; i <= last; ++i) {
    const auto tangent = nodes.Get<QelMathVector>(QelHermiteNodes::Tangents, i);
    // With knots 0, 1, 2 replaced by 0, 2, 4, the middle span grows from 2 to 4 and the tangent is
    // halved: the same way is covered over twice the parameter.
    nodes.Set(QelHermiteNodes::Tangents, i, spanAround(from, i) / spanAround(to, i) * tangent);
  }
}

}  // namespace

void QelRuledSurfaceKvo::Set(const QelCurve* first, double vA, double startV, const QelCurve* second,
                             double vB, double endV) {
  for (const double v : {vA, startV, vB, endV}) QelCheckNumber(v, "V Parameter");
  const QelSplineCurveKvo &a = CheckSpline(first), &b = CheckSpline(second);
  // _vB - _vA is a divisor in every evaluation, so these two must differ. The limits in v may
  // coincide.
  CheckOrder(vA, vB, vB > vA);
  CheckOrder(startV, endV, endV >= startV);
  // Points are paired by their index, and FollowKnots reads both sets of knots with the same
  // indices.
  if (a.GetNumberOfPoints() != b.GetNumberOfPoints())
    Refuse("Curves: the first has " + std::to_string(a.GetNumberOfPoints()) + " points, the second " +
               std::to_string(b.GetNumberOfPoints()),
           __LINE__);
  const QelKnotVector &knots = *a.GetKnotVector(), &knotsOfB = *b.GetKnotVector();
  // If only one curve closes, the lines at both ends of u differ, and the surface stays open.
  const bool isClosed = knots.IsPeriodic() && knotsOfB.IsPeriodic();
  QelHermiteNodes nodesA = TakeNodes(a), nodesB = TakeNodes(b);
  // The surface has the knots of A. Its tangents fit these already, so only those of B are
  // changed.
  FollowKnots(knotsOfB, knots, nodesB);
  const auto [startU, endU] = a.GetLimits().GetExtremities();
  _knots = QelKnotVector(isClosed, knots.GetNumberOfKnots(), knots.GetKnots(), 2, 0, GetToleranceObject());
  _a = std::move(nodesA);
  _b = std::move(nodesB);
  _vA = vA;
  _vB = vB;
  StoreLimits(startU, startV, endU, endV);
  DefinitionHasChanged();
}

// Each sample is a line, given by its two points at half of startV and half of endV. These become
// the nodes of A and B, and the limits then reach out to the full values.
void QelRuledSurfaceKvo::Set(const QelCurve* curve, const QelMathDirection& direction, double angle,
                             double startV, double endV, const QelCrvLimits* limits,
                             const QelListPtrQelCrvParam* stops) {
  QelCheckPointer(curve, "Curve pointer");
  QelCheckDirection(direction, "Direction");
  QelCheckNumber(angle, "Angle");
  QelCheckNumber(startV, "V Parameter");
  QelCheckNumber(endV, "V Parameter");
  if (limits) QelCheckOptionalLimits(*limits);
  CheckOrder(startV, endV, endV > startV);

  // Empty limits count as none.
  const bool isPart = limits && !limits->IsEmpty();
  const QelMathInterval whole = curve->GetMaxLimits().GetRange(),
                        used = (isPart ? *limits : curve->GetLimits()).GetRange();
  const double startU = used.GetLow(), endU = used.GetHigh();
  if (isPart)
    QelPrintFixedTo(QelKvoOutput::GetOdt(), "_Data.StartU = ", startU, "\n_Data.EndU = ", endU, "\n");
  const double resolution = GetResolution(QelResolutionLength);
  // A part of a closed curve does not close, so the range in use has to cover the whole curve.
  const bool isClosed = curve->IsClosed() && std::abs(startU - whole.GetLow()) < resolution &&
                        std::abs(endU - whole.GetHigh()) < resolution;

  QelMathSetOfPointsND params(1);
  QelMathSetOfPointsNDWithVectors samples(6);
  QelDraftSampler sampler(*curve, direction, angle, 0.5 * startV, 0.5 * endV, GetToleranceObject());
  try {
    // Without given limits the whole curve is sampled, although only its current limits are used.
    // The knots then reach over the whole curve, and the surface can be widened later.
    sampler.SampleLines(isPart ? used : whole, stops, samples, params);
  } catch (const QelError&) {
    // Given limits leave no smaller range to fall back on.
    if (isPart) throw;
    sampler.SampleLines(used, stops, samples, params);  // a helix, for instance, turns too often on its way
  }

  const int count = samples.GetNumberOfPoints();
  // Without at least two samples there is no arc between knots.
  if (count < 2) Refuse("Limits: are empty", __LINE__);
  QelHermiteNodes a(3, count), b(3, count);
  for (int i = 0; i < count; ++i) {
    // A closed surface ends where it starts. Its curve can have a corner there.
    const double* const point = samples.GetPoint(isClosed && i + 1 == count ? 0 : i);
    // A sample holds the three coordinates for A, then the three for B. The last tangent stays its
    // own, even where the point is taken from the start.
    const double* const vector = samples.GetVector(i);
    a.Set(QelHermiteNodes::Points, i, point);
    b.Set(QelHermiteNodes::Points, i, point + 3);
    a.Set(QelHermiteNodes::Tangents, i, vector);
    b.Set(QelHermiteNodes::Tangents, i, vector + 3);
  }
  _knots = QelKnotVector(isClosed, count, params.GetPoint(0), 2, 0, GetToleranceObject());
  _a = std::move(a);
  _b = std::move(b);
  // For limits from -10 to 10, the curves lie at -5 and 5. At v = 10 the weight is 1.5, so the
  // outer parts of the lines are continued from the samples.
  _vA = 0.5 * startV;
  _vB = 0.5 * endV;
  StoreLimits(startU, startV, endU, endV);
  DefinitionHasChanged();
}

void QelRuledSurfaceKvo::GetCurves(QelGeoFactory* factory, QelCurve*& a, double& vA, QelCurve*& b,
                                   double& vB) const {
  // The curves are handed over only when both exist. Otherwise both stay null, and vA and vB are
  // not touched.
  a = b = nullptr;
  if (!factory) return QelKvonull();
  QelUnfinishedWork work(factory);
  // The weight 0 gives A and 1 gives B.
  QelCurve *const first = CreateSpline(0, *factory), *const second = CreateSpline(1, *factory);
  if (!first || !second) return;
  work.Finish();
  a = first;
  b = second;
  vA = _vA;
  vB = _vB;
}

// --- Iso-parametric curves

QelCurve* QelRuledSurfaceKvo::CreateSpline(double weight, QelGeoFactory& factory) const {
  // Both curves are cubics over the same knots, and such a cubic depends linearly on its points
  // and tangents. Mixing these therefore gives the exact curve of constant v, also for weights
  // below 0 or above 1.
  QelMathSetOfPointsNDWithVectors points(3, _a.GetCount());
  double length = 0;
  for (int i = 0; i < _a.GetCount(); ++i) {
    const auto mix = [&](QelHermiteNodes::Order order) {
      const auto a = _a.Get<QelMathVector>(order, i), b = _b.Get<QelMathVector>(order, i);
      return a + weight * (b - a);
    };
    QelMathVector point = mix(QelHermiteNodes::Points), tangent = mix(QelHermiteNodes::Tangents);
    if (i > 0) {
      const double* const former = points.GetPoint(i - 1);
      // The sum of the chords stands for the curve's length, which is checked before anything is
      // created.
      length += (point - QelMathVector(former[0], former[1], former[2])).Norm();
    }
    points.AddPoint(&point[0], &tangent[0]);
  }
  if (const std::unique_ptr<QelError> error = CheckCurveLength(length, QelReturnError))
    error->Throw("QelRuledSurfaceKvo", __LINE__);
  QelCurve* const curve = factory.CreateSplineCurve(&points, _knots.GetKnots());
  if (!curve) return nullptr;
  const QelMathInterval u = GetLimits().GetRangeU();
  // The spline covers all knots, so it is cut to the part in u that the surface uses.
  curve->SetLimits({u.GetLow(), u.GetHigh(), curve->GetParamReference()});
  return curve;
}

QelCurve* QelRuledSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                     QelGeoFactory* factory) const {
  if (!factory) return QelNoObject();
  // At a constant v the curve is a mix of both splines. At a constant u it is a straight line, for
  // which two points are enough.
  if (iso != QelIsoParameterU) return CreateSpline(GetWeight(param.GetLocalParamV()), *factory);
  const QelMathInterval v = GetLimits().GetRangeV();
  const auto at = [&](double end) {
    // The ends are evaluated on the surface at the limits in v, which need not lie on A or B.
    return EvalPoint(QelSurParam({param.GetLocalParamU(), param.GetPatchU()}, {end, 1}, GetParamReference()));
  };
  return factory->CreateLine(at(v.GetLow()), at(v.GetHigh()));
}

// --- Queries

void QelRuledSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                        QelKvoQueryManager& manager) {
  // Queries that collect or cut limits go no further than this. The base passes on the others.
  if (manager.QueryKind == QelKvoCollectLimits || manager.QueryKind == QelKvoCutLimits) return;
  QelSurfaceKvo::PropagateQuery(from, limits, manager);
}

// --- Dump

void QelRuledSurfaceKvo::Dump(QelKvoOutput& output) const {
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  output << "  Dump RuledSurface values : \n"
         << "  ------------------  \n"
         << " U  = [ " << startU << " , " << endU << " ]\n"
         << " V  = [ " << startV << " , " << endV << " ]\n"
         << " IsClosedU   = " << (_knots.IsPeriodic() ? 1 : 0) << "\n"
         << " Original V  = [ " << _vA << " , " << _vB << " ]\n"
         << "  Dump U Nodal Vector values : \n"
         << "  -------------------------- : \n";
  // Start and end mean the curves A and B, at the values printed as the original V. The limits
  // printed as V can lie elsewhere.
  DumpPoints(output, {{"     Start Point", _a, QelHermiteNodes::Points},
                      {"     End   Point", _b, QelHermiteNodes::Points},
                      {"     Start Tangent", _a, QelHermiteNodes::Tangents},
                      {"     End   Tangent", _b, QelHermiteNodes::Tangents}});
}
