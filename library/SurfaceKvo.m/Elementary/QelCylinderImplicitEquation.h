#pragma once

#include "platform/functions/QelMathFunctionRN.h"
#include "platform/mathematics/QelMathPoint.h"

// The squared distance from an axis, divided by that of a cylinder, minus 1: 0 on the cylinder, -1 on the
// axis.
class QEL_EXPORT QelCylinderImplicitEquation
    : public QelMathFunctionClass<QelCylinderImplicitEquation, QelMathFunctionRN> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelCylinderImplicitEquation", 0, 0};

  QelCylinderImplicitEquation(const QelMathPoint& center, const QelMathVector& axis, double radius);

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
  QelMathPoint _center;
  QelMathVector _axis;
  double _scale;  // 1 / (radius * length of the axis) squared
};
