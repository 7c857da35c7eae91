/*
 * Evaluates the implicit equation of a cylinder and its derivatives, at a point or over a box. The
 * length of axis ^ (p - center) is the distance from the axis times the length of the axis, and
 * _scale divides that length out again. The function is quadratic, so its second derivatives are
 * constant and serve to build the gradient over a box. With radius 2, a point 4 away from the axis
 * gives 16 / 4 - 1 = 3.
 */
#include "library/SurfaceKvo.m/Elementary/QelCylinderImplicitEquation.h"

// Neither the axis nor the radius may be zero, as _scale divides by the squares of both.
QelCylinderImplicitEquation::QelCylinderImplicitEquation(const QelMathPoint& center,
                                                         const QelMathVector& axis, double radius)
    : QelMathFunctionClass(3),
      _center(center),
      _axis(axis),
      _scale(1 / (axis.SquareNorm() * radius * radius)) {}

double QelCylinderImplicitEquation::Eval(const double* p) const {
  return _scale * (_axis ^ (QelMathPoint(p[0], p[1], p[2]) - _center)).SquareNorm() - 1;
}

double QelCylinderImplicitEquation::EvalFirstDeriv(int i, const double* p) const {
  return 2 * _scale * ((_axis ^ (QelMathPoint(p[0], p[1], p[2]) - _center)) ^ _axis)[i];
}

double QelCylinderImplicitEquation::EvalSecondDeriv(int i, int j, const double*) const {
  return 2 * _scale * ((i == j ? _axis.SquareNorm() : 0) - _axis[i] * _axis[j]);
}

QelMathInterval QelCylinderImplicitEquation::Eval(const QelMathInterval* box) const {
  QelMathInterval sum(0, 0);
  // One component of the cross product per pass. Each coordinate takes part in two of them, so the
  // result encloses the range but can be wider than it.
  for (int i = 0; i < 3; ++i) {
    const int j = (i + 1) % 3, k = (i + 2) % 3;
    sum = sum + square((box[k] - _center[k]) * _axis[j] - (box[j] - _center[j]) * _axis[k]);
  }
  return sum * _scale - 1;
}

// The gradient is linear in the point.
QelMathInterval QelCylinderImplicitEquation::EvalFirstDeriv(int i, const QelMathInterval* box) const {
  QelMathInterval sum(0, 0);
  // The cast picks the overload for points, as a bare nullptr would fit both; that overload does
  // not read the pointer.
  for (int j = 0; j < 3; ++j)
    sum = sum + (box[j] - _center[j]) * EvalSecondDeriv(i, j, static_cast<const double*>(nullptr));
  return sum;
}

QelMathInterval QelCylinderImplicitEquation::EvalSecondDeriv(int i, int j, const QelMathInterval*) const {
  const double value = EvalSecondDeriv(i, j, static_cast<const double*>(nullptr));
  return {value, value};
}

QelMathInterval QelCylinderImplicitEquation::EvalThirdDeriv(int, int, int, const QelMathInterval*) const {
  return {0, 0};
}

QelMathFunctionRN* QelCylinderImplicitEquation::Duplicate() const {
  return new QelCylinderImplicitEquation(*this);
}
