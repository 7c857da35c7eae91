#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector.h"

// A unit vector, usable wherever a vector is read. Exactly three doubles. It is made by the rule of
// QelMathVector::Normalize and never changes its length afterwards.
class QEL_EXPORT QelMathDirection {
 public:
  constexpr QelMathDirection() = default;
  constexpr QelMathDirection(double x, double y, double z) : QelMathDirection(QelMathVector(x, y, z)) {}
  constexpr explicit QelMathDirection(const QelMathVector& v) : _unit(v) { _unit.Normalize(); }

  // Takes a unit vector as it is, bit for bit: for one that was stored.
  static constexpr QelMathDirection FromUnitVector(const QelMathVector& unit) {
    QelMathDirection direction;
    direction._unit = unit;
    return direction;
  }

  constexpr operator const QelMathVector&() const { return _unit; }
  constexpr double GetX() const { return _unit.GetX(); }
  constexpr double GetY() const { return _unit.GetY(); }
  constexpr double GetZ() const { return _unit.GetZ(); }
  constexpr void SetCoord(double x, double y, double z) { *this = QelMathDirection(x, y, z); }
  constexpr double operator[](int i) const { return _unit[i]; }

  constexpr bool IsParallel(const QelMathVector& v) const { return _unit.IsParallel(v); }
  constexpr bool IsOrthogonal(const QelMathVector& v) const { return _unit.IsOrthogonal(v); }
  double GetAngleTo(const QelMathVector& v) const { return _unit.GetAngleTo(v); }
  double GetAngleTo(const QelMathVector& v, const QelMathVector& about) const {
    return _unit.GetAngleTo(v, about);
  }

 private:
  QelMathVector _unit{1, 0, 0};
};

// The directions of the axes.
inline constexpr QelMathDirection QelMathI{1, 0, 0};
inline constexpr QelMathDirection QelMathJ{0, 1, 0};
inline constexpr QelMathDirection QelMathK{0, 0, 1};
