#pragma once

#include "platform/functions/QelMathFunctionRN.h"
#include "platform/mathematics/QelMathPoint.h"

// Base of the implicit equations of cylinder, cone and sphere:
//   across * radius^2 + along * (height + shift)^2 + constant,
// with the distance of a point from the axis, and its height along it from the origin. It is 0 on the surface
// and below 0 inside.
class QEL_EXPORT QelAxialQuadric : public QelMathFunctionRN {
 public:
  using QelMathFunctionRN::Eval;
  using QelMathFunctionRN::EvalFirstDeriv;
  using QelMathFunctionRN::EvalSecondDeriv;
  using QelMathFunctionRN::EvalThirdDeriv;
  bool IsOption(int option) const override { return (option & ~QelMathAllOptions) == 0; }
  double Eval(const double* p) const override;
  double EvalFirstDeriv(int i, const double* p) const override;
  double EvalSecondDeriv(int i, int j, const double* p) const override;
  QelMathInterval Eval(const QelMathInterval* box) const override;
  QelMathInterval EvalFirstDeriv(int i, const QelMathInterval* box) const override;
  QelMathInterval EvalSecondDeriv(int i, int j, const QelMathInterval* box) const override;
  QelMathInterval EvalThirdDeriv(int i, int j, int k, const QelMathInterval* box) const override;

 protected:
  struct Weights {
    double across, along, shift, constant;
  };
  // The axis is a unit vector.
  QelAxialQuadric(const QelMathPoint& origin, const QelMathVector& axis, const Weights& weights)
      : QelMathFunctionRN(3), _origin(origin), _axis(axis), _w(weights) {}

 private:
  // The formulas, for numbers and for intervals.
  template <class Number>
  Number Value(const Number* point) const;
  template <class Number>
  Number First(int i, const Number* point) const;
  double Second(int i, int j) const;

  QelMathPoint _origin;
  QelMathVector _axis;
  Weights _w;
};
