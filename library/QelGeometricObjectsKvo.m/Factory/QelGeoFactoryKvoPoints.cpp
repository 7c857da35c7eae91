#include "library/KvoGeoTopo.m/Points/QelMacroPointKvo.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/PointKvo.m/Points/QelCartesianPointKvo.h"
#include "library/PointKvo.m/Points/QelPointOnCurveKvo.h"
#include "library/PointKvo.m/Points/QelPointOnSurfaceKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"

QelCartesianPoint* QelGeoFactoryKvo::CreateCartesianPointBasic(double x, double y, double z) {
  return Create<QelCartesianPointKvo>([&](QelCartesianPointKvo& point) { point.Set({x, y, z}); });
}

QelPointOnCurve* QelGeoFactoryKvo::CreatePointOnCurveBasic(const QelCrvParam& param, QelCurve* curve) {
  return Create<QelPointOnCurveKvo>([&](QelPointOnCurveKvo& point) { point.Set(param, curve); });
}

QelPointOnSurface* QelGeoFactoryKvo::CreatePointOnSurfaceBasic(const QelSurParam& param,
                                                               QelSurface* surface) {
  return Create<QelPointOnSurfaceKvo>([&](QelPointOnSurfaceKvo& point) { point.Set(param, surface); });
}

QelPointOnEdgeCurve* QelGeoFactoryKvo::CreatePointOnEdgeCurveBasic(int n, QelCurve** curves,
                                                                   QelCrvParam* params, QelCurve* edgeCurve) {
  return Create<QelPointOnEdgeCurveKvo>(
      [&](QelPointOnEdgeCurveKvo& point) { point.Set(n, curves, params, edgeCurve); });
}

QelMacroPoint* QelGeoFactoryKvo::CreateMacroPointBasic() {
  return Create<QelMacroPointKvo>([](QelMacroPointKvo&) {});
}
