#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathCurve.h"
#include "platform/mathematics/QelMathPoint.h"

// The circle point(t) = centre + radius * (cos a * u + sin a * v) with the angle a = factor * t + shift. u
// and v are normalised one by one; the maker sees to it that they are orthogonal.
class QEL_EXPORT QelMathCircle : public QelMathCurve {
 public:
  static constexpr QelGeometricType TypeCode = 0x3310004;

  QelMathCircle(const QelMathPoint& c, const QelMathVector& u, const QelMathVector& v, double radius,
                double factor, double shift);

  bool IsATypeOf(unsigned typeCode) const override;

  const QelMathPoint& GetCenter() const { return _center; }
  void SetCenter(const QelMathPoint& c) { _center = c; }
  void GetDirections(QelMathVector& u, QelMathVector& v) const;
  void SetDirections(const QelMathVector& u, const QelMathVector& v);
  double GetRadius() const { return _radius; }
  void SetRadius(double radius) { _radius = radius; }
  double GetScale() const { return _scale; }  // the factor
  void SetScale(double factor) { _scale = factor; }
  double GetShift() const { return _shift; }
  void SetShift(double shift) { _shift = shift; }

  // Takes over the parameters of a curve on the circle that has this point and tangent at t: it turns in the
  // curve's sense, and as fast.
  void RunAlong(double t, const QelMathPoint& point, const QelMathVector& tangent);

  double ConvertParamToAngle(double t) const { return _scale * t + _shift; }
  QelMathPoint EvalPoint(double t) const;

  // The parameter of the circle's point nearest to p, its angle in [-pi, pi]. False, and t as it was, for a
  // point on the axis, which has no nearest one.
  bool Project(const QelMathPoint& p, double& t) const;

 private:
  QelMathPoint _center;
  QelMathVector _u, _v;
  double _radius, _scale, _shift;
};
