#pragma once

#include "platform/functions/QelMathFunctionGeneral.h"

class QelMathAttrScaleOption;

// A real function f(x) of one variable with its derivatives up to the third. Functions do not end where they
// are used: polynomials, equations and the end pieces of a piecewise function simply go on.
//
// Two bases implement the point forms from less: QelMathKernelX from EvalOrders alone, QelMathBasisFunctionX
// from the value alone. A class that overrides one form of Eval or of a derivative writes
// `using QelMathFunctionX::Eval;`, since the overloads hide each other.
class QEL_EXPORT QelMathFunctionX : public QelMathFunctionGeneral {
 public:
  const char* IsA() const override;
  bool IsAKindOf(const char* name) const override;
  int GetNumberOfVariables() const override { return 1; }
  // The revision of everything that the value at x depends on.
  virtual unsigned GetRevisionAt([[maybe_unused]] double x) const { return GetDeepRevision(); }

  // At a point. `options` is a mask of QelMathEvalOption, up to the second derivative; only what is asked
  // is written.
  virtual double Eval(double x) const = 0;
  virtual void Eval(double x, int options, double* f, double* d1, double* d2) const = 0;
  virtual double EvalFirstDeriv(double x) const = 0;
  virtual double EvalSecondDeriv(double x) const = 0;
  virtual double EvalThirdDeriv(double x) const = 0;
  // Value and derivatives up to `order` (0 to 3) in one pass, to out[0] ... out[order].
  virtual void EvalOrders(double x, int order, double* out) const = 0;

  // At `count` abscissae; each array asked for receives `count` numbers.
  virtual void EvalBatch(int count, const double* x, int options, double* f, double* d1, double* d2) const;
  // The same on a regular grid from end to end of the domain; a single abscissa is the lower end.
  virtual void Eval(const QelMathInterval& domain, int count, int options, double* f, double* d1,
                    double* d2) const;

  // Over an interval: each result contains every value taken on it, up to rounding. The whole line means
  // that the form is not offered, or finds no bounds there. `options` up to QelMathSecondDerivRange.
  virtual QelMathInterval Eval(const QelMathInterval& x) const;
  virtual void Eval(const QelMathInterval& x, int options, QelMathInterval* f, QelMathInterval* d1,
                    QelMathInterval* d2) const;
  virtual QelMathInterval EvalFirstDeriv(const QelMathInterval& x) const;
  virtual QelMathInterval EvalSecondDeriv(const QelMathInterval& x) const;
  virtual QelMathInterval EvalThirdDeriv(const QelMathInterval& x) const;
  // The single form above for an order from 0 to 3; those for all orders up to one.
  QelMathInterval EvalIntervalOrder(const QelMathInterval& x, int order) const;
  void EvalIntervalOrders(const QelMathInterval& x, int order, QelMathInterval* out) const;
  // The tight range of the values; see ComputeOptimalImageFunctionX.
  virtual QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                              const QelMathAttrScaleOption* scale = nullptr) const;

  // Copies belong to the caller. Duplicate shares the functions that this one is made of, without owning
  // them; the deep copies depend on nothing but the tolerance object, which a null pointer keeps as it is.
  virtual QelMathFunctionX* Duplicate() const = 0;
  virtual QelMathFunctionX* DeepDuplicate() const;
  virtual QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const;

  // The derivative: in closed form where there is one, else a function that refers to this one.
  virtual QelMathFunctionX* CreateDeriv() const;

  // coefficients[i] * functions[i] summed, plus the constant: in closed form where there is one, else a
  // function that refers to the given ones. Null when n < 1 or a function is missing.
  static QelMathFunctionX* CreateCombination(int n, const QelMathFunctionX* const* functions,
                                             const double* coefficients, double constant = 0.0);
  // The closed form alone, or null. It is asked from the first of the functions.
  virtual QelMathFunctionX* FormalCombination(int n, const QelMathFunctionX* const* functions,
                                              const double* coefficients, double constant) const;

  // outer(inner(x)), referring to both or, in closed form, independent of them. Null when one is missing.
  static QelMathFunctionX* CreateCompositionX(const QelMathFunctionX* outer, const QelMathFunctionX* inner);
  // The same, taking over both functions.
  static QelMathFunctionX* CreateCompositionXDel(QelMathFunctionX* outer, QelMathFunctionX* inner);

  // The oriented integral, to an absolute precision or to one relative to its size. An integral that
  // vanishes is found to 1e-12 of the integral of |f|. After 20000 pieces it ends with what it has, and makes
  // a report when that isn't as precise.
  double Integrate(double from, double to, double precision) const;
  double IntegrateRelative(double from, double to, double relativePrecision) const;
};
