/*
 * Builds and serves an edge curve made of two p-curves joined by one linear map. Set checks both
 * curves, chooses which one is the reference, and hands the map to Define; the other methods read
 * it back from the first entry of the table. When both curves are splines, the limits queries also
 * compare what each curve keeps with what the edge needs, and ask for limits on the edge if they
 * differ.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelIntCurveKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoQueryManager.h"

QEL_KVO_CLASS_ENTRY(QelIntCurve, QelIntCurveKvo)

namespace {

// Returns the limits it has checked, so that Set needn't ask for them again. A missing curve and
// one without length give the same error with different texts.
QelCrvLimits CheckPCurve(const QelPCurve* curve) {
  const QelCrvLimits limits = curve ? curve->GetLimits() : QelCrvLimits();
  if (limits.IsEmpty() || limits.GetLow().GetParam() == limits.GetHigh().GetParam())
    QelGeometricObjectsInputError(QelErrorNotOfEdge)
        .SetParameters(1, curve ? "Limits" : "Curve")
        .Explain(curve ? "Limits: the curve has no length" : "Curve: missing")
        .Throw("QelIntCurveKvo", __LINE__);
  return limits;
}

// Planes come before cylinders, and these before everything else; a surface of the kind itself comes before
// one that only has its shape.
int GetRank(const QelPCurve& curve) {
  // The ranks are 0 for a plane, 1 for the shape of one, 2 for a cylinder, 3 for the shape of one,
  // and 4 for the rest, also for a p-curve without support.
  const QelSurface* const support = curve.GetSupport();
  const QelSurface* const shape = support ? support->GetGeometricRep() : nullptr;
  int rank = 0;
  for (const QelGeometricType kind : {QelPlane::TypeCode, QelCylinder::TypeCode}) {
    for (const QelSurface* const surface : {support, shape}) {
      if (surface && surface->IsATypeOf(kind)) return rank;
      ++rank;
    }
  }
  return rank;
}

}  // namespace

void QelIntCurveKvo::Set(QelPCurve* first, QelPCurve* second) {
  QelPCurve *reference = QelOwnInterface(first), *other = QelOwnInterface(second);
  QelCheckPointer(reference, "Curve pointer");
  QelCrvLimits limits = CheckPCurve(reference), otherLimits = CheckPCurve(other);
  const QelCurve* const kept = FindKeptReference({reference, other});
  // A reference that has to be kept wins over the ranks. Otherwise a first curve on a cylinder (2)
  // gives way to a second on a plane (0), while equal ranks leave the order as given.
  if (kept ? kept != reference : GetRank(*other) < GetRank(*reference)) {
    std::swap(reference, other);
    // The limits must change places with their curves, as the linear map pairs them.
    std::swap(limits, otherLimits);
  }
  Maps maps;
  maps.emplace_back(MakeLinearMap(reference, limits, other, otherLimits));
  Define(std::move(maps), limits, 0.0, "IntCurve::Set");
}

void QelIntCurveKvo::RunCleanerRules() const {
  QelEdgeCurveRefKvo::RunCleanerRules();
  QelKvoCleanerRun(GetInterface(), 550);
}

QelCurve* QelIntCurveKvo::GetOtherCurve(const QelCurve* curve) const {
  if (GetMaps().empty()) return QelNoObject();
  QelCurve* const other = GetMaps().front()->GetCurve();
  if (curve == GetRefCurve()) return other;
  // The test for null matters when the table has a single curve: the other one is null then, and a
  // null argument would match it.
  return curve && curve == other ? GetRefCurve() : nullptr;
}

// --- Queries

bool QelIntCurveKvo::IsBetweenSplines() const {
  const QelCurve* const other = GetMaps().empty() ? nullptr : GetMaps().front()->GetCurve();
  return other && other->IsATypeOf(QelPSpline::TypeCode) && GetRefCurve()->IsATypeOf(QelPSpline::TypeCode);
}

unsigned QelIntCurveKvo::QueryLimitsManagement(QelCrvLimits* limits) const {
  const unsigned answer = QelEdgeCurveRefKvo::QueryLimitsManagement(limits);
  return IsBetweenSplines() ? answer | QelLimitsWantRequest : answer;
}

// Splines can be cut at their knots only. When both curves keep what the edge needs, and nothing more, all is
// well.
void QelIntCurveKvo::DoLimitsRequest(QelKvoLimitsRequest request, QelKvoQueryManager& manager) {
  if (request != QelKvoAskLimits || GetMaps().size() != 1 || !IsBetweenSplines()) return;
  const QelCurve* const own = GetOwnCurve();
  if (!own) return QelKvonull();
  const auto rangeOf = [&](const QelCurve* curve) -> std::pair<double, double> {
    QelCrvLimits limits;
    // Without recorded limits the range is NaN, which fails each comparison below and so leads to
    // a request.
    if (!manager.GetRecordedCurveLimits(curve, limits)) return {NAN, NAN};
    // Both ends are carried over to the edge's parameters, where the ranges can be compared. A
    // curve that runs against the edge may give 10 and 2, which become 2 and 10.
    QelCrvParam low, high;
    GetEquivalentPoint(limits.GetLow(), curve, own, low);
    GetEquivalentPoint(limits.GetHigh(), curve, own, high);
    return std::minmax({low.GetParam(), high.GetParam()});  // the curve can run against the edge
  };
  const auto [low, high] = rangeOf(own);
  const QelTolerance& tolerance = GetToleranceObject();
  // The margin grows with the size of the parameters: for 2 and 10 it is 12 plus the scale, times
  // the relative tolerance.
  const double margin = (std::abs(low) + tolerance.GetScale() + std::abs(high)) * tolerance.GetRelative();
  for (const QelCurve* const curve : {GetRefCurve(), GetMaps().front()->GetCurve()}) {
    const auto [start, end] = rangeOf(curve);
    // Written as a negated "within", since NaN would slip through a test for "greater than". One
    // request for the edge is enough, so the first curve that differs ends the loop.
    if (!(std::abs(start - low) <= margin && std::abs(end - high) <= margin))
      return manager.AddLimitsRequest(QelKvoAskLimits, own);
  }
}
