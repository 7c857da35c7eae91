/*
 * Computes the implicit equation of a torus and its derivatives up to the third order, at points
 * and over boxes. Each call builds a short-lived Arm from the centre to the point, and the
 * formulas in it serve doubles and intervals alike. The radii enter only through their ratio and
 * the inverse of their product, so the value does not change when the torus and the point are
 * scaled together.
 */
#include "library/SurfaceKvo.m/Elementary/QelTorusImplicitEquation.h"

#include "library/Shared.m/QelAxialArm.h"

// From the centre to a point, with the torus seen from there. k = 1 / (R * r).
template <class Number>
struct QelTorusImplicitEquation::Arm : QelAxialArm<Number> {
  using Base = QelAxialArm<Number>;
  using Base::GetHeight, Base::GetSquareRadius, Base::Square, Base::p;
  // Only a reference, so an Arm must not outlive its equation.
  const QelTorusImplicitEquation& torus;

  Arm(const QelTorusImplicitEquation& equation, const Number* point)
      : Base(equation._center, equation._axis, point), torus(equation) {}

  // With q = k * (distance from the axis)^2 and a = k * height^2 - r / R, in which nothing is left of the
  // large numbers near the torus.
  Number Value() const {
    // With R = 2 and r = 1 the point at 3 from the axis and height 0 has q = 4.5 and a = -0.5,
    // which gives 12.5 * -0.5 + 2.5^2 = 0.
    const Number q = GetSquareRadius() * torus._scale;
    const Number a = Square(GetHeight()) * torus._scale - 1 / torus._ratio;
    return (2 * (q + torus._ratio) + a) * a + Square(torus._ratio - q);
  }
  // The gradient is 4 * k * (Factor * p + 2 * R / r * height * Z).
  Number Factor() const {
    return (Square(p[0]) + Square(p[1]) + Square(p[2])) * torus._scale - (torus._ratio + 1 / torus._ratio);
  }
  Number First(int i) const {
    return 4 * torus._scale * (Factor() * p[i] + GetHeight() * (2 * torus._ratio * torus._axis[i]));
  }
  Number Second(int i, int j) const {
    // Square matters for intervals: [-1, 1] squared is [0, 1], while the plain product would give
    // [-1, 1].
    const Number mixed = (i == j ? Square(p[i]) : p[i] * p[j]) * (2 * torus._scale) +
                         2 * torus._ratio * torus._axis[i] * torus._axis[j];
    return 4 * torus._scale * (i == j ? mixed + Factor() : mixed);
  }
  Number Third(int i, int j, int k) const {
    // The axis term of the gradient is linear in p, so it has gone by the third order; with three
    // different indices the result is 0.
    const double factor = 8 * torus._scale * torus._scale;
    return p[j] * (i == k ? factor : 0) + p[i] * (j == k ? factor : 0) + p[k] * (i == j ? factor : 0);
  }
};

QelTorusImplicitEquation::QelTorusImplicitEquation(const QelMathPoint& center, const QelMathVector& axis,
                                                   double major, double minor)
    : QelMathFunctionClass(3),
      _center(center),
      _axis(axis),
      _ratio(major / minor),
      _scale(1 / (major * minor)) {}

double QelTorusImplicitEquation::Eval(const double* p) const { return Arm<double>(*this, p).Value(); }

double QelTorusImplicitEquation::EvalFirstDeriv(int i, const double* p) const {
  return Arm<double>(*this, p).First(i);
}

double QelTorusImplicitEquation::EvalSecondDeriv(int i, int j, const double* p) const {
  return Arm<double>(*this, p).Second(i, j);
}

double QelTorusImplicitEquation::EvalThirdDeriv(int i, int j, int k, const double* p) const {
  return Arm<double>(*this, p).Third(i, j, k);
}

QelMathInterval QelTorusImplicitEquation::Eval(const QelMathInterval* box) const {
  return Arm<QelMathInterval>(*this, box).Value();
}

QelMathInterval QelTorusImplicitEquation::EvalFirstDeriv(int i, const QelMathInterval* box) const {
  return Arm<QelMathInterval>(*this, box).First(i);
}

QelMathInterval QelTorusImplicitEquation::EvalSecondDeriv(int i, int j, const QelMathInterval* box) const {
  return Arm<QelMathInterval>(*this, box).Second(i, j);
}

QelMathInterval QelTorusImplicitEquation::EvalThirdDeriv(int i, int j, int k,
                                                         const QelMathInterval* box) const {
  return Arm<QelMathInterval>(*this, box).Third(i, j, k);
}

QelMathFunctionRN* QelTorusImplicitEquation::Duplicate() const { return new QelTorusImplicitEquation(*this); }
