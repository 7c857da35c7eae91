#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathCurve.h"
#include "platform/mathematics/QelMathPoint.h"

// The line point(t) = origin + t * direction. The direction keeps its length; by default the x axis.
class QEL_EXPORT QelMathLine : public QelMathCurve {
 public:
  static constexpr QelGeometricType TypeCode = 0x3500003;

  QelMathLine() : _direction(1, 0, 0) {}
  QelMathLine(const QelMathPoint& o, const QelMathVector& d) : _origin(o), _direction(d) {}
  QelMathLine(const QelMathPoint& a, const QelMathPoint& b)
      : _origin(a), _direction(b - a) {}  // a at 0, b at 1

  bool IsATypeOf(unsigned typeCode) const override;

  const QelMathPoint& GetOrigin() const { return _origin; }
  void SetOrigin(const QelMathPoint& o) { _origin = o; }
  const QelMathVector& GetDirection() const { return _direction; }
  void SetDirection(const QelMathVector& d) { _direction = d; }

  QelMathPoint EvalPoint(double t) const { return _origin + t * _direction; }

  // The foot of the perpendicular from the point, and its parameter.
  QelMathPoint Project(const QelMathPoint& p, double* t = nullptr) const;
  double DistanceTo(const QelMathPoint& p) const;
  // The distance of two lines, and where it is reached: the first parameter belongs to the other line. count
  // is 1, or 0 for parallel lines, whose parameters are the feet of each other's origin.
  void DistanceTo(const QelMathLine& other, double& d, double& tOther, double& tThis, int& count) const;

 private:
  QelMathPoint _origin;
  QelMathVector _direction;
};
