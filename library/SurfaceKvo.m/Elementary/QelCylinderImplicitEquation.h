#pragma once

#include "library/SurfaceKvo.m/Elementary/QelAxialQuadric.h"

// The squared distance from an axis, divided by that of a cylinder, minus 1: 0 on the cylinder, -1 on the
// axis.
class QEL_EXPORT QelCylinderImplicitEquation
    : public QelMathFunctionClass<QelCylinderImplicitEquation, QelAxialQuadric> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelCylinderImplicitEquation", 0, 0};

  // The axis is a unit vector.
  QelCylinderImplicitEquation(const QelMathPoint& center, const QelMathVector& axis, double radius)
      : QelMathFunctionClass(center, axis,
                             {.across = 1 / (radius * radius), .along = 0, .shift = 0, .constant = -1}) {}

  QelMathFunctionRN* Duplicate() const override { return new QelCylinderImplicitEquation(*this); }
};
