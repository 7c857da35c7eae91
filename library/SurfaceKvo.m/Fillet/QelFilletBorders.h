#pragma once

#include "library/SurfaceKvo.m/SpecSurfaces/QelBorders.h"

class QelFilletSurfaceKvo;

// Makes the borders in the given factory, as curves or points of the fillet. The bounds are values of u on
// generic fillets and circular sweeps, else parameters on the contact. One that holds a cone needs all four:
// of a part of a cone nothing else tells where it begins.
QEL_EXPORT void QelCreateFilletBorders(const QelFilletSurfaceKvo& fillet, QelGeoFactory* factory,
                                       const QelBorderRequest& request);
