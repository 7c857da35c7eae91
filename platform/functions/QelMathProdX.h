/*
 * A product of two functions in two forms: the plain class takes pointers to its factors, and the
 * one built on QelMathOwningX is what a deep copy returns, made from the copied factors.
 */
#pragma once

#include "platform/functions/QelMathCompositeX.h"

// f(x) * g(x).
class QEL_EXPORT QelMathProdX : public QelMathFunctionClass<QelMathProdX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathProdX", 91, 91};

  QelMathProdX(const QelMathFunctionX* f, const QelMathFunctionX* g);

  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
};

class QEL_EXPORT QelMathProdXDel : public QelMathOwningX<QelMathProdX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
