#pragma once

#include "platform/functions/QelMathPolynomXY.h"

// f(x, y) = constant + coefX * x + coefY * y: a coordinate of a plane. A polynomial of the degrees (1, 1).
class QEL_EXPORT QelMathLinearXY : public QelMathFunctionClass<QelMathLinearXY, QelMathPolynomXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathLinearXY", 11, 210};

  QelMathLinearXY(double constant, double coefX, double coefY);

  using QelMathPolynomXY::Eval;
  double Eval(double x, double y) const override;
  void EvalOrders(double x, double y, int order, double* out) const override;

  // The combination of u and v, so that curves on planes keep their closed forms.
  QelMathFunctionX* CreateCompositionX(const QelMathFunctionX* u, const QelMathFunctionX* v) const override;
  QelMathFunctionXY* Duplicate() const override;
};
