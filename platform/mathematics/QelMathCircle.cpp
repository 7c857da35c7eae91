/*
 * Evaluates a circle through an angle that is linear in the parameter, and goes back from a point
 * to the parameter by inverting that relation. RunAlong fits the relation to another curve and may
 * reverse v, so directions read before it can be out of date afterwards.
 */
#include "platform/mathematics/QelMathCircle.h"

#include "platform/mathematics/QelMathVector2D.h"

QelMathCircle::QelMathCircle(const QelMathPoint& c, const QelMathVector& u, const QelMathVector& v,
                             double radius, double factor, double shift)
    : _center(c), _radius(radius), _scale(factor), _shift(shift) {
  SetDirections(u, v);
}

bool QelMathCircle::IsATypeOf(unsigned typeCode) const { return QelIsTypeOf(TypeCode, typeCode); }

void QelMathCircle::GetDirections(QelMathVector& u, QelMathVector& v) const {
  u = _u;
  v = _v;
}

void QelMathCircle::SetDirections(const QelMathVector& u, const QelMathVector& v) {
  _u = u;
  _v = v;
  _u.Normalize();
  _v.Normalize();
}

void QelMathCircle::RunAlong(double t, const QelMathPoint& point, const QelMathVector& tangent) {
  if (_radius == 0) return;  // a point doesn't turn
  const QelMathVector outwards = point - _center;
  double angle = std::atan2(outwards * _v, outwards * _u);
  // The tangent's part along the circle, divided by the radius, is the change of angle per unit of
  // t.
  double speed = tangent * (std::cos(angle) * _v - std::sin(angle) * _u) / _radius;
  if (speed < 0) {
    // Reversing v negates angle and speed but leaves the point where it is, so the factor never
    // comes out negative.
    SetDirections(_u, -_v);
    angle = -angle;
    speed = -speed;
  }
  _scale = speed;
  // Makes the angle at t come out right: angle 1 and speed 2 at t = 3 give the shift -5, and 2 * 3
  // - 5 = 1.
  _shift = angle - speed * t;
}

QelMathPoint QelMathCircle::EvalPoint(double t) const {
  const double angle = ConvertParamToAngle(t);
  return _center + _radius * (std::cos(angle) * _u + std::sin(angle) * _v);
}

bool QelMathCircle::Project(const QelMathPoint& p, double& t) const {
  const QelMathVector arm = p - _center;
  // The dot products with u and v drop the part of the arm along the axis.
  const QelMathVector2D inPlane(arm * _u, arm * _v);
  // What is left of a point on the axis is rounding noise of its distance.
  if (!(inPlane.SquareNorm() > 1e-20 * (arm.SquareNorm() + _radius * _radius)) || _scale == 0) return false;
  t = (std::atan2(inPlane.GetY(), inPlane.GetX()) - _shift) / _scale;
  return true;
}
