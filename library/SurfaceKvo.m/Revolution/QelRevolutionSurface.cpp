#include "platform/interfaces/QelRevolutionSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/mathematics/QelMathAxis.h"

QelCurve* QelRevolutionSurface::GetProfile(QelCrvLimits& limits) const {
  QelUnavailable("QelRevolutionSurface::GetProfile", limits);
}

QelCurve* QelRevolutionSurface::GetProfileCurve() const {
  QelUnavailable("QelRevolutionSurface::GetProfileCurve");
}

void QelRevolutionSurface::GetProfileLimits(const QelSurLimits& limits, QelCrvLimits& profileLimits) const {
  QelUnavailable("QelRevolutionSurface::GetProfileLimits", limits, profileLimits);
}

void QelRevolutionSurface::GetULimits(QelCrvLimits& limits) const {
  QelUnavailable("QelRevolutionSurface::GetULimits", limits);
}

QelMathAxis QelRevolutionSurface::GetAxis() const { QelUnavailable("QelRevolutionSurface::GetAxis"); }

void QelRevolutionSurface::GetAxis(QelMathAxis& axis) const {
  QelUnavailable("QelRevolutionSurface::GetAxis", axis);
}

void QelRevolutionSurface::GetAxis(QelMathPoint& origin, QelMathVector& first, QelMathVector& second,
                                   QelMathVector& third) const {
  QelUnavailable("QelRevolutionSurface::GetAxis", origin, first, second, third);
}

double QelRevolutionSurface::GetStartAngle() const { QelUnavailable("QelRevolutionSurface::GetStartAngle"); }

double QelRevolutionSurface::GetEndAngle() const { QelUnavailable("QelRevolutionSurface::GetEndAngle"); }

void QelRevolutionSurface::Set(QelCurve* profile, const QelCrvLimits& limits, const QelMathAxis& axis,
                               const double& startAngle, const double& endAngle) {
  QelUnavailable("QelRevolutionSurface::Set", profile, limits, axis, startAngle, endAngle);
}

void QelRevolutionSurface::UpdateCache() { QelUnavailable("QelRevolutionSurface::UpdateCache"); }

void QelRevolutionSurface::SetProfile(QelCurve* profile) {
  QelUnavailable("QelRevolutionSurface::SetProfile", profile);
}

void QelRevolutionSurface::SetAxis(const QelMathAxis& axis) {
  QelUnavailable("QelRevolutionSurface::SetAxis", axis);
}

void QelRevolutionSurface::SetStartAngle(double angle) {
  QelUnavailable("QelRevolutionSurface::SetStartAngle", angle);
}

void QelRevolutionSurface::SetEndAngle(double angle) {
  QelUnavailable("QelRevolutionSurface::SetEndAngle", angle);
}

void QelRevolutionSurface::SetMeanAngle(double angle) {
  QelUnavailable("QelRevolutionSurface::SetMeanAngle", angle);
}

void QelRevolutionSurface::ScaleVParameter(double factor) {
  QelUnavailable("QelRevolutionSurface::ScaleVParameter", factor);
}
