/*
 * Passes the calls of the public interface on to QelGenericRuledSurfaceKvo, which holds the data
 * and makes the checks. Nothing is stored or tested on the way, so errors and answers come
 * straight from there.
 */
#include "platform/interfaces/QelGenericRuledSurface.h"

#include "library/SurfaceKvo.m/GenericRuled/QelGenericRuledSurfaceKvo.h"

void QelGenericRuledSurface::GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& points,
                                                 QelMathSetOfPointsND& tangents,
                                                 QelMathSetOfPointsND& seconds) const {
  Impl<QelGenericRuledSurfaceKvo>().GetDefinitionPoints(params, points, tangents, seconds);
}

// A range that is reversed or shorter than a tiny length is ignored without an error;
// GetOriginalVRange tells whether the new one was taken.
void QelGenericRuledSurface::SetVRange(double start, double end) {
  Impl<QelGenericRuledSurfaceKvo>().SetVRange(start, end);
}

void QelGenericRuledSurface::GetOriginalVRange(double& start, double& end) const {
  Impl<QelGenericRuledSurfaceKvo>().GetOriginalVRange(start, end);
}

// Offsets 0 and 3 suit sets laid out as GetDefinitionPoints fills them.
void QelGenericRuledSurface::Extrapolation(const QelMathSetOfPointsND* params,
                                           const QelMathSetOfPointsND* points,
                                           const QelMathSetOfPointsND* tangents,
                                           const QelMathSetOfPointsND* seconds, int offsetT1, int offsetT2) {
  Impl<QelGenericRuledSurfaceKvo>().Extrapolation(params, points, tangents, seconds, offsetT1, offsetT2);
}

bool QelGenericRuledSurface::Unextrapol(const QelSurLimits& limits, int splitOption) {
  return Impl<QelGenericRuledSurfaceKvo>().Unextrapol(limits, splitOption);
}
