#pragma once

#include "library/SurfaceKvo.m/Elementary/QelAxialQuadric.h"

class QelTolerance;

// The squared distance from an axis minus the squared radius of a cone at that height, both weighted so that
// the numbers stay moderate for flat and for steep cones.
class QEL_EXPORT QelConeImplicitEquation
    : public QelMathFunctionClass<QelConeImplicitEquation, QelAxialQuadric> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelConeImplicitEquation", 0, 0};

  // The radius is that at the origin. It grows by the cosine, and the height by the sine, along a rule. The
  // axis is a unit vector.
  QelConeImplicitEquation(const QelMathPoint& origin, const QelMathVector& axis, double radius, double cosine,
                          double sine, const QelTolerance& tolerance);

  QelMathFunctionRN* Duplicate() const override;

 private:
  static Weights GetWeights(double radius, double cosine, double sine, const QelTolerance& tolerance);
};
