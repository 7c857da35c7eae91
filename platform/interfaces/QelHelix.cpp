/*
 * Passes each call to QelUnavailable, along with the method's qualified name and the arguments it
 * got. The bodies compute nothing, assign no output argument and touch no member themselves, so
 * what a caller sees depends on QelUnavailable alone. They don't build on each other, and no order
 * of calls matters here.
 */
#include "platform/interfaces/QelHelix.h"

#include "platform/interfaces/QelUnavailable.h"

void QelHelix::GetAxis(QelMathLine& axis) const { QelUnavailable("QelHelix::GetAxis", axis); }

void QelHelix::GetStartingPoint(QelMathPoint& point) const {
  QelUnavailable("QelHelix::GetStartingPoint", point);
}

// Without a return statement, control must not come back from QelUnavailable: running off the end
// of a function that returns double is undefined behaviour. The same holds for the other methods
// with a result.
double QelHelix::GetPitch() const { QelUnavailable("QelHelix::GetPitch"); }

double QelHelix::GetRadiusEvolution() const { QelUnavailable("QelHelix::GetRadiusEvolution"); }

double QelHelix::GetStartAngle() const { QelUnavailable("QelHelix::GetStartAngle"); }

double QelHelix::GetEndAngle() const { QelUnavailable("QelHelix::GetEndAngle"); }

int QelHelix::GetTrigonometricOrientation() const { QelUnavailable("QelHelix::GetTrigonometricOrientation"); }

// The law is a reference to the caller's own pointer, and this body stores no null in it.
void QelHelix::GetRadiusLaw(QelLaw*& law) const { QelUnavailable("QelHelix::GetRadiusLaw", law); }

void QelHelix::GetZLaw(QelLaw*& law) const { QelUnavailable("QelHelix::GetZLaw", law); }

void QelHelix::GetThetaLaw(QelLaw*& law) const { QelUnavailable("QelHelix::GetThetaLaw", law); }

double QelHelix::GetTheta0() const { QelUnavailable("QelHelix::GetTheta0"); }

void QelHelix::GetAngleAtParam(const QelCrvParam& param, double& angle) const {
  QelUnavailable("QelHelix::GetAngleAtParam", param, angle);
}

void QelHelix::GetParameterFromAngle(double angle, QelCrvParam& param) const {
  QelUnavailable("QelHelix::GetParameterFromAngle", angle, param);
}

void QelHelix::GetZAtParam(const QelCrvParam& param, double& z) const {
  QelUnavailable("QelHelix::GetZAtParam", param, z);
}

void QelHelix::GetParameterFromZ(double z, QelCrvParam& param) const {
  QelUnavailable("QelHelix::GetParameterFromZ", z, param);
}

// Both overloads of Set pass the same name, so only the arguments tell them apart: eleven here,
// seven in the other.
void QelHelix::Set(const QelMathPoint& center, const QelMathVector& unitZ, const QelMathVector& unitU,
                   double ratioU, double ratioV, double ratioZ, QelLaw* radius, QelLaw* z, QelLaw* theta,
                   double theta0, int orientation) {
  QelUnavailable("QelHelix::Set", center, unitZ, unitU, ratioU, ratioV, ratioZ, radius, z, theta, theta0,
                 orientation);
}

void QelHelix::Set(const QelMathLine& axis, const QelMathPoint& start, double startAngle, double endAngle,
                   double pitch, int orientation, double radiusEvolution) {
  QelUnavailable("QelHelix::Set", axis, start, startAngle, endAngle, pitch, orientation, radiusEvolution);
}

void QelHelix::SetTrigonometricOrientation(int orientation) {
  QelUnavailable("QelHelix::SetTrigonometricOrientation", orientation);
}

void QelHelix::SetTheta0(double theta0) { QelUnavailable("QelHelix::SetTheta0", theta0); }
