/*
 * Evaluates a weighted sum of n variables plus a constant, for points and for boxes. Since the
 * function is linear, its first derivatives are the stored coefficients wherever they are asked
 * for, and the ranges of the higher ones are exactly zero.
 */
#include "platform/functions/QelMathLinearRN.h"

// Copies the n coefficients, so the caller's array need not outlive the call.
QelMathLinearRN::QelMathLinearRN(int n, const double* coefficients, double constant,
                                 const QelTolerance& tolerance, QelSoftwareConfiguration* configuration)
    : QelMathFunctionClass(n, configuration, &tolerance),
      _coefficients(coefficients, coefficients + n),
      _constant(constant) {}

// True when no bit lies outside QelMathAllOptions.
bool QelMathLinearRN::IsOption(int option) const { return (option & ~QelMathAllOptions) == 0; }

double QelMathLinearRN::Eval(const double* p) const {
  return QelScalarProductND(GetNumberOfVariables(), _coefficients.data(), p) + _constant;
}

double QelMathLinearRN::EvalFirstDeriv(int i, const double*) const { return _coefficients[i]; }

QelMathInterval QelMathLinearRN::Eval(const QelMathInterval* box) const {
  // With constant 1, coefficients 2 and -1 and the box [0, 1] x [0, 3], the sum goes from [1, 1]
  // over [1, 3] to [-2, 3].
  QelMathInterval sum(_constant, _constant);
  for (int i = 0; i < GetNumberOfVariables(); ++i) sum = sum + box[i] * _coefficients[i];
  return sum;
}

QelMathInterval QelMathLinearRN::EvalFirstDeriv(int i, const QelMathInterval*) const {
  return {_coefficients[i], _coefficients[i]};
}
QelMathInterval QelMathLinearRN::EvalSecondDeriv(int, int, const QelMathInterval*) const {
  return {0.0, 0.0};
}
QelMathInterval QelMathLinearRN::EvalThirdDeriv(int, int, int, const QelMathInterval*) const {
  return {0.0, 0.0};
}

QelMathFunctionRN* QelMathLinearRN::Duplicate() const { return new QelMathLinearRN(*this); }

std::size_t QelMathLinearRN::GetDynamicMemoryBytes() const {
  return _coefficients.capacity() * sizeof(double);
}
