#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "platform/interfaces/QelUnavailable.h"

QelCartesianPoint* QelGeoFactoryKvo::CreateCartesianPointBasic(double x, double y, double z) {
  QelUnavailable("CreateCartesianPointBasic", x, y, z);
}

QelPointOnCurve* QelGeoFactoryKvo::CreatePointOnCurveBasic(const QelCrvParam& param, QelCurve* curve) {
  QelUnavailable("CreatePointOnCurveBasic", param, curve);
}

QelPointOnSurface* QelGeoFactoryKvo::CreatePointOnSurfaceBasic(const QelSurParam& param,
                                                               QelSurface* surface) {
  QelUnavailable("CreatePointOnSurfaceBasic", param, surface);
}

QelPointOnEdgeCurve* QelGeoFactoryKvo::CreatePointOnEdgeCurveBasic(int n, QelCurve** curves,
                                                                   QelCrvParam* params, QelCurve* edgeCurve) {
  QelUnavailable("CreatePointOnEdgeCurveBasic", n, curves, params, edgeCurve);
}

QelMacroPoint* QelGeoFactoryKvo::CreateMacroPointBasic() { QelUnavailable("CreateMacroPointBasic"); }
