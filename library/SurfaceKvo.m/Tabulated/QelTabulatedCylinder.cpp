#include "platform/interfaces/QelTabulatedCylinder.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/mathematics/QelMathDirection.h"

QelCurve* QelTabulatedCylinder::GetCurve(QelCrvLimits& limits) const {
  QelUnavailable("QelTabulatedCylinder::GetCurve", limits);
}

QelCurve* QelTabulatedCylinder::GetProfileCurve() const {
  QelUnavailable("QelTabulatedCylinder::GetProfileCurve");
}

void QelTabulatedCylinder::GetCurveLimits(QelCrvLimits& limits) const {
  QelUnavailable("QelTabulatedCylinder::GetCurveLimits", limits);
}

QelMathDirection QelTabulatedCylinder::GetDirection() const {
  QelMathDirection result;
  GetDirection(result);
  return result;
}

void QelTabulatedCylinder::GetDirection(QelMathDirection& direction) const {
  QelUnavailable("QelTabulatedCylinder::GetDirection", direction);
}

double QelTabulatedCylinder::GetStart() const { QelUnavailable("QelTabulatedCylinder::GetStart"); }

double QelTabulatedCylinder::GetEnd() const { QelUnavailable("QelTabulatedCylinder::GetEnd"); }

void QelTabulatedCylinder::Set(QelCurve* profile, const QelCrvLimits& limits,
                               const QelMathDirection& direction, double start, double end) {
  QelUnavailable("QelTabulatedCylinder::Set", profile, limits, direction, start, end);
}

void QelTabulatedCylinder::UpdateOptionalData() {
  QelUnavailable("QelTabulatedCylinder::UpdateOptionalData");
}

void QelTabulatedCylinder::SetCurve(QelCurve* profile) {
  QelUnavailable("QelTabulatedCylinder::SetCurve", profile);
}

void QelTabulatedCylinder::SetDirection(const QelMathDirection& direction) {
  QelUnavailable("QelTabulatedCylinder::SetDirection", direction);
}

void QelTabulatedCylinder::SetStart(double start) { QelUnavailable("QelTabulatedCylinder::SetStart", start); }

void QelTabulatedCylinder::SetEnd(double end) { QelUnavailable("QelTabulatedCylinder::SetEnd", end); }
