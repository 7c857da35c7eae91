#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelX.h"

// A coordinate of the parabola Y^2 = 2 p X in an oblique frame: a * X(w) + b * Y(w) + c, with
//   X(w) = w^2 / sqrt(w^2 + 4 p^2),  Y(w) = sqrt(2 p) * w / (w^2 + 4 p^2)^(1/4).
// The parameter w is the length at the vertex, and nearly X far away from it. p is at least 0.
class QEL_EXPORT QelPParabolaEquationXY
    : public QelMathFunctionClass<QelPParabolaEquationXY, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelPParabolaEquationXY", 0, 0};

  QelPParabolaEquationXY(double p, double a, double b, double c) : _p(p), _a(a), _b(b), _c(c) {}
  // The parameter of the point at a height Y.
  static double GetParamAtHeight(double p, double y);
  // X and Y with their derivatives up to the order.
  static void EvalFrame(double p, double w, int order, double* x, double* y);

  bool IsOption(int option) const override { return (option & (~QelMathAllOptions | QelMathValue)) == 0; }
  void EvalOrders(double x, int order, double* out) const override;
  // Of the function exact up to rounding, of two derivatives the sum of the exact ranges of X's and Y's, of
  // the third one the whole line.
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance&,
                                      const QelMathAttrScaleOption* = nullptr) const override {
    return Eval(x);
  }
  QelMathFunctionX* Duplicate() const override { return new QelPParabolaEquationXY(*this); }

 private:
  double _p, _a, _b, _c;
};
