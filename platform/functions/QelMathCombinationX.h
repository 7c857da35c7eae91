/*
 * Declares a weighted sum of functions of one variable. The functions are held as pointers by
 * QelMathCompositeX and the weights, with the constant behind them, in an array of this class. The
 * plain class only refers to its functions, while the Del twin deletes them when it goes.
 */
#pragma once

#include "platform/functions/QelMathCompositeX.h"

// The sum of coefficients[i] * functions[i], plus a constant.
class QEL_EXPORT QelMathCombinationX : public QelMathFunctionClass<QelMathCombinationX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathCombinationX", 50, 50};

  QelMathCombinationX(int n, const QelMathFunctionX* const* functions, const double* coefficients,
                      double constant);

  const double* GetCoefficients() const { return _coefficients.Data(); }  // n coefficients, the constant

  void EvalOrders(double x, int order, double* out) const override;
  void EvalBatch(int count, const double* x, int options, double* f, double* d1, double* d2) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
  std::size_t GetDynamicMemoryBytes() const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;

 private:
  QelMathSmallArray<double, 5> _coefficients;
};

// A function that stands in several terms is deleted once, since DeleteComponents skips repeated
// pointers. Nobody else may delete the functions or give them to a second owning twin.
class QEL_EXPORT QelMathCombinationXDel : public QelMathOwningX<QelMathCombinationX> {
 public:
  using QelMathOwningX::QelMathOwningX;

  // Takes over the functions: in closed form where there is one.
  static QelMathFunctionX* Create(int n, QelMathFunctionX* const* functions, const double* coefficients,
                                  double constant = 0.0);
};
