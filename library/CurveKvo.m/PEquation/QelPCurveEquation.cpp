/*
 * Passes each call unchanged to the implementation; the functions are checked and copied there, so
 * nothing is refused or kept at this level.
 */
#include "platform/interfaces/QelPCurveEquation.h"

#include "library/CurveKvo.m/PEquation/QelPCurveEquationKvo.h"

void QelPCurveEquation::Set(const QelMathFunctionX* u, const QelMathFunctionX* v, double start, double end,
                            double maxStart, double maxEnd, QelSurface* support) {
  Impl<QelPCurveEquationKvo>().Set(u, v, start, end, maxStart, maxEnd, support);
}

void QelPCurveEquation::SetEquationU(const QelMathFunctionX* u) {
  Impl<QelPCurveEquationKvo>().SetEquationU(u);
}

void QelPCurveEquation::SetEquationV(const QelMathFunctionX* v) {
  Impl<QelPCurveEquationKvo>().SetEquationV(v);
}
