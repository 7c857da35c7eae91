/*
 * Evaluates one quadric about an axis, with its gradient and second derivatives, for points and
 * for boxes. The public overrides hand numbers or intervals to the same templates, so both follow
 * one formula. Second needs the weights and the axis alone, and First applies it as a matrix to
 * the arm.
 */
#include "library/SurfaceKvo.m/Elementary/QelAxialQuadric.h"

#include "library/Shared.m/QelAxialArm.h"

template <class Number>
Number QelAxialQuadric::Value(const Number* point) const {
  const QelAxialArm<Number> arm(_origin, _axis, point);
  return arm.GetSquareRadius() * _w.across + arm.Square(arm.GetHeight() + _w.shift) * _w.along + _w.constant;
}

// The gradient is linear in the point.
template <class Number>
Number QelAxialQuadric::First(int i, const Number* point) const {
  const QelAxialArm<Number> arm(_origin, _axis, point);
  return arm.p[0] * Second(i, 0) + arm.p[1] * Second(i, 1) + arm.p[2] * Second(i, 2) +
         2 * _w.along * _w.shift * _axis[i];
}

// With the axis along z, across 1 and along -1 this is the diagonal 2, 2, -2 and 0 elsewhere. It
// relies on the axis being a unit vector.
double QelAxialQuadric::Second(int i, int j) const {
  return 2 * ((i == j ? _w.across : 0) + (_w.along - _w.across) * _axis[i] * _axis[j]);
}

double QelAxialQuadric::Eval(const double* p) const { return Value(p); }

double QelAxialQuadric::EvalFirstDeriv(int i, const double* p) const { return First(i, p); }

double QelAxialQuadric::EvalSecondDeriv(int i, int j, const double*) const { return Second(i, j); }

QelMathInterval QelAxialQuadric::Eval(const QelMathInterval* box) const { return Value(box); }

QelMathInterval QelAxialQuadric::EvalFirstDeriv(int i, const QelMathInterval* box) const {
  return First(i, box);
}

QelMathInterval QelAxialQuadric::EvalSecondDeriv(int i, int j, const QelMathInterval*) const {
  return {Second(i, j), Second(i, j)};
}

QelMathInterval QelAxialQuadric::EvalThirdDeriv(int, int, int, const QelMathInterval*) const {
  return {0, 0};
}
