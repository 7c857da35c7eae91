#pragma once

#include "library/SurfaceKvo.m/Elementary/QelAxialQuadric.h"

// The squared distance from a centre, divided by the squared radius of a sphere, minus 1: 0 on the sphere, -1
// at its centre. Any axis will do.
class QEL_EXPORT QelSphereImplicitEquation
    : public QelMathFunctionClass<QelSphereImplicitEquation, QelAxialQuadric> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelSphereImplicitEquation", 0, 0};

  QelSphereImplicitEquation(const QelMathPoint& center, double radius)
      : QelMathFunctionClass(center, {0, 0, 1}, GetWeights(1 / (radius * radius))) {}

  QelMathFunctionRN* Duplicate() const override { return new QelSphereImplicitEquation(*this); }

 private:
  static Weights GetWeights(double scale) {
    return {.across = scale, .along = scale, .shift = 0, .constant = -1};
  }
};
