/*
 * Declares a function that evaluates as the derivative of the f it is built on, and the variant
 * that its deep copies are made as.
 */
#pragma once

#include "platform/functions/QelMathCompositeX.h"

// The derivative of f. Its own third derivative, f's fourth, is a central difference.
class QEL_EXPORT QelMathDerivX : public QelMathFunctionClass<QelMathDerivX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathDerivX", 92, 92};

  explicit QelMathDerivX(const QelMathFunctionX* f);

  bool IsOption(int option) const override;
  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
};

// DeepDuplicateWithTol builds this type around the copied f, while Duplicate copy-constructs a
// plain QelMathDerivX.
class QEL_EXPORT QelMathDerivXDel : public QelMathOwningX<QelMathDerivX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
