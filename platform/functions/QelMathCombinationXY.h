/*
 * Declares a weighted sum of functions of two variables plus a constant. Pointers to the functions
 * sit in QelMathCompositeXY, which deletes just those handed to Own; the coefficients are stored
 * here by value.
 */
#pragma once

#include "platform/functions/QelMathCompositeXY.h"

// The sum of coefficients[i] * functions[i], plus a constant.
class QEL_EXPORT QelMathCombinationXY
    : public QelMathFunctionClass<QelMathCombinationXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathCombinationXY", 50, 250};

  QelMathCombinationXY(int n, const QelMathFunctionXY* const* functions, const double* coefficients,
                       double constant);

  int GetNumberOfFunctions() const { return GetCount(); }
  // Null where a component is missing. The caller gets no ownership.
  const QelMathFunctionXY* GetFunction(int i) const { return Component(i); }
  const double* GetCoefficients() const { return _coefficients.Data(); }  // n coefficients, the constant

  using QelMathCompositeXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  // Asks the function itself only if there is one term with a coefficient from -1 to 1; otherwise
  // the base class does the work.
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  // The copy owns none of the functions, even if this one does, so they must outlive it.
  QelMathFunctionXY* Duplicate() const override;
  // The terms of all combinations taken together: in closed form, else as another combination.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;
  std::size_t GetDynamicMemoryBytes() const override;

  int _IsStreamable(int version, unsigned char& exact) const override;
  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  QelMathSmallArray<double, 5> _coefficients;
};
