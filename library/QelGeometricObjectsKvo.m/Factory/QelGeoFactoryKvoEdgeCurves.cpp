#include "library/KvoGeoTopo.m/EdgeCurves/QelContactCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelIntCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelMergedCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelSimCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(QelPCurve* first, QelPCurve* second) {
  return Create<QelIntCurveKvo>([&](QelIntCurveKvo& curve) { curve.Set(first, second); });
}

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(int n, QelMapX* maps[], double gap) {
  return Create<QelIntCurveKvo>([&](QelIntCurveKvo& curve) { curve.SetMapX(n, maps, gap); });
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(const QelListPtrQelCurve& curves,
                                                   const QelListPtrQelCrvLimits& limits,
                                                   const QelRawCollint& orientations, double gap) {
  return Create<QelSimCurveKvo>([&](QelSimCurveKvo& curve) { curve.Set(curves, limits, orientations, gap); });
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(int n, QelMapX* maps[], double gap) {
  return Create<QelSimCurveKvo>([&](QelSimCurveKvo& curve) { curve.SetMapX(n, maps, gap); });
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(int n, QelMapX* maps[], double gap) {
  return Create<QelMergedCurveKvo>([&](QelMergedCurveKvo& curve) { curve.SetMapX(n, maps, gap); });
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits) {
  return Create<QelMergedCurveKvo>(
      [&](QelMergedCurveKvo& curve) { curve.Set(first, firstLimits, second, secondLimits); });
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits,
                                                         const QelMathSetOfPointsND& couples, double gap) {
  return Create<QelMergedCurveKvo>([&](QelMergedCurveKvo& curve) {
    curve.SetWithPointsBuffer(first, firstLimits, second, secondLimits, couples, gap);
  });
}

QelContactCurve* QelGeoFactoryKvo::CreateContactCurveBasic(QelCurve* edgeCurve, QelSurface* surface) {
  return Create<QelContactCurveKvo>([&](QelContactCurveKvo& curve) { curve.Set(edgeCurve, surface); });
}
