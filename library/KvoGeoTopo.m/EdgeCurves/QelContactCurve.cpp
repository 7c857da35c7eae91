/*
 * Forwards the contact curve's surface access to the implementation object, with no checks of its
 * own.
 */
#include "platform/interfaces/QelContactCurve.h"

#include "library/KvoGeoTopo.m/EdgeCurves/QelContactCurveKvo.h"

void QelContactCurve::SetSurface(QelSurface* surface) { Impl<QelContactCurveKvo>().SetSurface(surface); }

QelSurface* QelContactCurve::GetSurface() const { return Impl<QelContactCurveKvo>().GetSurface(); }
