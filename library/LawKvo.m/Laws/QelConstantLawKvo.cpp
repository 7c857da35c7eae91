/*
 * Keeps a constant law as a one-arc law with the same number at both ends, so that the shared
 * one-arc code can carry it. Values are checked before they are stored.
 */
#include "library/LawKvo.m/Laws/QelConstantLawKvo.h"

#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

QEL_KVO_CLASS_ENTRY(QelConstantLaw, QelConstantLawKvo)

std::unique_ptr<QelMathFunctionX> QelConstantLawKvo::MakePiece(double, double v1, double) const {
  // A single coefficient is enough, as Set and SetValue give both ends the same value.
  return std::make_unique<QelMathPolynomX>(0, &v1);
}

void QelConstantLawKvo::Set(double t1, double t2, double value) {
  QelCheckNumber(value, "Value");
  QelOneArcLawKvo::Set(t1, value, t2, value);
}

void QelConstantLawKvo::SetValue(double value) {
  QelCheckNumber(value, "Value");
  Change(GetParams(), value, value);
}

QelMathDiagnostic QelConstantLawKvo::SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                                       double valueTolerance) const {
  QelCheckDimension(solutions, 1);
  solutions.Reset();
  // Scaling counts: with scaling 2 and value 3, asking for 6 holds at every t, so solutions stays
  // empty.
  const bool isTaken = std::abs(value - GetScaling() * GetValue()) <= valueTolerance;
  return isTaken ? QelMathInfinityOfSolutions : QelMathNoSolution;
}

void QelConstantLawKvo::Dump(QelKvoOutput& output) const {
  QelLawKvo::Dump(output);
  output << " Dump ConstantLaw Values :\n"
         << " ---------------------\n"
         << " Value is " << GetValue() << "\n";
}
