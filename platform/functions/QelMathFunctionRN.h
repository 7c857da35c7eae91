#pragma once

#include "platform/functions/QelMathFunctionClass.h"

class QelSoftwareConfiguration;

// A real function of n variables, such as the implicit equation of a surface. Points are arrays of n
// numbers, boxes arrays of n intervals; indices run from 0.
class QEL_EXPORT QelMathFunctionRN : public QelMathFunctionClass<QelMathFunctionRN, QelMathFunctionGeneral> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathFunctionRN", 0, 0};

  // The configuration is accepted, without effect: the newest behaviour always holds.
  explicit QelMathFunctionRN(int n, QelSoftwareConfiguration* configuration = nullptr,
                             const QelTolerance* tolerance = nullptr);

  int GetNumberOfVariables() const override { return _n; }
  const QelTolerance* GetToleranceObject() const override { return _tolerance; }

  virtual double Eval(const double* p) const = 0;
  // `options` of QelMathEvalOption: the value, the gradient and the n * n second derivatives, row by row.
  virtual void Eval(const double* p, int options, double* f, double* gradient, double* hessian) const;
  // Derivatives that a class leaves out are 0.
  virtual double EvalFirstDeriv(int i, const double* p) const;
  virtual double EvalSecondDeriv(int i, int j, const double* p) const;
  virtual double EvalThirdDeriv(int i, int j, int k, const double* p) const;

  // The whole line when not offered.
  virtual QelMathInterval Eval(const QelMathInterval* box) const;
  virtual QelMathInterval EvalFirstDeriv(int i, const QelMathInterval* box) const;
  virtual QelMathInterval EvalSecondDeriv(int i, int j, const QelMathInterval* box) const;
  virtual QelMathInterval EvalThirdDeriv(int i, int j, int k, const QelMathInterval* box) const;

  virtual QelMathFunctionRN* Duplicate() const = 0;
  virtual QelMathFunctionRN* DeepDuplicate() const;
  virtual QelMathFunctionRN* DeepDuplicateWithTol(const QelTolerance* tolerance) const;

 private:
  int _n;
  const QelTolerance* _tolerance;
};
