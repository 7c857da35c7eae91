/*
 * Does for boxes of the parameter plane what the box of space does in three directions: the empty
 * flag is tested before the corners are read, and new corners are complete before they replace the
 * old ones.
 */
#include "platform/mathematics/QelMathBox2D.h"

bool QelMathBox2D::SetToIntersection(const QelMathBox2D& a, const QelMathBox2D& b) {
  if (!a.IsIntersecting(b)) {
    SetEmpty();
    return false;
  }
  // Kept apart from _low and _high until both are known, as a or b may be this box.
  const QelMathPoint2D low(std::max(a._low.GetX(), b._low.GetX()), std::max(a._low.GetY(), b._low.GetY()));
  const QelMathPoint2D high(std::min(a._high.GetX(), b._high.GetX()),
                            std::min(a._high.GetY(), b._high.GetY()));
  _low = low;
  _high = high;
  _empty = false;
  return true;
}

void QelMathBox2D::Inflate(double d) {
  if (_empty) return;
  SetExtremities(_low.GetX() - d, _high.GetX() + d, _low.GetY() - d, _high.GetY() + d);
}

void QelMathBox2D::LocalScale(double factor) {
  if (_empty) return;
  const QelMathPoint2D centre = midpoint(_low, _high);
  // From 2 to 6 with factor 0.5, the centre is 4 and the half width 1, so the side becomes 3 to 5.
  const QelMathVector2D half = (_high - _low) * (0.5 * factor);
  *this = QelMathBox2D(centre - half, centre + half);
}

bool QelMathBox2D::IsIntersecting(const QelMathBox2D& other) const {
  if (_empty || other._empty) return false;
  return _low.GetX() <= other._high.GetX() && other._low.GetX() <= _high.GetX() &&
         _low.GetY() <= other._high.GetY() && other._low.GetY() <= _high.GetY();
}
