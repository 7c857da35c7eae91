#pragma once

#include <algorithm>
#include <array>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint2D.h"

// A box along the axes of a parameter plane: its corners of smallest and largest u and v.
class QEL_EXPORT QelMathBox2D {
 public:
  QelMathBox2D() = default;  // empty
  // The box of two opposite corners, given in any order: the last argument is accepted, without effect.
  QelMathBox2D(const QelMathPoint2D& a, const QelMathPoint2D& b, unsigned char /*order*/ = 1) {
    AddInside(a);
    AddInside(b);
  }

  bool IsEmpty() const { return _empty; }
  void SetEmpty() { *this = QelMathBox2D(); }
  // A low value above the high one makes the box empty.
  void SetExtremities(double ul, double uh, double vl, double vh) {
    _empty = !(ul <= uh && vl <= vh);
    _low = _empty ? QelMathPoint2D() : QelMathPoint2D(ul, vl);
    _high = _empty ? QelMathPoint2D() : QelMathPoint2D(uh, vh);
  }
  // Low u, high u, low v, high v.
  std::array<double, 4> GetExtremities() const {
    return {_low.GetX(), _high.GetX(), _low.GetY(), _high.GetY()};
  }
  void GetExtremities(double& ul, double& uh, double& vl, double& vh) const {
    ul = _low.GetX(), uh = _high.GetX();
    vl = _low.GetY(), vh = _high.GetY();
  }
  const QelMathPoint2D& GetLow() const { return _low; }
  const QelMathPoint2D& GetHigh() const { return _high; }

  // The smallest box that holds this one and what is added.
  void AddInside(const QelMathPoint2D& p) { AddRange(p, p); }
  void AddInside(const QelMathBox2D& other) {
    if (!other._empty) AddRange(other._low, other._high);
  }
  // False and empty when the two do not meet.
  bool SetToIntersection(const QelMathBox2D& a, const QelMathBox2D& b);
  // Moves every side outwards by d, or inwards when d is negative; a side that would pass its opposite one
  // makes the box empty. An empty box stays empty.
  void Inflate(double d);
  // Scales the box about its centre.
  void LocalScale(double factor);
  // Touching counts.
  bool IsIntersecting(const QelMathBox2D& other) const;

 private:
  void AddRange(const QelMathPoint2D& low, const QelMathPoint2D& high) {
    if (_empty) {
      _low = low;
      _high = high;
      _empty = false;
      return;
    }
    _low.SetCoord(std::min(_low.GetX(), low.GetX()), std::min(_low.GetY(), low.GetY()));
    _high.SetCoord(std::max(_high.GetX(), high.GetX()), std::max(_high.GetY(), high.GetY()));
  }

  QelMathPoint2D _low, _high;
  bool _empty = true;
};
