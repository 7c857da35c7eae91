/*
 * Builds the map for a projection along a direction: the base receives the couples and all that
 * concerns the two curves, while the direction is only stored beside them as given, neither
 * normalised nor checked for zero length.
 */
#include "platform/objects/QelProjectCrvSurMapX.h"

QelProjectInDirectionCrvSurMapX::QelProjectInDirectionCrvSurMapX(const QelCurve* reference,
                                                                 const QelCrvLimits& limits,
                                                                 const QelCurve* curve,
                                                                 const QelCrvLimits& curveLimits, double gap,
                                                                 const QelMathSetOfPointsND* couples,
                                                                 short direct, const QelMathVector& direction)
    : QelSetOfPointsMapX(reference, limits, curve, curveLimits, gap, couples, direct),
      _direction(direction) {}
