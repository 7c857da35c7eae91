/*
 * Finds the nearest points between a line and a point or another line, with parameters counted in
 * multiples of the direction as it stands, not normalized. The point distance and the parallel
 * case both go through Project.
 */
#include "platform/mathematics/QelMathLine.h"

bool QelMathLine::IsATypeOf(unsigned typeCode) const { return QelIsTypeOf(TypeCode, typeCode); }

QelMathPoint QelMathLine::Project(const QelMathPoint& p, double* t) const {
  const double square = _direction.SquareNorm();
  // With the line's origin at zero and direction (2, 0, 0), a point at x = 6 gets 12 / 4 = 3. A
  // zero direction gives parameter 0, hence the line's origin, instead of a division by zero.
  const double parameter = square == 0 ? 0 : (p - _origin) * _direction / square;
  if (t) *t = parameter;
  return EvalPoint(parameter);
}

double QelMathLine::DistanceTo(const QelMathPoint& p) const { return p.DistanceTo(Project(p)); }

void QelMathLine::DistanceTo(const QelMathLine& other, double& d, double& tOther, double& tThis,
                             int& count) const {
  // Parallel directions have a zero cross product, by which the formulas further down would
  // divide.
  if (_direction.IsParallel(other._direction)) {
    count = 0;
    d = DistanceTo(other._origin);
    other.Project(_origin, &tOther);
    Project(other._origin, &tThis);
    return;
  }
  count = 1;
  const QelMathVector normal = _direction ^ other._direction;
  const QelMathVector gap = other._origin - _origin;
  d = std::abs(gap * normal) / normal.Norm();
  tThis = (gap ^ other._direction) * normal / normal.SquareNorm();
  tOther = (gap ^ _direction) * normal / normal.SquareNorm();
}
