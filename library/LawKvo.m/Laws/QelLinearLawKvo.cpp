/*
 * Makes the line of a linear law from its two end values, and converts between these and the
 * coefficients a and b. Reading and solving start from the definition and apply the scaling there;
 * SetCoefficients turns a and b into end values and goes through Set, so that its checks hold and
 * users are told.
 */
#include "library/LawKvo.m/Laws/QelLinearLawKvo.h"

#include <algorithm>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

QEL_KVO_CLASS_ENTRY(QelLinearLaw, QelLinearLawKvo)

// --- Set-up

std::unique_ptr<QelMathFunctionX> QelLinearLawKvo::MakePiece(double length, double v1, double v2) const {
  // The parameter counts from the arc's start, so the constant term is v1 itself.
  return std::make_unique<QelMathLinearX>(v1, (v2 - v1) / length);
}

void QelLinearLawKvo::GetCoefficients(double& a, double& b) const {
  double t1, v1, t2, v2;
  GetDefinition(t1, v1, t2, v2);
  // With scaling 2, the line through (1, 3) and (3, 7) gives a = 4 and b = 2.
  a = GetScaling() * (v2 - v1) / (t2 - t1);
  b = GetScaling() * (v1 * t2 - v2 * t1) / (t2 - t1);
}

void QelLinearLawKvo::SetCoefficients(double a, double b) {
  double t1, t2;
  GetDomain(t1, t2);
  Set(t1, a * t1 + b, t2, a * t2 + b);
}

// --- Evaluation

QelMathDiagnostic QelLinearLawKvo::SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                                     double valueTolerance) const {
  QelCheckDimension(solutions, 1);
  solutions.Reset();
  double t1, v1, t2, v2;
  GetDefinition(t1, v1, t2, v2);
  v1 *= GetScaling();
  v2 *= GetScaling();
  const auto [low, high] = std::minmax(v1, v2);
  // Written as a negation so that a NaN value ends here too, with the solutions already emptied.
  if (!(value >= low - valueTolerance && value <= high + valueTolerance)) return QelMathNoSolution;
  // Has to come before the division by v2 - v1, which is zero when both ends are equal.
  if (high - low <= valueTolerance) return QelMathInfinityOfSolutions;
  // A value just beyond an end's is taken there.
  const double t = std::clamp(t1 + (value - v1) / (v2 - v1) * (t2 - t1), t1, t2);
  solutions.AddPoint(&t);
  return QelMathSolved;
}

// --- Dump

void QelLinearLawKvo::Dump(QelKvoOutput& output) const {
  QelLawKvo::Dump(output);
  output << " Dump LinearLaw Values :\n"
         << " ---------------------\n"
         << " Value at the first parameter is " << GetFirstValue() << "\n"
         << " Value at the second parameter is " << GetSecondValue() << "\n";
}
