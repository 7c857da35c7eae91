/*
 * Decides whether two laws agree within a tolerance and leaves the verdict in the result as well
 * as in the return value. The entry for general laws fetches both implementations, compares the
 * common part, and then picks the overload for their type. That order matters: the overloads take
 * equal constraint counts and parameters for granted and don't look at them again. The first
 * mismatch ends the comparison. Laws that contradict themselves or have an unlisted type give an
 * error, not a difference.
 */
#include "library/LawKvo.m/Laws/QelCompareLaws.h"

#include <memory>

#include "library/LawKvo.m/Laws/QelCompositeLawKvo.h"
#include "library/LawKvo.m/Laws/QelConstantLawKvo.h"
#include "library/LawKvo.m/Laws/QelLinearLawKvo.h"
#include "library/LawKvo.m/Laws/QelSTypeLawKvo.h"
#include "library/LawKvo.m/Laws/QelSplineLawKvo.h"
#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/Shared.m/Comparison/QelCompareFunctions.h"
#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "library/Shared.m/Comparison/QelCompareValues.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/mathematics/QelMathAttr.h"

namespace {

// What all laws have.
bool SameBase(const QelLawKvo& first, const QelLawKvo& second, double tolerance, QelCompareResult& result) {
  if (first.IsPeriodic() != second.IsPeriodic() ||
      first.GetScaleOptionState() != second.GetScaleOptionState()) {
    return result.SetOutcome(QelCompareDifferent);
  }
  const int count = first.GetNumberOfConstraints();
  // This comes before the counts are compared, so that 0 against 3 constraints is an error and 2
  // against 3 a difference.
  if (count < 1 || second.GetNumberOfConstraints() < 1) return result.SetOutcome(QelCompareError);
  if (count != second.GetNumberOfConstraints()) return result.SetOutcome(QelCompareDifferent);
  if (!SameData(first.GetScaling(), second.GetScaling(), tolerance, result)) return false;
  // Both states are equal by now, so the first one speaks for both laws. The attributes are read
  // only when an option is set.
  if (first.GetScaleOptionState() != 0) {
    QelMathAttrScaleOption firstOption, secondOption;
    first.GetScaleOptionAttribute(firstOption);
    second.GetScaleOptionAttribute(secondOption);
    if (!SameData(firstOption, secondOption, result)) return false;
  }
  // The overloads for the kinds rely on this loop: they read the parameters again but throw them
  // away.
  for (int i = 0; i < count; ++i) {
    if (!SameData(first.GetConstraintParam(i), second.GetConstraintParam(i), tolerance, result)) return false;
  }
  return true;
}

// The cast isn't checked at run time. It holds only because SameKind has matched the type code
// before it asks for the class.
template <class Law>
const Law* As(const QelLawKvo& law) {
  return static_cast<const Law*>(&law);
}

bool SameKind(const QelLawKvo& first, const QelLawKvo& second, double tolerance, QelCompareResult& result) {
  if (first.GetType() != second.GetType()) return result.SetOutcome(QelCompareDifferent);
  // The first law's count serves both, since SameBase has found the counts equal.
  const int constraints = first.GetNumberOfConstraints();
  switch (first.GetType()) {
    case QelConstantLawKvo::kInfo.persistentType:
      return SameData(As<QelConstantLawKvo>(first), As<QelConstantLawKvo>(second), tolerance, result);
    case QelLinearLawKvo::kInfo.persistentType:
      return SameData(As<QelLinearLawKvo>(first), As<QelLinearLawKvo>(second), tolerance, result);
    case QelSTypeLawKvo::kInfo.persistentType:
      return SameData(As<QelSTypeLawKvo>(first), As<QelSTypeLawKvo>(second), tolerance, result);
    case QelSplineLawKvo::kInfo.persistentType:
      return SameData(As<QelSplineLawKvo>(first), As<QelSplineLawKvo>(second), constraints, tolerance,
                      result);
    case QelCompositeLawKvo::kInfo.persistentType:
      return SameData(As<QelCompositeLawKvo>(first), As<QelCompositeLawKvo>(second), constraints, tolerance,
                      result);
    default:
      return result.SetOutcome(QelCompareError);
  }
}

// The values at the two ends; the parameters are compared already.
bool SameEndValues(const QelOneArcLawKvo& first, const QelOneArcLawKvo& second, double tolerance,
                   QelCompareResult& result) {
  // The second call overwrites t1 and t2, which are needed only to fill the argument list.
  double t1, t2, firstValues[2], secondValues[2];
  first.GetDefinition(t1, firstValues[0], t2, firstValues[1]);
  second.GetDefinition(t1, secondValues[0], t2, secondValues[1]);
  return SameData(firstValues, secondValues, 2, tolerance, result);
}

// A derivative that may be given or not.
struct OptionalNumber {
  bool isGiven;
  double value;
};
bool SameData(const OptionalNumber& first, const OptionalNumber& second, double tolerance,
              QelCompareResult& result) {
  // Two missing derivatives are the same, and their values aren't looked at. One that is given as
  // 0.0 differs from one that is missing, although both carry the value 0.0.
  return QelSetSame(first.isGiven == second.isGiven &&
                        (!first.isGiven || QelIsSameNumber(first.value, second.value, tolerance)),
                    result);
}
OptionalNumber SlopeOf(const QelSplineLawKvo& law, int i) {
  // Starts at zero so that the returned pair holds a defined number also when no slope is given.
  double slope = 0.0;
  const bool isGiven = law.GetSlope(i, slope);
  return {isGiven, slope};
}
OptionalNumber SecondDerivativeOf(const QelSplineLawKvo& law, int i) {
  double second = 0.0;
  const bool isGiven = law.GetSecondDerivative(i, second);
  return {isGiven, second};
}

}  // namespace

