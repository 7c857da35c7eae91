#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"

// A frame: an origin and three unit vectors. Each direction is normalised on its own. They are made neither
// orthogonal nor right-handed: mirrored surfaces carry left-handed frames on purpose.
class QEL_EXPORT QelMathAxis {
 public:
  constexpr QelMathAxis() = default;
  constexpr QelMathAxis(const QelMathPoint& o, const QelMathVector& d1, const QelMathVector& d2,
                        const QelMathVector& d3)
      : _origin(o) {
    SetDirections(d1, d2, d3);
  }
  // Takes unit vectors as they are, bit for bit: for a frame that was stored.
  static constexpr QelMathAxis FromUnitVectors(const QelMathPoint& o, const QelMathVector& d1,
                                               const QelMathVector& d2, const QelMathVector& d3) {
    QelMathAxis axis;
    axis._origin = o;
    axis._direction[0] = d1;
    axis._direction[1] = d2;
    axis._direction[2] = d3;
    return axis;
  }

  constexpr const QelMathPoint& GetOrigin() const { return _origin; }
  constexpr void SetOrigin(const QelMathPoint& o) { _origin = o; }
  constexpr void GetDirections(QelMathVector& d1, QelMathVector& d2, QelMathVector& d3) const {
    d1 = _direction[0];
    d2 = _direction[1];
    d3 = _direction[2];
  }
  constexpr void SetDirections(const QelMathVector& d1, const QelMathVector& d2, const QelMathVector& d3) {
    _direction[0] = d1;
    _direction[1] = d2;
    _direction[2] = d3;
    for (QelMathVector& direction : _direction) direction.Normalize();
  }

 private:
  QelMathPoint _origin;
  QelMathVector _direction[3]{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
};
