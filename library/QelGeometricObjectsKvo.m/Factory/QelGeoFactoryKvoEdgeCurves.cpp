#include "library/KvoGeoTopo.m/EdgeCurves/QelContactCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelIntCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelMergedCurveKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelSimCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"

QelIntCurve* QelGeoFactory::CreateIntCurve(QelPCurve* first, QelPCurve* second) {
  return QelGeoFactoryKvo::Of(*this).CreateIntCurveBasic(first, second);
}

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(QelPCurve* first, QelPCurve* second) {
  return Create<QelIntCurveKvo>([&](QelIntCurveKvo& curve) { curve.Set(first, second); });
}

QelIntCurve* QelGeoFactory::CreateIntCurve(int n, QelMapX* maps[], double gap) {
  return QelGeoFactoryKvo::Of(*this).CreateIntCurveBasic(n, maps, gap);
}

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(int n, QelMapX* maps[], double gap) {
  return Create<QelIntCurveKvo>([&](QelIntCurveKvo& curve) { curve.SetMapX(n, maps, gap); });
}

QelSimCurve* QelGeoFactory::CreateSimCurve(const QelListPtrQelCurve& curves,
                                           const QelListPtrQelCrvLimits& limits,
                                           const QelRawCollint& orientations, double gap) {
  return QelGeoFactoryKvo::Of(*this).CreateSimCurveBasic(curves, limits, orientations, gap);
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(const QelListPtrQelCurve& curves,
                                                   const QelListPtrQelCrvLimits& limits,
                                                   const QelRawCollint& orientations, double gap) {
  return Create<QelSimCurveKvo>([&](QelSimCurveKvo& curve) { curve.Set(curves, limits, orientations, gap); });
}

QelSimCurve* QelGeoFactory::CreateSimCurve(int n, QelMapX* maps[], double gap) {
  return QelGeoFactoryKvo::Of(*this).CreateSimCurveBasic(n, maps, gap);
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(int n, QelMapX* maps[], double gap) {
  return Create<QelSimCurveKvo>([&](QelSimCurveKvo& curve) { curve.SetMapX(n, maps, gap); });
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(int n, QelMapX* maps[], double gap) {
  return QelGeoFactoryKvo::Of(*this).CreateMergedCurveBasic(n, maps, gap);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(int n, QelMapX* maps[], double gap) {
  return Create<QelMergedCurveKvo>([&](QelMergedCurveKvo& curve) { curve.SetMapX(n, maps, gap); });
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits) {
  return QelGeoFactoryKvo::Of(*this).CreateMergedCurveBasic(first, firstLimits, second, secondLimits);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits) {
  return Create<QelMergedCurveKvo>(
      [&](QelMergedCurveKvo& curve) { curve.Set(first, firstLimits, second, secondLimits); });
}

QelMergedCurve* QelGeoFactory::CreateMergedCurve(QelCurve* first, const QelCrvLimits& firstLimits,
                                                 QelCurve* second, const QelCrvLimits& secondLimits,
                                                 const QelMathSetOfPointsND& couples, double gap) {
  return QelGeoFactoryKvo::Of(*this).CreateMergedCurveBasic(first, firstLimits, second, secondLimits, couples,
                                                            gap);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits,
                                                         const QelMathSetOfPointsND& couples, double gap) {
  return Create<QelMergedCurveKvo>([&](QelMergedCurveKvo& curve) {
    curve.SetWithPointsBuffer(first, firstLimits, second, secondLimits, couples, gap);
  });
}

QelContactCurve* QelGeoFactoryProtected::CreateContactCurve(QelCurve* edgeCurve, QelSurface* surface) {
  return QelGeoFactoryKvo::Of(*this).CreateContactCurveBasic(edgeCurve, surface);
}

QelContactCurve* QelGeoFactoryKvo::CreateContactCurveBasic(QelCurve* edgeCurve, QelSurface* surface) {
  return Create<QelContactCurveKvo>([&](QelContactCurveKvo& curve) { curve.Set(edgeCurve, surface); });
}
