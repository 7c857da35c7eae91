/*
 * Passes the reads and writes of both descriptions of the line, coefficients and two points, to
 * QelUnavailable.
 */
#include "platform/interfaces/QelLinearLaw.h"

#include "platform/interfaces/QelUnavailable.h"

void QelLinearLaw::GetCoefficients(double& a, double& b) const {
  QelUnavailable("QelLinearLaw::GetCoefficients", a, b);
}

void QelLinearLaw::SetCoefficients(double a, double b) {
  QelUnavailable("QelLinearLaw::SetCoefficients", a, b);
}

void QelLinearLaw::GetDefinition(double& t1, double& v1, double& t2, double& v2) const {
  QelUnavailable("QelLinearLaw::GetDefinition", t1, v1, t2, v2);
}

// Parameters and values alternate: 0, 1, 2, 5 names the points (0, 1) and (2, 5).
void QelLinearLaw::Set(double t1, double v1, double t2, double v2) {
  QelUnavailable("QelLinearLaw::Set", t1, v1, t2, v2);
}
