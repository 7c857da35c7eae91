/*
 * Evaluates F(p) = |p - centre|^2 / radius^2 - 1 and its derivatives, at points and over boxes of
 * intervals. With radius 2, a point 4 away from the centre gives 16 / 4 - 1 = 3.
 */
#include "library/SurfaceKvo.m/Elementary/QelSphereImplicitEquation.h"

// The radius must not be 0: the inverse of its square is kept.
QelSphereImplicitEquation::QelSphereImplicitEquation(const QelMathPoint& center, double radius)
    : QelMathFunctionClass(3), _center(center), _scale(1 / (radius * radius)) {}

double QelSphereImplicitEquation::Eval(const double* p) const {
  return _scale * _center.SquareDistanceTo({p[0], p[1], p[2]}) - 1;
}

double QelSphereImplicitEquation::EvalFirstDeriv(int i, const double* p) const {
  return 2 * _scale * (p[i] - _center[i]);
}

double QelSphereImplicitEquation::EvalSecondDeriv(int i, int j, const double*) const {
  return i == j ? 2 * _scale : 0;
}

// Each coordinate enters the sum once, so no dependence between terms widens the bounds.
QelMathInterval QelSphereImplicitEquation::Eval(const QelMathInterval* box) const {
  QelMathInterval sum(0, 0);
  for (int i = 0; i < 3; ++i) sum = sum + square(box[i] - _center[i]);
  return sum * _scale - 1;
}

QelMathInterval QelSphereImplicitEquation::EvalFirstDeriv(int i, const QelMathInterval* box) const {
  return (box[i] - _center[i]) * (2 * _scale);
}

// Constant, so the box plays no part and both bounds are equal.
QelMathInterval QelSphereImplicitEquation::EvalSecondDeriv(int i, int j, const QelMathInterval*) const {
  const double value = i == j ? 2 * _scale : 0;
  return {value, value};
}

QelMathInterval QelSphereImplicitEquation::EvalThirdDeriv(int, int, int, const QelMathInterval*) const {
  return {0, 0};
}

QelMathFunctionRN* QelSphereImplicitEquation::Duplicate() const {
  return new QelSphereImplicitEquation(*this);
}
