#pragma once

#include "platform/functions/QelMathCompositeXY.h"

// F(x, y) = f(x) + g(y).
class QEL_EXPORT QelMathSumXYs : public QelMathFunctionClass<QelMathSumXYs, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathSumXYs", 51, 0};

  QelMathSumXYs(const QelMathFunctionX* f, const QelMathFunctionX* g);

  using QelMathCompositeXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  // The sum of both images: exact, since the variables are independent.
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  QelMathFunctionXY* Duplicate() const override;
  // For sums: the sum of both combinations.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;
};
