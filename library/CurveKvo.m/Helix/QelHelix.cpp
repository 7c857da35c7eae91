#include "platform/interfaces/QelHelix.h"

#include "library/CurveKvo.m/Helix/QelHelixKvo.h"

void QelHelix::GetAxis(QelMathLine& axis) const { axis = Impl<QelHelixKvo>().GetAxis(); }

void QelHelix::GetStartingPoint(QelMathPoint& point) const { point = Impl<QelHelixKvo>().GetStartingPoint(); }

double QelHelix::GetPitch() const { return Impl<QelHelixKvo>().GetPitch(); }

double QelHelix::GetRadiusEvolution() const { return Impl<QelHelixKvo>().GetRadiusEvolution(); }

double QelHelix::GetStartAngle() const { return Impl<QelHelixKvo>().GetStartAngle(); }

double QelHelix::GetEndAngle() const { return Impl<QelHelixKvo>().GetEndAngle(); }

int QelHelix::GetTrigonometricOrientation() const {
  return Impl<QelHelixKvo>().GetTrigonometricOrientation();
}

void QelHelix::GetRadiusLaw(QelLaw*& law) const { law = Impl<QelHelixKvo>().GetRadiusLaw(); }

void QelHelix::GetZLaw(QelLaw*& law) const { law = Impl<QelHelixKvo>().GetZLaw(); }

void QelHelix::GetThetaLaw(QelLaw*& law) const { law = Impl<QelHelixKvo>().GetThetaLaw(); }

double QelHelix::GetTheta0() const { return Impl<QelHelixKvo>().GetTheta0(); }

void QelHelix::GetAngleAtParam(const QelCrvParam& param, double& angle) const {
  angle = Impl<QelHelixKvo>().GetAngleAt(param.GetLocalParam());
}

void QelHelix::GetParameterFromAngle(double angle, QelCrvParam& param) const {
  Impl<QelHelixKvo>().GetParameterFromAngle(angle, param);
}

void QelHelix::GetZAtParam(const QelCrvParam& param, double& z) const {
  z = Impl<QelHelixKvo>().GetHeightAt(param.GetLocalParam());
}

void QelHelix::GetParameterFromZ(double z, QelCrvParam& param) const {
  Impl<QelHelixKvo>().GetParameterFromZ(z, param);
}

void QelHelix::Set(const QelMathPoint& center, const QelMathVector& unitZ, const QelMathVector& unitU,
                   double ratioU, double ratioV, double ratioZ, QelLaw* radius, QelLaw* z, QelLaw* theta,
                   double theta0, int orientation) {
  Impl<QelHelixKvo>().Set(center, unitZ, unitU, ratioU, ratioV, ratioZ, radius, z, theta, theta0,
                          orientation);
}

void QelHelix::Set(const QelMathLine& axis, const QelMathPoint& start, double startAngle, double endAngle,
                   double pitch, int orientation, double radiusEvolution) {
  Impl<QelHelixKvo>().Set(axis, start, startAngle, endAngle, pitch, orientation, radiusEvolution);
}

void QelHelix::SetTrigonometricOrientation(int orientation) {
  Impl<QelHelixKvo>().SetTrigonometricOrientation(orientation);
}

void QelHelix::SetTheta0(double theta0) { Impl<QelHelixKvo>().SetTheta0(theta0); }
