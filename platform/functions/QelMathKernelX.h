#pragma once

#include "platform/functions/QelMathFunctionX.h"

// Base of the functions that compute the value and all derivatives in one pass: they write EvalOrders and
// EvalInterval, all other forms follow from these two.
class QEL_EXPORT QelMathKernelX : public QelMathFunctionX {
 public:
  using QelMathFunctionX::Eval;

  double Eval(double x) const override;
  void Eval(double x, int options, double* f, double* d1, double* d2) const override;
  double EvalFirstDeriv(double x) const override;
  double EvalSecondDeriv(double x) const override;
  double EvalThirdDeriv(double x) const override;
  void EvalOrders(double x, int order, double* out) const override = 0;

  QelMathInterval Eval(const QelMathInterval& x) const override;
  QelMathInterval EvalFirstDeriv(const QelMathInterval& x) const override;
  QelMathInterval EvalSecondDeriv(const QelMathInterval& x) const override;
  QelMathInterval EvalThirdDeriv(const QelMathInterval& x) const override;
  // The derivative of an order (0 to 3) over an interval that is not empty; the whole line by default.
  virtual QelMathInterval EvalInterval(const QelMathInterval& x, int order) const;
};
