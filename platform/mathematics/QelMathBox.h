#pragma once

#include <algorithm>
#include <array>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"

class QelMathLine;
class QelTolerance;

// A box along the axes of space: its corners of smallest and largest coordinates. Flat boxes are normal.
class QEL_EXPORT QelMathBox {
 public:
  QelMathBox() = default;  // empty
  // The box of two opposite corners, given in any order: the last argument is accepted, without effect.
  QelMathBox(const QelMathPoint& a, const QelMathPoint& b, unsigned char /*order*/ = 1) {
    AddInside(a);
    AddInside(b);
  }

  bool IsEmpty() const { return _empty; }
  void SetEmpty() { *this = QelMathBox(); }
  // A low value above the high one makes the box empty.
  void SetExtremities(double xl, double xh, double yl, double yh, double zl, double zh) {
    _empty = !(xl <= xh && yl <= yh && zl <= zh);
    _low = _empty ? QelMathPoint() : QelMathPoint(xl, yl, zl);
    _high = _empty ? QelMathPoint() : QelMathPoint(xh, yh, zh);
  }
  // Low x, high x, low y, high y, low z, high z.
  std::array<double, 6> GetExtremities() const {
    return {_low.GetX(), _high.GetX(), _low.GetY(), _high.GetY(), _low.GetZ(), _high.GetZ()};
  }
  void GetExtremities(double& xl, double& xh, double& yl, double& yh, double& zl, double& zh) const {
    xl = _low.GetX(), xh = _high.GetX();
    yl = _low.GetY(), yh = _high.GetY();
    zl = _low.GetZ(), zh = _high.GetZ();
  }
  const QelMathPoint& GetLow() const { return _low; }
  const QelMathPoint& GetHigh() const { return _high; }

  // The smallest box that holds this one and what is added.
  void AddInside(const QelMathPoint& p) { AddRange(p, p); }
  void AddInside(const QelMathBox& other) {
    if (!other._empty) AddRange(other._low, other._high);
  }
  // False and empty when the two do not meet.
  bool SetToIntersection(const QelMathBox& a, const QelMathBox& b);
  // Moves every side outwards by d, or inwards when d is negative; a side that would pass its opposite one
  // makes the box empty. An empty box stays empty.
  void Inflate(double d);
  // Moves every side outwards by more than rounding can do to coordinates of that size.
  void InflateForRounding(const QelTolerance& tolerance);
  // Scales the box about its centre.
  void LocalScale(double factor);

  // Touching counts.
  bool IsIntersecting(const QelMathBox& other) const;
  // The same for the segment between the line's parameters 0 and 1.
  bool IsIntersecting(const QelMathLine& segment) const;

 private:
  void AddRange(const QelMathPoint& low, const QelMathPoint& high) {
    if (_empty) {
      _low = low;
      _high = high;
      _empty = false;
      return;
    }
    _low.SetCoord(std::min(_low.GetX(), low.GetX()), std::min(_low.GetY(), low.GetY()),
                  std::min(_low.GetZ(), low.GetZ()));
    _high.SetCoord(std::max(_high.GetX(), high.GetX()), std::max(_high.GetY(), high.GetY()),
                   std::max(_high.GetZ(), high.GetZ()));
  }

  QelMathPoint _low, _high;
  bool _empty = true;
};
