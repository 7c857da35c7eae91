#include "platform/interfaces/QelPHyperbola.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelPHyperbola::Set(const QelMathAxis2D& axis, const double& a, const double& b, const double* limits,
                        QelSurface* support) {
  QelUnavailable("QelPHyperbola::Set", axis, a, b, limits, support);
}

void QelPHyperbola::GetAxis(QelMathAxis2D& axis) const { QelUnavailable("QelPHyperbola::GetAxis", axis); }

void QelPHyperbola::GetParameters(double& a, double& b) const {
  QelUnavailable("QelPHyperbola::GetParameters", a, b);
}

void QelPHyperbola::GetNaturalLimits(double& start, double& end) const {
  QelUnavailable("QelPHyperbola::GetNaturalLimits", start, end);
}

void QelPHyperbola::SetAxis(const QelMathAxis2D& axis) { QelUnavailable("QelPHyperbola::SetAxis", axis); }

void QelPHyperbola::SetParameters(const double& a, const double& b) {
  QelUnavailable("QelPHyperbola::SetParameters", a, b);
}

void QelPHyperbola::SetNaturalLimits(const double& start, const double& end) {
  QelUnavailable("QelPHyperbola::SetNaturalLimits", start, end);
}
