/*
 * Declares a function held as four plain numbers, so that a copy refers to nothing else. Its
 * derivatives keep the same shape, which lets point values and interval ranges come from closed
 * forms.
 */
#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelX.h"

// A * cosh(W * x) + B * sinh(W * x) + C.
class QEL_EXPORT QelMathHyperbolicX : public QelMathFunctionClass<QelMathHyperbolicX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathHyperbolicX", 40, 40};

  QelMathHyperbolicX(double A, double B, double C, double W);

  double GetA() const { return _A; }
  double GetB() const { return _B; }
  double GetC() const { return _C; }
  double GetW() const { return _W; }

  bool IsOption(int option) const override;
  // Writes order + 1 numbers to out, at most four.
  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  QelMathFunctionX* Duplicate() const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  // With W = 0 the function is the constant A + C.
  double _A, _B, _C, _W;
};
