/*
 * Forwards evaluation on a chosen side, and the exchange of functions, to the implementation;
 * nothing is computed or checked at this level.
 */
#include "platform/interfaces/QelCompositeLaw.h"

#include "library/LawKvo.m/Laws/QelCompositeLawKvo.h"

double QelCompositeLaw::Eval(double t, QelLawSide side) const {
  return Impl<QelCompositeLawKvo>().Eval(t, side);
}

double QelCompositeLaw::EvalFirstDeriv(double t, QelLawSide side) const {
  return Impl<QelCompositeLawKvo>().EvalFirstDeriv(t, side);
}

double QelCompositeLaw::EvalSecondDeriv(double t, QelLawSide side) const {
  return Impl<QelCompositeLawKvo>().EvalSecondDeriv(t, side);
}

double QelCompositeLaw::EvalThirdDeriv(double t, QelLawSide side) const {
  return Impl<QelCompositeLawKvo>().EvalThirdDeriv(t, side);
}

// Despite its name this calls Replace, not Set: arcs outside the given parameters stay as they
// are.
void QelCompositeLaw::Set(int n, const double* params, const QelMathFunctionX** functions) {
  Impl<QelCompositeLawKvo>().Replace(n, params, functions);
}
