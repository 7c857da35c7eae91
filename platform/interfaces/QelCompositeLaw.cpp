/*
 * Passes evaluation on a chosen side, and the replacement of arcs, to QelUnavailable. Whole-number
 * parameters arrive here too, as the int forms in the header convert them first: Eval(2, side)
 * comes in as 2.0.
 */
#include "platform/interfaces/QelCompositeLaw.h"

#include "platform/interfaces/QelUnavailable.h"

double QelCompositeLaw::Eval(double t, QelLawSide side) const {
  QelUnavailable("QelCompositeLaw::Eval", t, side);
}

double QelCompositeLaw::EvalFirstDeriv(double t, QelLawSide side) const {
  QelUnavailable("QelCompositeLaw::EvalFirstDeriv", t, side);
}

double QelCompositeLaw::EvalSecondDeriv(double t, QelLawSide side) const {
  QelUnavailable("QelCompositeLaw::EvalSecondDeriv", t, side);
}

double QelCompositeLaw::EvalThirdDeriv(double t, QelLawSide side) const {
  QelUnavailable("QelCompositeLaw::EvalThirdDeriv", t, side);
}

void QelCompositeLaw::Set(int n, const double* params, const QelMathFunctionX** functions) {
  QelUnavailable("QelCompositeLaw::Set", n, params, functions);
}
