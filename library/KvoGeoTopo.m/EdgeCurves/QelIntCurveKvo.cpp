#include "library/KvoGeoTopo.m/EdgeCurves/QelIntCurveKvo.h"

#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/objects/QelKvoCleaner.h"

QEL_KVO_CLASS_ENTRY(QelIntCurve, QelIntCurveKvo)

namespace {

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
  if (GetRank(*other) < GetRank(*reference)) {
    std::swap(reference, other);
    std::swap(limits, otherLimits);
  }
  Maps maps;
  maps.emplace_back(MakeLinearMap(reference, limits, other, otherLimits));
  Define(std::move(maps), limits, 0.0, "IntCurve::Set");
  if (IsInserted()) QelKvoCleanerRun(GetInterface(), 550);
}

QelCurve* QelIntCurveKvo::GetOtherCurve(const QelCurve* curve) const {
  if (GetMaps().empty()) return QelNoObject();
  QelCurve* const other = GetMaps().front()->GetCurve();
  if (curve == GetRefCurve()) return other;
  return curve && curve == other ? GetRefCurve() : nullptr;
}
