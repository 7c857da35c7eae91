#pragma once

#include "platform/functions/QelMathFunctionRN.h"
#include "platform/mathematics/QelMathPoint.h"

// The squared distance from a centre, divided by the squared radius of a sphere, minus 1: 0 on the sphere, -1
// at its centre.
class QEL_EXPORT QelSphereImplicitEquation
    : public QelMathFunctionClass<QelSphereImplicitEquation, QelMathFunctionRN> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelSphereImplicitEquation", 0, 0};

  QelSphereImplicitEquation(const QelMathPoint& center, double radius);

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
  double _scale;  // 1 / radius squared
};
