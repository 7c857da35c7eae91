/*
 * Hands the request for the two boundary curves on to the implementation, which creates them in
 * the factory.
 */
#include "platform/interfaces/QelRuledSurface.h"

#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceKvo.h"

void QelRuledSurface::GetCurves(QelGeoFactory* factory, QelCurve*& a, double& vA, QelCurve*& b,
                                double& vB) const {
  Impl<QelRuledSurfaceKvo>().GetCurves(factory, a, vA, b, vB);
}
