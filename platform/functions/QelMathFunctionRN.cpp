/*
 * Supplies the shared behaviour of functions of n variables: the combined Eval collects its
 * results from the single-result methods, while derivatives default to 0 and interval forms to the
 * whole line.
 */
#include "platform/functions/QelMathFunctionRN.h"

QelMathFunctionRN::QelMathFunctionRN(int n, QelSoftwareConfiguration*, const QelTolerance* tolerance)
    : _n(n), _tolerance(tolerance) {}

void QelMathFunctionRN::Eval(const double* p, int options, double* f, double* gradient,
                             double* hessian) const {
  // Each output is touched only when its option is set, so the others may be null.
  if (options & QelMathValue) *f = Eval(p);
  if (options & QelMathFirstDeriv)
    for (int i = 0; i < _n; ++i) gradient[i] = EvalFirstDeriv(i, p);
  // With n = 3 the entry for i = 1, j = 2 is at index 5. Symmetry is not used: both (i, j) and (j,
  // i) are evaluated.
  if (options & QelMathSecondDeriv)
    for (int i = 0; i < _n; ++i)
      for (int j = 0; j < _n; ++j) hessian[i * _n + j] = EvalSecondDeriv(i, j, p);
}

double QelMathFunctionRN::EvalFirstDeriv(int, const double*) const { return 0.0; }
double QelMathFunctionRN::EvalSecondDeriv(int, int, const double*) const { return 0.0; }
double QelMathFunctionRN::EvalThirdDeriv(int, int, int, const double*) const { return 0.0; }

QelMathInterval QelMathFunctionRN::Eval(const QelMathInterval*) const { return QelMathWholeLine(); }
QelMathInterval QelMathFunctionRN::EvalFirstDeriv(int, const QelMathInterval*) const {
  return QelMathWholeLine();
}
QelMathInterval QelMathFunctionRN::EvalSecondDeriv(int, int, const QelMathInterval*) const {
  return QelMathWholeLine();
}
QelMathInterval QelMathFunctionRN::EvalThirdDeriv(int, int, int, const QelMathInterval*) const {
  return QelMathWholeLine();
}

QelMathFunctionRN* QelMathFunctionRN::DeepDuplicate() const { return Duplicate(); }
// The tolerance is ignored unless a class overrides this.
QelMathFunctionRN* QelMathFunctionRN::DeepDuplicateWithTol(const QelTolerance*) const {
  return DeepDuplicate();
}
