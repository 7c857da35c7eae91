#include "platform/interfaces/QelPParabola.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelPParabola::Set(const QelMathAxis2D& axis, const double* focal, const double* limits,
                       QelSurface* support) {
  QelUnavailable("QelPParabola::Set", axis, focal, limits, support);
}

void QelPParabola::GetAxis(QelMathAxis2D& axis) const { QelUnavailable("QelPParabola::GetAxis", axis); }

double QelPParabola::GetFocalParameter() const { QelUnavailable("QelPParabola::GetFocalParameter"); }

void QelPParabola::GetNaturalLimits(double& start, double& end) const {
  QelUnavailable("QelPParabola::GetNaturalLimits", start, end);
}

void QelPParabola::SetAxis(const QelMathAxis2D& axis) { QelUnavailable("QelPParabola::SetAxis", axis); }

void QelPParabola::SetFocalParameter(double focal) {
  QelUnavailable("QelPParabola::SetFocalParameter", focal);
}

void QelPParabola::SetNaturalLimits(double start, double end) {
  QelUnavailable("QelPParabola::SetNaturalLimits", start, end);
}
