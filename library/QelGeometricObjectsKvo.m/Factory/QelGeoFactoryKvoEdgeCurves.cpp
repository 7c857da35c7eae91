#include <algorithm>

#include "library/KvoGeoTopo.m/EdgeCurves/QelIntCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvLimits.h"

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(QelPCurve* first, QelPCurve* second) {
  return Create<QelIntCurveKvo>([&](QelIntCurveKvo& curve) { curve.Set(first, second); });
}

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(int n, QelMapX* maps[], double gap) {
  return Create<QelIntCurveKvo>([&](QelIntCurveKvo& curve) { curve.SetMapX(n, maps, gap); });
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(const QelListPtrQelCurve& curves,
                                                   const QelListPtrQelCrvLimits& limits,
                                                   const QelRawCollint& orientations, double gap) {
  const int n = std::max({curves.Size(), limits.Size(), orientations.Size()});
  QelCheckCount(curves.Size(), n, "Number of Curves");
  QelCheckCount(limits.Size(), n, "Number of Limits");
  QelCheckCount(orientations.Size(), n, "Number of Orientations");
  for (int i = 1; i <= n; ++i) {
    QelCheckPointer(curves[i], "Curve pointer");
    const QelCrvLimits* const range = limits[i];
    if (n > 1) QelCheckPointer(range, "Limits");
    if (range) QelCheckOptionalLimits(*range);
    QelCheckOrientation(orientations[i]);
  }
  QelCheckNumber(gap, "Gap");
  QelUnavailable("CreateSimCurveBasic", curves, limits, orientations, gap);
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(int n, QelMapX* maps[], double gap) {
  QelCheckMaps(n, maps, gap);
  QelUnavailable("CreateSimCurveBasic", n, maps, gap);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(int n, QelMapX* maps[], double gap) {
  QelCheckMaps(n, maps, gap);
  QelUnavailable("CreateMergedCurveBasic", n, maps, gap);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits) {
  QelCheckPointer(first, "First Curve");
  QelCheckOptionalLimits(firstLimits);
  QelCheckOptionalLimits(secondLimits);
  QelUnavailable("CreateMergedCurveBasic", first, firstLimits, second, secondLimits);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits,
                                                         const QelMathSetOfPointsND& couples, double gap) {
  QelCheckPointer(first, "First Curve");
  QelCheckPointer(second, "Second Curve");
  QelCheckOptionalLimits(firstLimits);
  QelCheckOptionalLimits(secondLimits);
  QelCheckSet(&couples);
  QelCheckNumber(gap, "Gap");
  QelUnavailable("CreateMergedCurveBasic", first, firstLimits, second, secondLimits, couples, gap);
}

QelContactCurve* QelGeoFactoryKvo::CreateContactCurveBasic(QelCurve* edgeCurve, QelSurface* surface) {
  QelCheckPointer(edgeCurve, "Curve pointer");
  QelCheckPointer(surface, "Surface pointer");
  if (!edgeCurve->IsATypeOf(QelEdgeCurve::TypeCode))
    QelGeometricObjectsInputError(0x2000E)
        .SetParameters(2, edgeCurve->IsA(), QelEdgeCurve::ClassName())
        .Throw("QelGeoFactoryKvo", __LINE__);
  QelUnavailable("CreateContactCurveBasic", edgeCurve, surface);
}