bool SameData(const QelLaw* first, const QelLaw* second, double tolerance, QelCompareResult& result) {
  // A pair that its addresses settle ends here; the implementations are fetched only for the
  // others.
  if (const auto decided = QelCompareAddresses(first, second, result, QelIfMissing::Different))
    return *decided;
  const auto* const a = static_cast<const QelLawKvo*>(QelKvoObject::GetImplKvo(first));
  const auto* const b = static_cast<const QelLawKvo*>(QelKvoObject::GetImplKvo(second));
  if (!a || !b) return ActOnNullPointer(result);  // removed
  // SameBase must come first, and a failure there skips SameKind. The outcome is tested too, so a
  // true return value alone isn't enough for equal laws.
  return SameBase(*a, *b, tolerance, result) && SameKind(*a, *b, tolerance, result) &&
         result.Outcome == QelCompareSame;
}

bool SameData(const QelConstantLawKvo* first, const QelConstantLawKvo* second, double tolerance,
              QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  return SameData(first->GetValue(), second->GetValue(), tolerance, result);
}

bool SameData(const QelLinearLawKvo* first, const QelLinearLawKvo* second, double tolerance,
              QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  return SameEndValues(*first, *second, tolerance, result);
}

bool SameData(const QelSTypeLawKvo* first, const QelSTypeLawKvo* second, double tolerance,
              QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  int firstOrders[2], secondOrders[2];
  first->GetNullDerivativeOrders(firstOrders[0], firstOrders[1]);
  second->GetNullDerivativeOrders(secondOrders[0], secondOrders[1]);
  // The orders are whole numbers and are compared without the tolerance, before the end values.
  return SameData(firstOrders, secondOrders, 2, result) && SameEndValues(*first, *second, tolerance, result);
}

bool SameData(const QelSplineLawKvo* first, const QelSplineLawKvo* second, int constraints, double tolerance,
              QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  if (first->HasPeriodicConstraints() != second->HasPeriodicConstraints())
    return result.SetOutcome(QelCompareDifferent);
  // Each arc lies between two neighbouring constraints, so 4 constraints need 3 arcs. Any other
  // number makes the law inconsistent, which is an error even when both laws have the same wrong
  // number.
  if (first->GetNumberOfArcs() != constraints - 1 || second->GetNumberOfArcs() != constraints - 1)
    return result.SetOutcome(QelCompareError);
  for (int i = 0; i < constraints; ++i) {
    // One t is enough for both laws: its value is dropped, as the parameters have been compared
    // with the common part.
    double t, a, b;
    first->GetConstraint(i, t, a);
    second->GetConstraint(i, t, b);
    if (!SameData(a, b, tolerance, result) ||
        !SameData(SlopeOf(*first, i), SlopeOf(*second, i), tolerance, result) ||
        !SameData(SecondDerivativeOf(*first, i), SecondDerivativeOf(*second, i), tolerance, result)) {
      return false;
    }
  }
  // The comparison of general laws also reads the outcome, so it is set here once all constraints
  // have passed.
  return result.SetOutcome(QelCompareSame);
}

bool SameData(const QelCompositeLawKvo* first, const QelCompositeLawKvo* second, int constraints,
              double tolerance, QelCompareResult& result) {
  if (!first || !second) return ActOnNullPointer(result);
  if (first->GetNumberOfArcs() != constraints - 1 || second->GetNumberOfArcs() != constraints - 1)
    return result.SetOutcome(QelCompareError);
  // Arcs count from 1 here: with 4 constraints the loop visits arcs 1, 2 and 3. Parameters are
  // equal already, so comparing the functions arc by arc completes the definition.
  for (int arc = 1; arc < constraints; ++arc) {
    // Both equations are made for this comparison and freed at the end of each round, also on the
    // early return.
    const std::unique_ptr<QelMathFunctionX> a = first->MakeEquation(arc), b = second->MakeEquation(arc);
    if (!SameData(a.get(), b.get(), tolerance, result)) return false;
  }
  return result.SetOutcome(QelCompareSame);
}
