#include "platform/interfaces/QelGenericRuledSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelGenericRuledSurface::GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& points,
                                                 QelMathSetOfPointsND& tangents,
                                                 QelMathSetOfPointsND& seconds) const {
  QelUnavailable("QelGenericRuledSurface::GetDefinitionPoints", params, points, tangents, seconds);
}

void QelGenericRuledSurface::SetVRange(double start, double end) {
  QelUnavailable("QelGenericRuledSurface::SetVRange", start, end);
}

void QelGenericRuledSurface::GetOriginalVRange(double& start, double& end) const {
  QelUnavailable("QelGenericRuledSurface::GetOriginalVRange", start, end);
}

void QelGenericRuledSurface::Extrapolation(const QelMathSetOfPointsND* params,
                                           const QelMathSetOfPointsND* points,
                                           const QelMathSetOfPointsND* tangents,
                                           const QelMathSetOfPointsND* seconds, int offsetT1, int offsetT2) {
  QelUnavailable("QelGenericRuledSurface::Extrapolation", params, points, tangents, seconds, offsetT1,
                 offsetT2);
}

bool QelGenericRuledSurface::Unextrapol(const QelSurLimits& limits, int splitOption) {
  QelUnavailable("QelGenericRuledSurface::Unextrapol", limits, splitOption);
}
