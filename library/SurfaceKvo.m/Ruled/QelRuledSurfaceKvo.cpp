#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/Curves/QelDumpKnots.h"
#include "library/CurveKvo.m/Curves/QelScaledParams.h"
#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelSameData.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelFactoryTools.h"
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassEntry.h"
#include "library/SurfaceKvo.m/Draft/QelDraftSampler.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelLine.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoQueryManager.h"

QEL_KVO_CLASS_ENTRY(QelRuledSurface, QelRuledSurfaceKvo)

QelRuledSurfaceKvo::QelRuledSurfaceKvo(QelKvoContainer* container) : QelKvoClass(container) {
  _knots.SetTolerance(container ? container->GetToleranceObject() : QelGetDefaultTolerance());
}

// --- Set-up

namespace {

[[noreturn]] void Refuse(const char* reason, int line) {
  QelGeometricObjectsInternalError(0x20002)
      .SetParameters(1, "QelRuledSurface")
      .Explain(reason)
      .Throw("QelRuledSurfaceKvo", line);
}

const QelSplineCurveKvo& CheckSpline(const QelCurve* curve) {
  QelCheckPointer(curve, "Curve pointer");
  if (!curve->IsATypeOf(QelSplineCurve::TypeCode)) Refuse("Curve: is no spline curve", __LINE__);
  return QelImplOf<const QelSplineCurveKvo>(*curve);
}

// The cubic through a spline's points. A quintic one is followed at its points.
QelHermiteNodes TakeNodes(const QelSplineCurveKvo& spline) {
  QelHermiteNodes nodes(3, spline.GetNumberOfPoints());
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
    return knots.GetKnots()[std::min(i + 1, last)] - knots.GetKnots()[std::max(i - 1, 0)];
  };
  for (int i = 0; i <= last; ++i) {
    const auto tangent = nodes.Get<QelMathVector>(QelHermiteNodes::Tangents, i);
    nodes.Set(QelHermiteNodes::Tangents, i, spanAround(from, i) / spanAround(to, i) * tangent);
  }
}

}  // namespace

void QelRuledSurfaceKvo::Set(const QelCurve* first, double vA, double startV, const QelCurve* second,
                             double vB, double endV) {
  for (const double v : {vA, startV, vB, endV}) QelCheckNumber(v, "V Parameter");
  const QelSplineCurveKvo &a = CheckSpline(first), &b = CheckSpline(second);
  if (!(vB > vA) || endV < startV) Refuse("V Parameter: the second one must lie above the first", __LINE__);
  if (a.GetNumberOfPoints() != b.GetNumberOfPoints()) Refuse("Curves: differ in their points", __LINE__);
  const QelKnotVector &knots = *a.GetKnotVector(), &knotsOfB = *b.GetKnotVector();
  const bool isClosed = knots.IsPeriodic() && knotsOfB.IsPeriodic();
  QelHermiteNodes nodesA = TakeNodes(a), nodesB = TakeNodes(b);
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

void QelRuledSurfaceKvo::Set(const QelCurve* curve, const QelMathDirection& direction, double angle,
                             double startV, double endV, const QelCrvLimits* limits,
                             const QelListPtrQelCrvParam* stops) {
  QelCheckPointer(curve, "Curve pointer");
  QelCheckDirection(direction, "Direction");
  QelCheckNumber(angle, "Angle");
  QelCheckNumber(startV, "V Parameter");
  QelCheckNumber(endV, "V Parameter");
  if (limits) QelCheckOptionalLimits(*limits);
  if (!(endV > startV)) Refuse("V Parameter: the second one must lie above the first", __LINE__);

  const auto [low, high] = curve->GetMaxLimits().GetExtremities();
  const bool isPart = limits && !limits->IsEmpty();
  const auto [startU, endU] = (isPart ? *limits : curve->GetLimits()).GetExtremities();
  if (isPart) QelKvoOutput::GetOdt() << "_Data.StartU = " << startU << "\n_Data.EndU = " << endU << "\n";
  const double resolution = GetResolution(QelResolutionLength);
  const bool isClosed =
      curve->IsClosed() && std::abs(startU - low) < resolution && std::abs(endU - high) < resolution;

  QelMathSetOfPointsND stopParams(1), params(1);
  if (stops) {
    for (const QelCrvParam* const stop : *stops) {
      const double value = stop ? stop->GetParam() : 0;
      if (stop) stopParams.AddPoint(&value);
    }
  }
  const QelMathAttrPointerValue attribute(AttrStopParam, &stopParams);
  QelMathAttrList attributes;
  attributes.Add(&attribute);
  QelMathSetOfPointsNDWithVectors samples(6);
  QelDraftSampler sampler(*curve, direction, angle, 0.5 * startV, 0.5 * endV, GetToleranceObject());
  sampler.Sample(isPart ? QelMathInterval(startU, endU) : QelMathInterval(low, high), samples, params,
                 &attributes);

  const int count = samples.GetNumberOfPoints();
  if (count < 2) Refuse("Limits: are empty", __LINE__);
  QelHermiteNodes a(3, count), b(3, count);
  for (int i = 0; i < count; ++i) {
    // A closed surface ends where it starts. Its curve can have a corner there.
    const double* const point = samples.GetPoint(isClosed && i + 1 == count ? 0 : i);
    const double* const vector = samples.GetVector(i);
    a.Set(QelHermiteNodes::Points, i, point);
    b.Set(QelHermiteNodes::Points, i, point + 3);
    a.Set(QelHermiteNodes::Tangents, i, vector);
    b.Set(QelHermiteNodes::Tangents, i, vector + 3);
  }
  _knots = QelKnotVector(isClosed, count, params.GetPoint(0), 2, 0, GetToleranceObject());
  _a = std::move(a);
  _b = std::move(b);
  _vA = 0.5 * startV;
  _vB = 0.5 * endV;
  StoreLimits(startU, startV, endU, endV);
  DefinitionHasChanged();
}

void QelRuledSurfaceKvo::GetCurves(QelGeoFactory* factory, QelCurve*& a, double& vA, QelCurve*& b,
                                   double& vB) const {
  a = b = nullptr;
  if (!factory) return QelKvonull();
  QelUnfinishedWork work(factory);
  QelCurve *const first = CreateSpline(0, *factory), *const second = CreateSpline(1, *factory);
  if (!first || !second) return;
  work.Finish();
  a = first;
  b = second;
  vA = _vA;
  vB = _vB;
}

// --- Limits and parameters

void QelRuledSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  const double* const knots = _knots.GetKnots();
  limits.SetExtremities(knots[0], -GetInfinite(), knots[_knots.GetNumberOfArcs()], GetInfinite(),
                        GetParamReference());
}

