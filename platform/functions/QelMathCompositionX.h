/*
 * Declares the composition of two functions of one variable, with a sharing class and an owning
 * twin.
 */
#pragma once

#include "platform/functions/QelMathCompositeX.h"

// outer(inner(x)). Made by QelMathFunctionX::CreateCompositionX, which knows the closed forms.
class QEL_EXPORT QelMathCompositionX : public QelMathFunctionClass<QelMathCompositionX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathCompositionX", 90, 90};

  QelMathCompositionX(const QelMathFunctionX* outer, const QelMathFunctionX* inner);

  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  // Shares both functions without owning them, also when called on the Del twin.
  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
};

// Deletes both functions in its destructor, once if outer and inner are the same object. It can't
// be copied, as two owners would delete them twice.
class QEL_EXPORT QelMathCompositionXDel : public QelMathOwningX<QelMathCompositionX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
