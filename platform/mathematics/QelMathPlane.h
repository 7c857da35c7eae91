#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"

class QelMathLine;

// The plane point(u, v) = origin + u * first + v * second with orthonormal directions; by default the xy
// plane. The first direction is that of the first vector given, the second one lies on the side of the second
// vector. Vectors that are orthonormal already are kept bit for bit.
//
// In braces points look like vectors, and the two make different planes. So name what stands second:
//   QelMathPlane({0, 0, 5}, QelMathI, QelMathJ)
//   QelMathPlane({0, 0, 5}, QelMathPoint(1, 0, 5), {0, 1, 5})
class QEL_EXPORT QelMathPlane {
 public:
  QelMathPlane() : _first(1, 0, 0), _second(0, 1, 0) {}
  // Vectors that span no plane leave both directions zero.
  QelMathPlane(const QelMathPoint& o, const QelMathVector& a, const QelMathVector& b);
  QelMathPlane(const QelMathPoint& p, const QelMathPoint& q, const QelMathPoint& r);

  const QelMathPoint& GetOrigin() const { return _origin; }
  void SetOrigin(const QelMathPoint& o) { _origin = o; }
  void GetFirstDirection(QelMathVector& first) const { first = _first; }
  void GetSecondDirection(QelMathVector& second) const { second = _second; }
  void GetDirections(QelMathVector& first, QelMathVector& second) const {
    first = _first;
    second = _second;
  }
  int SetDirections(const QelMathVector& a,
                    const QelMathVector& b);  // 0; 1 and no change when they span no plane
  QelMathVector GetNormal() const { return _first ^ _second; }

  QelMathPoint EvalPoint(double u, double v) const { return _origin + (u * _first + v * _second); }
  double DistanceTo(const QelMathPoint& p) const;

  // The number of common points: 1, and t is the line's parameter there; 0 when the line runs beside the
  // plane; 2 when it lies in it. relative is the sine of the greatest angle that counts as parallel.
  int Intersect(const QelMathLine& line, double& t, double relative) const;

 private:
  QelMathPoint _origin;
  QelMathVector _first, _second;
};
