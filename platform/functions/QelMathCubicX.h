#pragma once

#include "platform/functions/QelMathPolynomX.h"

// A polynomial of degree 3, given by four coefficients from the constant on; null gives the zero function.
class QEL_EXPORT QelMathCubicX : public QelMathFunctionClass<QelMathCubicX, QelMathPolynomX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathCubicX", 12, 12};
  static constexpr int kDegree = 3;

  explicit QelMathCubicX(const double* coefficients = nullptr, double origin = 0.0);

  QelMathFunctionX* Duplicate() const override;
};
