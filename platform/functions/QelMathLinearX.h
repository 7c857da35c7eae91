/*
 * Declares a straight line that leaves storage and evaluation to the polynomial base and adds
 * names for its two numbers.
 */
#pragma once

#include "platform/functions/QelMathPolynomX.h"

// constant + slope * x.
class QEL_EXPORT QelMathLinearX : public QelMathFunctionClass<QelMathLinearX, QelMathPolynomX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathLinearX", 11, 11};
  static constexpr int kDegree = 1;

  QelMathLinearX(double constant, double slope);

  double GetShift() const;                                  // the value at 0
  double GetScale() const { return GetCoefficients()[1]; }  // the slope

  QelMathFunctionX* Duplicate() const override;
};