// --- Evaluation

void QelRuledSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  const QelParamData v{param.GetLocalParamV(), 1};
  EvalRow({param.GetLocalParamU(), param.GetPatchU()}, {&v, 1}, order, out);
}

void QelRuledSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                 QelMathVector* out) const {
  const int arcs = _knots.GetNumberOfArcs();
  const int arc = _knots.IsPeriodic() ? _knots.VirtualToReal(u.ArcNumber - 1) : u.ArcNumber - 1;
  if (arc < 0 || arc >= arcs) ThrowErrorOnArcNumber(1, arcs, u.ArcNumber);
  QelMathVector A[4], slope[4];
  for (int k = 0; k < 3; ++k) {
    const Cubics cubics = GetCubics(arc, k);
    double f[4];
    QelMathHorner<3>(cubics.a, 3, u.LocalValue, f);
    for (int n = 0; n <= order; ++n) A[n][k] = f[n];
    QelMathHorner<3>(cubics.slope, 3, u.LocalValue, f);
    for (int n = 0; n <= order; ++n) slope[n][k] = f[n];
  }
  for (const QelParamData& position : v) {
    std::fill_n(out, NumberOfOrders(order), QelMathVector());
    for (int n = 0; n <= order; ++n) {
      out[NumberOfOrders(n - 1)] = A[n] + (position.LocalValue - _vA) * slope[n];
      if (n > 0) out[NumberOfOrders(n - 1) + 1] = slope[n - 1];
    }
    out += NumberOfOrders(order);
  }
}

QelRuledSurfaceKvo::Cubics QelRuledSurfaceKvo::GetCubics(int arc, int coordinate) const {
  const double length = _knots.GetKnots()[arc + 1] - _knots.GetKnots()[arc];
  Cubics cubics;
  double b[4];
  _a.GetPolynomial(arc, length, coordinate, cubics.a);
  _b.GetPolynomial(arc, length, coordinate, b);
  for (int n = 0; n < 4; ++n) cubics.slope[n] = (b[n] - cubics.a[n]) / (_vB - _vA);
  return cubics;
}

QelSurfaceEquation QelRuledSurfaceKvo::CreateLocalEquation(int i, int) const {
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    const Cubics cubics = GetCubics(i - 1, k);
    double coefficients[8];  // of u^n and u^n * (v - vA)
    for (int n = 0; n < 4; ++n) {
      coefficients[2 * n] = cubics.a[n];
      coefficients[2 * n + 1] = cubics.slope[n];
    }
    equation[k] = std::make_unique<QelMathPolynomXY>(3, 1, coefficients, 0, _vA);
  }
  return equation;
}

// --- Iso-parametric curves

QelCurve* QelRuledSurfaceKvo::CreateSpline(double weight, QelGeoFactory& factory) const {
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
      length += (point - QelMathVector(former[0], former[1], former[2])).Norm();
    }
    points.AddPoint(&point[0], &tangent[0]);
  }
  if (const std::unique_ptr<QelError> error = CheckCurveLength(length, 0))
    error->Throw("QelRuledSurfaceKvo", __LINE__);
  QelCurve* const curve = factory.CreateSplineCurve(&points, _knots.GetKnots());
  if (!curve) return nullptr;
  const auto limits = GetLimits().GetExtremities();
  curve->SetLimits(QelCrvLimits(limits[0], limits[2], curve->GetParamReference()));
  return curve;
}

