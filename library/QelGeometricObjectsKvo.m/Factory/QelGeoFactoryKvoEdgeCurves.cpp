#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(QelPCurve* first, QelPCurve* second) {
  QelUnavailable("CreateIntCurveBasic", first, second);
}

QelIntCurve* QelGeoFactoryKvo::CreateIntCurveBasic(int n, QelMapX* maps[], double gap) {
  QelUnavailable("CreateIntCurveBasic", n, maps, gap);
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(const QelListPtrQelCurve& curves,
                                                   const QelListPtrQelCrvLimits& limits,
                                                   const QelRawCollint& orientations, double gap) {
  QelUnavailable("CreateSimCurveBasic", curves, limits, orientations, gap);
}

QelSimCurve* QelGeoFactoryKvo::CreateSimCurveBasic(int n, QelMapX* maps[], double gap) {
  QelUnavailable("CreateSimCurveBasic", n, maps, gap);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(int n, QelMapX* maps[], double gap) {
  QelUnavailable("CreateMergedCurveBasic", n, maps, gap);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits) {
  QelUnavailable("CreateMergedCurveBasic", first, firstLimits, second, secondLimits);
}

QelMergedCurve* QelGeoFactoryKvo::CreateMergedCurveBasic(QelCurve* first, const QelCrvLimits& firstLimits,
                                                         QelCurve* second, const QelCrvLimits& secondLimits,
                                                         const QelMathSetOfPointsND& couples, double gap) {
  QelUnavailable("CreateMergedCurveBasic", first, firstLimits, second, secondLimits, couples, gap);
}

QelContactCurve* QelGeoFactoryKvo::CreateContactCurveBasic(QelCurve* edgeCurve, QelSurface* surface) {
  QelUnavailable("CreateContactCurveBasic", edgeCurve, surface);
}
