/*
 * Declares a linear function of n variables that owns its coefficients and is not changed by its
 * own methods after construction. Point and box forms read the same vector, whose length is the
 * number of variables given to the base.
 */
#pragma once

#include <vector>

#include "platform/functions/QelMathFunctionRN.h"

// The sum of coefficients[i] * p[i], plus a constant.
class QEL_EXPORT QelMathLinearRN : public QelMathFunctionClass<QelMathLinearRN, QelMathFunctionRN> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathLinearRN", 0, 0};

  QelMathLinearRN(int n, const double* coefficients, double constant, const QelTolerance& tolerance,
                  QelSoftwareConfiguration* configuration);

  // Stays owned by this object and must not be used after it is gone.
  const double* GetCoefficients() const { return _coefficients.data(); }

  using QelMathFunctionRN::Eval;
  bool IsOption(int option) const override;
  double Eval(const double* p) const override;
  // The point is not read; i must lie from 0 to n - 1.
  double EvalFirstDeriv(int i, const double* p) const override;
  QelMathInterval Eval(const QelMathInterval* box) const override;
  QelMathInterval EvalFirstDeriv(int i, const QelMathInterval* box) const override;
  // Zero for whatever i, j and box, none of which is read.
  QelMathInterval EvalSecondDeriv(int i, int j, const QelMathInterval* box) const override;
  QelMathInterval EvalThirdDeriv(int i, int j, int k, const QelMathInterval* box) const override;
  using QelMathFunctionRN::EvalSecondDeriv;
  using QelMathFunctionRN::EvalThirdDeriv;

  QelMathFunctionRN* Duplicate() const override;
  std::size_t GetDynamicMemoryBytes() const override;

 private:
  std::vector<double> _coefficients;
  double _constant;
};
