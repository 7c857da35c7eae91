#include "platform/interfaces/QelPCurveEquation.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelPCurveEquation::Set(const QelMathFunctionX* u, const QelMathFunctionX* v, double start, double end,
                            double maxStart, double maxEnd, QelSurface* support) {
  QelUnavailable("QelPCurveEquation::Set", u, v, start, end, maxStart, maxEnd, support);
}

void QelPCurveEquation::SetEquationU(const QelMathFunctionX* u) {
  QelUnavailable("QelPCurveEquation::SetEquationU", u);
}

void QelPCurveEquation::SetEquationV(const QelMathFunctionX* v) {
  QelUnavailable("QelPCurveEquation::SetEquationV", v);
}
