#include "platform/interfaces/QelRuledSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelRuledSurface::GetCurves(QelGeoFactory* factory, QelCurve*& a, double& vA, QelCurve*& b,
                                double& vB) const {
  QelUnavailable("QelRuledSurface::GetCurves", factory, a, vA, b, vB);
}
