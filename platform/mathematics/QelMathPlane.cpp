/*
 * Builds a plane's directions from loose vectors and measures points and lines against it. Both
 * constructors go through SetDirections, so DistanceTo and Intersect can use the cross product of
 * the directions as a unit normal.
 */
#include "platform/mathematics/QelMathPlane.h"

#include "platform/mathematics/QelMathLine.h"

namespace {

bool AreOrthonormal(const QelMathVector& a, const QelMathVector& b) {
  return std::abs(a.SquareNorm() - 1) <= 1e-15 && std::abs(b.SquareNorm() - 1) <= 1e-15 &&
         std::abs(a * b) <= 1e-15;
}

}  // namespace

QelMathPlane::QelMathPlane(const QelMathPoint& o, const QelMathVector& a, const QelMathVector& b)
    : _origin(o) {
  SetDirections(a, b);
}

QelMathPlane::QelMathPlane(const QelMathPoint& p, const QelMathPoint& q, const QelMathPoint& r)
    : QelMathPlane(p, q - p, r - p) {}

int QelMathPlane::SetDirections(const QelMathVector& a, const QelMathVector& b) {
  QelMathVector first = a;
  QelMathVector second = b;
  if (!AreOrthonormal(a, b)) {
    if (a.IsParallel(b)) return 1;
    first.Normalize();
    second.Normalize();
    // Once more, because the rest of a vector that is nearly parallel has lost digits.
    for (int pass = 0; pass < 2; ++pass) {
      // Takes away the share along first: for (1, 0, 0) and (1, 1, 0) about (0, 0.707, 0) is left,
      // which becomes (0, 1, 0).
      second -= (second * first) * first;
      second.Normalize();
    }
  }
  _first = first;
  _second = second;
  return 0;
}

double QelMathPlane::DistanceTo(const QelMathPoint& p) const { return std::abs((p - _origin) * GetNormal()); }

int QelMathPlane::Intersect(const QelMathLine& line, double& t, double relative) const {
  const QelMathVector normal = GetNormal();
  const double slope = normal * line.GetDirection();
  const double height = (line.GetOrigin() - _origin) * normal;
  // With a unit normal, slope is the direction's length times the sine of its angle to the plane.
  // For the plane z = 5 and a line from the origin along (0, 0, 2), slope is 2, height -5 and t
  // 2.5.
  if (std::abs(slope) > relative * line.GetDirection().Norm()) {
    t = -height / slope;
    return 1;
  }
  // Rounding errors grow with the coordinates, so the bound grows with them.
  const double size = 1 + _origin.DistanceTo(QelMathO) + line.GetOrigin().DistanceTo(QelMathO);
  return std::abs(height) <= relative * size ? 2 : 0;
}
