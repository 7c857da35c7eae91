#pragma once

#include "platform/functions/QelMathFunctionRN.h"
#include "platform/mathematics/QelMathPoint.h"

// ((d^2 + R^2 - r^2)^2 - 4 * R^2 * q^2) / (R * r)^2 for a point at the distance d from the centre of a torus
// and q from its axis: 0 on the torus with the radii R and r.
class QEL_EXPORT QelTorusImplicitEquation
    : public QelMathFunctionClass<QelTorusImplicitEquation, QelMathFunctionRN> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelTorusImplicitEquation", 0, 0};

  // The axis is a unit vector.
  QelTorusImplicitEquation(const QelMathPoint& center, const QelMathVector& axis, double major, double minor);

  using QelMathFunctionRN::Eval;
  bool IsOption(int option) const override { return (option & ~QelMathAllOptions) == 0; }
  double Eval(const double* p) const override;
  double EvalFirstDeriv(int i, const double* p) const override;
  double EvalSecondDeriv(int i, int j, const double* p) const override;
  double EvalThirdDeriv(int i, int j, int k, const double* p) const override;
  QelMathInterval Eval(const QelMathInterval* box) const override;
  QelMathInterval EvalFirstDeriv(int i, const QelMathInterval* box) const override;
  QelMathInterval EvalSecondDeriv(int i, int j, const QelMathInterval* box) const override;
  QelMathInterval EvalThirdDeriv(int i, int j, int k, const QelMathInterval* box) const override;
  QelMathFunctionRN* Duplicate() const override;

 private:
  // The formulas, for numbers and for intervals.
  template <class Number>
  struct Arm;

  QelMathPoint _center;
  QelMathVector _axis;
  double _ratio;  // R / r
  double _scale;  // 1 / (R * r)
};
