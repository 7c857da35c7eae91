#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint2D.h"

// A frame of the plane: an origin and two vectors, which keep the lengths and the angle that they are given.
class QEL_EXPORT QelMathAxis2D {
 public:
  constexpr QelMathAxis2D() = default;
  constexpr QelMathAxis2D(const QelMathPoint2D& o, const QelMathVector2D& d1, const QelMathVector2D& d2)
      : _origin(o), _direction{d1, d2} {}

  constexpr const QelMathPoint2D& GetOrigin() const { return _origin; }
  constexpr void SetOrigin(const QelMathPoint2D& o) { _origin = o; }
  constexpr void GetDirections(QelMathVector2D& d1, QelMathVector2D& d2) const {
    d1 = _direction[0];
    d2 = _direction[1];
  }
  constexpr void SetDirections(const QelMathVector2D& d1, const QelMathVector2D& d2) {
    _direction[0] = d1;
    _direction[1] = d2;
  }

 private:
  QelMathPoint2D _origin;
  QelMathVector2D _direction[2]{{1, 0}, {0, 1}};
};