QelCurve* QelRuledSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                     QelGeoFactory* factory) const {
  if (!factory) return QelNoObject();
  if (iso != QelIsoParameterU) return CreateSpline(GetWeight(param.GetLocalParamV()), *factory);
  const auto limits = GetLimits().GetExtremities();
  const auto at = [&](double v) {
    return EvalPoint(QelSurParam({param.GetLocalParamU(), param.GetPatchU()}, {v, 1}, GetParamReference()));
  };
  return factory->CreateLine(at(limits[1]), at(limits[3]));
}

// --- Copies and motions

void QelRuledSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& surface = static_cast<const QelRuledSurfaceKvo&>(source);
  _knots = surface._knots;
  _a = surface._a;
  _b = surface._b;
  _vA = surface._vA;
  _vB = surface._vB;
  StoreLimits(surface.GetLimits());
}

void QelRuledSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  const double factor = QelScaledParams(manager).GetParamFactor();
  QelHermiteNodes a = _a, b = _b;
  for (QelHermiteNodes* const nodes : {&a, &b}) {
    nodes->Move<QelMathPoint, QelMathVector>(motion, factor);
    for (int i = 0; i < nodes->GetCount(); ++i)
      CheckPoint(nodes->Get<QelMathPoint>(QelHermiteNodes::Points, i), 1);
  }
  _a = std::move(a);
  _b = std::move(b);
  if (factor == 1) return;
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  _knots.Set(_knots, factor, 0, GetToleranceObject());
  _vA *= factor;
  _vB *= factor;
  StoreLimits(factor * startU, factor * startV, factor * endU, factor * endV);
  QelMathTransformation2D map;
  map.SetCoef(factor, 0, 0, factor, 0, 0);
  manager.SetTransfoUV(GetInterface(), map);
}

QelKvoAttrReframeDesignLimits* QelRuledSurfaceKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                       const QelCloneManager*) {
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  StoreLimits(startU, QelReframe(startV, oldInfinite, GetInfinite()), endU,
              QelReframe(endV, oldInfinite, GetInfinite()));
  return nullptr;
}

// --- Queries

void QelRuledSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                        QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCollectLimits || manager.QueryKind == QelKvoCutLimits) return;
  QelSurfaceKvo::PropagateQuery(from, limits, manager);
}

// --- Comparison and dump

bool QelRuledSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                           QelCompareResult& result) const {
  const auto& surface = static_cast<const QelRuledSurfaceKvo&>(other);
  const int count = _a.GetCount();
  const double tolerance = context.GetTolerance();
  if (count != surface._a.GetCount()) return result.SetOutcome(QelCompareDifferent);
  if (!CompareLimits(surface, context, result) || !SameData(_vA, surface._vA, tolerance, result) ||
      !SameData(_vB, surface._vB, tolerance, result) || !SameData(_knots, surface._knots, tolerance, result))
    return false;
  for (const auto order : {QelHermiteNodes::Points, QelHermiteNodes::Tangents}) {
    if (!SameData(_a.GetValues(order), surface._a.GetValues(order), 3 * count, tolerance, result) ||
        !SameData(_b.GetValues(order), surface._b.GetValues(order), 3 * count, tolerance, result))
      return false;
  }
  return true;
}

std::size_t QelRuledSurfaceKvo::GetDynamicMemoryBytes() const {
  return QelSurfaceKvo::GetDynamicMemoryBytes() + _knots.GetDynamicMemoryBytes() +
         _a.GetDynamicMemoryBytes() + _b.GetDynamicMemoryBytes();
}

void QelRuledSurfaceKvo::Dump(QelKvoOutput& output) const {
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  const int count = _a.GetCount();
  output << "  Dump RuledSurface values : \n"
         << "  ------------------  \n"
         << " U  = [ " << startU << " , " << endU << " ]\n"
         << " V  = [ " << startV << " , " << endV << " ]\n"
         << " IsClosedU   = " << (_knots.IsPeriodic() ? 1 : 0) << "\n"
         << " Original V  = [ " << _vA << " , " << _vB << " ]\n"
         << "  Dump U Nodal Vector values : \n"
         << "  -------------------------- : \n"
         << "        Number of Knots  = " << count << "\n";
  QelDumpKnots(output, _knots);
  output << " Number of definition  points = " << count << "\n"
         << " Spline points\n";
  const auto dump = [&](const char* label, const QelHermiteNodes& nodes, QelHermiteNodes::Order order,
                        int node) {
    const auto value = nodes.Get<QelMathVector>(order, node);
    output << label << value[0] << " , " << value[1] << " , " << value[2] << " ] \n";
  };
  for (int i = 0; i < count; ++i) {
    output << " ---- Point number " << i + 1 << "\n";
    dump("     Start Point = [ ", _a, QelHermiteNodes::Points, i);
    dump("     End   Point = [ ", _b, QelHermiteNodes::Points, i);
    dump("     Start Tangent = [ ", _a, QelHermiteNodes::Tangents, i);
    dump("     End   Tangent = [ ", _b, QelHermiteNodes::Tangents, i);
  }
}
