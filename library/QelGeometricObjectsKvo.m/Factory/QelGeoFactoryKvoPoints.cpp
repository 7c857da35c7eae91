/*
 * Creates point objects: free ones from coordinates, and ones placed by parameters on a curve, a
 * surface or an edge curve. Each public call goes through Of(*this) to a Basic method, which has
 * Create supply the concrete point and fill it in a lambda. The macro point is the exception, as
 * it is given no data.
 */
#include "library/KvoGeoTopo.m/Points/QelMacroPointKvo.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/PointKvo.m/Points/QelCartesianPointKvo.h"
#include "library/PointKvo.m/Points/QelPointOnCurveKvo.h"
#include "library/PointKvo.m/Points/QelPointOnSurfaceKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"

QelCartesianPoint* QelGeoFactory::CreateCartesianPoint(double x, double y, double z) {
  return QelGeoFactoryKvo::Of(*this).CreateCartesianPointBasic(x, y, z);
}

QelCartesianPoint* QelGeoFactoryKvo::CreateCartesianPointBasic(double x, double y, double z) {
  // The braces build the single argument of Set from three numbers, so order counts: 1, 2, 3 gives
  // x = 1, y = 2, z = 3.
  return Create<QelCartesianPointKvo>([&](QelCartesianPointKvo& point) { point.Set({x, y, z}); });
}

QelPointOnCurve* QelGeoFactory::CreatePointOnCurve(const QelCrvParam& param, QelCurve* curve) {
  return QelGeoFactoryKvo::Of(*this).CreatePointOnCurveBasic(param, curve);
}

QelPointOnCurve* QelGeoFactoryKvo::CreatePointOnCurveBasic(const QelCrvParam& param, QelCurve* curve) {
  return Create<QelPointOnCurveKvo>([&](QelPointOnCurveKvo& point) { point.Set(param, curve); });
}

QelPointOnSurface* QelGeoFactory::CreatePointOnSurface(const QelSurParam& param, QelSurface* surface) {
  return QelGeoFactoryKvo::Of(*this).CreatePointOnSurfaceBasic(param, surface);
}

QelPointOnSurface* QelGeoFactoryKvo::CreatePointOnSurfaceBasic(const QelSurParam& param,
                                                               QelSurface* surface) {
  return Create<QelPointOnSurfaceKvo>([&](QelPointOnSurfaceKvo& point) { point.Set(param, surface); });
}

// The curves and params arrays are parallel and share the one count n, so both need to fit it. The
// edge curve is passed apart from the array.
QelPointOnEdgeCurve* QelGeoFactory::CreatePointOnEdgeCurve(int n, QelCurve** curves, QelCrvParam* params,
                                                           QelCurve* edgeCurve) {
  return QelGeoFactoryKvo::Of(*this).CreatePointOnEdgeCurveBasic(n, curves, params, edgeCurve);
}

QelPointOnEdgeCurve* QelGeoFactoryKvo::CreatePointOnEdgeCurveBasic(int n, QelCurve** curves,
                                                                   QelCrvParam* params, QelCurve* edgeCurve) {
  return Create<QelPointOnEdgeCurveKvo>(
      [&](QelPointOnEdgeCurveKvo& point) { point.Set(n, curves, params, edgeCurve); });
}

QelMacroPoint* QelGeoFactory::CreateMacroPoint() {
  return QelGeoFactoryKvo::Of(*this).CreateMacroPointBasic();
}

QelMacroPoint* QelGeoFactoryKvo::CreateMacroPointBasic() {
  // The empty lambda captures nothing and leaves the point just as Create made it.
  return Create<QelMacroPointKvo>([](QelMacroPointKvo&) {});
}
