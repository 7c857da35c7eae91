#pragma once

#include "platform/functions/QelMathFunctionRN.h"
#include "platform/mathematics/QelMathPoint.h"

class QelTolerance;

// The squared distance from an axis minus the squared radius of a cone at that height, both weighted so that
// the numbers stay moderate for flat and for steep cones: 0 on the cone, below 0 inside.
class QEL_EXPORT QelConeImplicitEquation
    : public QelMathFunctionClass<QelConeImplicitEquation, QelMathFunctionRN> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelConeImplicitEquation", 0, 0};

  // The radius is that at the origin. It grows by the cosine, and the height by the sine, along a rule.
  QelConeImplicitEquation(const QelMathPoint& origin, const QelMathVector& axis, double radius, double cosine,
                          double sine, const QelTolerance& tolerance);

  using QelMathFunctionRN::Eval;
  using QelMathFunctionRN::EvalFirstDeriv;
  using QelMathFunctionRN::EvalSecondDeriv;
  using QelMathFunctionRN::EvalThirdDeriv;
  bool IsOption(int option) const override { return (option & ~255) == 0; }
  double Eval(const double* p) const override;
  double EvalFirstDeriv(int i, const double* p) const override;
  double EvalSecondDeriv(int i, int j, const double* p) const override;
  QelMathInterval Eval(const QelMathInterval* box) const override;
  QelMathInterval EvalFirstDeriv(int i, const QelMathInterval* box) const override;
  QelMathInterval EvalSecondDeriv(int i, int j, const QelMathInterval* box) const override;
  QelMathInterval EvalThirdDeriv(int i, int j, int k, const QelMathInterval* box) const override;
  QelMathFunctionRN* Duplicate() const override;

 private:
  QelMathPoint _origin;
  QelMathVector _axis;
  // (weight * distance)^2 - (slope * height + offset)^2
  double _weight, _slope, _offset;
};
