#pragma once

#include "platform/functions/QelMathCompositeX.h"

class QelMathPolynomX;

// numerator(x) / denominator(x). Several fractions may share one denominator, wrapped in a memory so that it
// is evaluated once.
class QEL_EXPORT QelMathFractionX : public QelMathFunctionClass<QelMathFractionX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathFractionX", 20, 20};

  QelMathFractionX(const QelMathFunctionX* numerator, const QelMathFunctionX* denominator,
                   const QelTolerance& tolerance);

  const QelMathFunctionX* GetNumerator() const { return Component(0); }
  const QelMathFunctionX* GetDenominator() const { return Component(1); }
  const QelTolerance* GetToleranceObject() const override { return _tolerance; }

  using QelMathCompositeX::Eval;
  void Eval(double x, int options, double* f, double* d1, double* d2) const override;
  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  // Exact for polynomials of usual degrees.
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  // Fractions of polynomials over the same one: another such fraction.
  QelMathFunctionX* FormalCombination(int n, const QelMathFunctionX* const* functions,
                                      const double* coefficients, double constant) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  template <int Order>
  void EvalUpTo(double x, double* out) const;

  const QelTolerance* _tolerance;
  // A plain polynomial over a remembered denominator, as the coordinates of NURBS curves are: evaluated
  // without calls between the three functions.
  const QelMathPolynomX* _numerator = nullptr;
};

class QEL_EXPORT QelMathFractionXDel : public QelMathOwningX<QelMathFractionX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
