/*
 * Intersects, grows, scales and tests boxes given by two corners and an empty flag. The flag is
 * checked before the corners are used, since the corners of an empty box mean nothing.
 * Intersecting relies on the overlap test first, and scaling rebuilds the box from two new
 * corners.
 */
#include "platform/mathematics/QelMathBox.h"

#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelTolerance.h"

bool QelMathBox::SetToIntersection(const QelMathBox& a, const QelMathBox& b) {
  if (!a.IsIntersecting(b)) {
    SetEmpty();
    return false;
  }
  // Both corners are worked out before either is stored, because this box may itself be a or b.
  const QelMathPoint low(std::max(a._low.GetX(), b._low.GetX()), std::max(a._low.GetY(), b._low.GetY()),
                         std::max(a._low.GetZ(), b._low.GetZ()));
  const QelMathPoint high(std::min(a._high.GetX(), b._high.GetX()), std::min(a._high.GetY(), b._high.GetY()),
                          std::min(a._high.GetZ(), b._high.GetZ()));
  _low = low;
  _high = high;
  _empty = false;
  return true;
}

void QelMathBox::Inflate(double d) {
  if (_empty) return;
  // Sides at 0 and 4 moved by -2 meet at 2 and leave a flat box; moved by -3 they become 3 and 1,
  // and SetExtremities empties the box.
  SetExtremities(_low.GetX() - d, _high.GetX() + d, _low.GetY() - d, _high.GetY() + d, _low.GetZ() - d,
                 _high.GetZ() + d);
}

void QelMathBox::InflateForRounding(const QelTolerance& tolerance) {
  for (int k = 0; k < 3 && !_empty; ++k) {
    // Taken from both sides before either moves, so that the two get the same margin.
    const double margin = 10 * tolerance.Margin(_low[k], _high[k]);
    _low[k] -= margin;
    _high[k] += margin;
  }
}

void QelMathBox::LocalScale(double factor) {
  if (_empty) return;
  const QelMathPoint centre = midpoint(_low, _high);
  // A negative factor swaps the corners, which the constructor puts in order again.
  const QelMathVector half = (_high - _low) * (0.5 * factor);
  *this = QelMathBox(centre - half, centre + half);
}

bool QelMathBox::IsIntersecting(const QelMathBox& other) const {
  if (_empty || other._empty) return false;
  for (int k = 0; k < 3; ++k)
    if (!(_low[k] <= other._high[k] && other._low[k] <= _high[k])) return false;
  return true;
}

bool QelMathBox::IsIntersecting(const QelMathLine& segment) const {
  if (_empty) return false;
  // The part of the segment between each pair of opposite sides; what all three share lies in the box.
  const QelMathPoint& origin = segment.GetOrigin();
  const QelMathVector& direction = segment.GetDirection();
  double start = 0.0, end = 1.0;
  for (int k = 0; k < 3; ++k) {
    // A segment parallel to these sides would divide by zero; it either lies between them all
    // along or misses the box.
    if (direction[k] == 0.0) {
      if (!(_low[k] <= origin[k] && origin[k] <= _high[k])) return false;
      continue;
    }
    const double t1 = (_low[k] - origin[k]) / direction[k], t2 = (_high[k] - origin[k]) / direction[k];
    // Sides at 0 and 2, origin -1 and direction 4 give 0.25 and 0.75. With a negative direction t1
    // is the larger, hence the inner min and max.
    start = std::max(start, std::min(t1, t2));
    end = std::min(end, std::max(t1, t2));
  }
  return start <= end;
}
