#pragma once

#include "platform/functions/QelMathPolynomX.h"

// A polynomial of degree 5.
class QEL_EXPORT QelMathQuinticX : public QelMathFunctionClass<QelMathQuinticX, QelMathPolynomX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathQuinticX", 13, 13};
  static constexpr int kDegree = 5;

  // Six coefficients from the constant on; null gives the zero function.
  explicit QelMathQuinticX(const double* coefficients = nullptr, double origin = 0.0);
  // Values, slopes and second derivatives at the ends of [0, h]; the origin is h / 2.
  QelMathQuinticX(double v0, double d0, double s0, double v1, double d1, double s1, double h);

  QelMathFunctionX* Duplicate() const override;
};
