#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelX.h"

// A coordinate of a branch of a hyperbola in an oblique frame, over the coordinate t along the second axis:
//   first * A * sqrt(1 + t^2 / B^2) + second * t + constant.
// A and B are not 0.
class QEL_EXPORT QelPHyperbolaEquationX
    : public QelMathFunctionClass<QelPHyperbolaEquationX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelPHyperbolaEquationX", 0, 0};

  QelPHyperbolaEquationX(double A, double B, double first = 1, double second = 0, double constant = 0)
      : _a(first * A), _b(B), _second(second), _constant(constant) {}

  bool IsOption(int option) const override { return (option & (~QelMathAllOptions | QelMathValue)) == 0; }
  void EvalOrders(double t, int order, double* out) const override;
  // Exact up to rounding.
  QelMathInterval EvalInterval(const QelMathInterval& t, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& t, const QelTolerance&,
                                      const QelMathAttrScaleOption* = nullptr) const override {
    return Eval(t);
  }
  QelMathFunctionX* Duplicate() const override { return new QelPHyperbolaEquationX(*this); }

 private:
  double _a, _b, _second, _constant;
};
