/*
 * Compares two functions of one variable, or two deformations, by the data that define them, not
 * by values at sample points. The general overload finds the kind and class name of both functions
 * and goes through a table to the overload for that class. That one compares stored numbers and
 * passes inner functions on to another overload, so a nested function is followed down to its
 * parts. The steps are joined by &&: one that returns false ends the comparison, and the outcome
 * it set stays in the result.
 */
#include "library/Shared.m/Comparison/QelCompareFunctions.h"

#include <cstddef>
#include <cstring>
#include <vector>

#include "library/Shared.m/Comparison/QelCompareKnotVectors.h"
#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "library/Shared.m/Comparison/QelCompareValues.h"
#include "platform/functions/QelMathAngleFromUVX.h"
#include "platform/functions/QelMathArctanCosX.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCubicX.h"
#include "platform/functions/QelMathDefinitionMemoryX.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathHyperbolicX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathQuinticX.h"
#include "platform/functions/QelMathScaleFunctionX.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"

namespace {

using Function = const QelMathFunctionX*;
using Comparison = bool (*)(Function, Function, double, QelCompareResult&);

// Turns the general signature into the overload for C, so that all comparisons fit one table. The
// cast is unchecked and relies on the dispatch having matched both class names. A class without
// its own overload uses that of its nearest base; were that the general one, the dispatch would
// call itself without end.
template <class C>
bool CompareAs(Function first, Function second, double tolerance, QelCompareResult& result) {
  return SameData(static_cast<const C*>(first), static_cast<const C*>(second), tolerance, result);
}

// What a function is, and how two of this class are compared. Null: their definition can't be read.
struct FunctionClass {
  int kind;
  const char* name;
  Comparison compare;
};

template <class C>
constexpr FunctionClass ClassOf(int kind) {
  return {kind, C::kInfo.name, &CompareAs<C>};
}

// Several classes can share a kind, as the four rows with 10 do, so a row is found by kind and
// name together. A kind used here must also stand in kKinds, or KindOf never gives it. Kinds
// listed there without a row here, such as 90, end as not comparable.
constexpr FunctionClass kClasses[] = {
    ClassOf<QelMathScaleFunctionX>(2),  ClassOf<QelMathPolynomX>(10),
    ClassOf<QelMathLinearX>(10),        ClassOf<QelMathCubicX>(10),
    ClassOf<QelMathQuinticX>(10),       ClassOf<QelMathFractionX>(20),
    ClassOf<QelMathTrigonometricX>(30), ClassOf<QelMathArctanCosX>(31),
    ClassOf<QelMathAngleFromUVX>(32),   ClassOf<QelMathHyperbolicX>(40),
    ClassOf<QelMathCombinationX>(50),   ClassOf<QelMathPiecewiseX>(60),
    ClassOf<QelMathSingleMemoryX>(70),  ClassOf<QelMathDefinitionMemoryX>(80),
    ClassOf<QelMathPeriodicX>(96),
};

// The kinds that are told apart; 0, every function, comes last.
constexpr int kKinds[] = {1, 2, 10, 20, 30, 31, 32, 40, 50, 60, 70, 80, 90, 91, 92, 93, 94, 95, 96, 0};

// Gives the first entry of kKinds that the function answers to, so the order of that list decides
// when several fit. A function that answers to both 10 and 0 gets 10; with 0 in front it would get
// 0.
int KindOf(const QelMathFunctionX& function) {
  for (const int kind : kKinds) {
    if (function.IsATypeOf(kind)) return kind;
  }
  return -1;
}

// The functions that a composite is made of, in its order.
std::vector<Function> ComponentsOf(const QelMathFunctionX& composite) {
  // Without a buffer the call only tells the count, which then sizes the buffer for the second
  // call.
  const int count = composite.GetDirectComponents(0, nullptr);
  std::vector<const QelMathFunctionGeneral*> found(static_cast<std::size_t>(count));
  composite.GetDirectComponents(count, found.data());
  std::vector<Function> components;
  for (const QelMathFunctionGeneral* const component : found) {
    // The cast down needs a function of one variable, so that is tested first. Any other component
    // becomes null but keeps its place, which leaves the two lists in step and lets SameData
    // report the error.
    components.push_back(
        component && component->GetNumberOfVariables() == 1 ? static_cast<Function>(component) : nullptr);
  }
  return components;
}

// Pairs the components by position and sends each pair back through the general overload, which is
// how nesting is followed. Two empty lists give true and leave the result as it was.
bool SameComponents(const QelMathFunctionX& first, const QelMathFunctionX& second, double tolerance,
                    QelCompareResult& result) {
  const std::vector<Function> a = ComponentsOf(first), b = ComponentsOf(second);
  if (a.size() != b.size()) return result.SetOutcome(QelCompareDifferent);
  for (std::size_t i = 0; i < a.size(); ++i) {
    if (!SameData(a[i], b[i], tolerance, result)) return false;
  }
  return true;
}

// Whether both are made of n functions; else it is an error.
bool HaveComponents(const QelMathFunctionX& first, const QelMathFunctionX& second, int n,
                    QelCompareResult& result) {
  // A wrong count on either side sets the error and gives false, which stops the caller's && chain
  // before the components are read.
  return (first.GetDirectComponents(0, nullptr) == n && second.GetDirectComponents(0, nullptr) == n) ||
         result.SetOutcome(QelCompareError);
}

bool SameTolerances(const QelMathFunctionX& first, const QelMathFunctionX& second, QelCompareResult& result) {
  const QelTolerance* const a = first.GetToleranceObject();
  const QelTolerance* const b = second.GetToleranceObject();
  if (a && b) return SameData(*a, *b, result);
  // At least one of the two is null here, so the addresses are equal just when both functions lack
  // a tolerance object.
  return QelSetSame(a == b, result);
}

// The kind and the coefficients, of which there must be n.
template <class Deformation>
bool SameDeformations(const Deformation& first, const Deformation& second, int n, double tolerance,
                      QelCompareResult& result) {
  if (first.GetKind() != second.GetKind()) return result.SetOutcome(QelCompareDifferent);
  // GetCoefficients is given no length, so the count must be n before it writes into a buffer of n
  // numbers.
  if (first.GetNumberOfCoefficients() != n || second.GetNumberOfCoefficients() != n) {
    return result.SetOutcome(QelCompareError);
  }
  std::vector<double> a(static_cast<std::size_t>(n)), b(a);
  first.GetCoefficients(a.data());
  second.GetCoefficients(b.data());
  return SameData(a.data(), b.data(), n, tolerance, result);
}

}  // namespace

bool SameData(Function first, Function second, double tolerance, QelCompareResult& result) {
  // Comes first here and in the class overloads, because the lines after it read through both
  // pointers.
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  const int kind = KindOf(*first);
  if (kind < 0) return result.SetOutcome(QelCompareError);
  if (kind != KindOf(*second)) return result.SetOutcome(QelCompareDifferent);
  // Both names must fit the same row. A linear and a cubic function share the kind 10 but no row,
  // so they end as not comparable; a linear and a trigonometric one, 10 and 30, have already been
  // found different.
  for (const FunctionClass& known : kClasses) {
    if (known.kind == kind && !std::strcmp(first->IsA(), known.name) &&
        !std::strcmp(second->IsA(), known.name)) {
      return known.compare(first, second, tolerance, result);
    }
  }
  return result.SetOutcome(QelCompareNotComparable);
}

bool SameData(const QelMathScaleFunctionX* first, const QelMathScaleFunctionX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  if (first->GetOKScaleReviewed() != second->GetOKScaleReviewed()) {
    return result.SetOutcome(QelCompareDifferent);
  }
  return SameData(first->GetLambda(), second->GetLambda(), tolerance, result) &&
         SameData(first->GetMu(), second->GetMu(), tolerance, result) &&
         SameData(first->GetFunction(), second->GetFunction(), tolerance, result);
}

// Origin and coefficients are compared as stored, so polynomials written about different origins
// are not the same even if their values agree. One length serves both arrays, which is why the
// degrees must be equal first: degree 3 means 4 coefficients on each side.
bool SameData(const QelMathPolynomX* first, const QelMathPolynomX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  const int degree = first->GetDegree();
  if (degree != second->GetDegree()) return result.SetOutcome(QelCompareDifferent);
  return SameData(first->GetOrigin(), second->GetOrigin(), tolerance, result) &&
         SameData(first->GetCoefficients(), second->GetCoefficients(), degree + 1, tolerance, result);
}

// Numerator and denominator are matched one by one, and no common factor is cancelled: x/2 and
// 2x/4 have equal values but are not the same here.
bool SameData(const QelMathFractionX* first, const QelMathFractionX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameTolerances(*first, *second, result) &&
         SameData(first->GetNumerator(), second->GetNumerator(), tolerance, result) &&
         SameData(first->GetDenominator(), second->GetDenominator(), tolerance, result);
}

bool SameData(const QelMathTrigonometricX* first, const QelMathTrigonometricX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // Not amplitude and phase: equal functions can have the phases pi and -pi.
  return SameTolerances(*first, *second, result) &&
         SameData(first->GetCosine(), second->GetCosine(), tolerance, result) &&
         SameData(first->GetSine(), second->GetSine(), tolerance, result) &&
         SameData(first->GetFrequency(), second->GetFrequency(), tolerance, result) &&
         SameData(first->GetDCOffset(), second->GetDCOffset(), tolerance, result);
}

bool SameData(const QelMathArctanCosX* first, const QelMathArctanCosX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameData(first->GetA(), second->GetA(), tolerance, result) &&
         SameData(first->GetB(), second->GetB(), tolerance, result) &&
         SameData(first->GetC(), second->GetC(), tolerance, result) &&
         SameData(first->GetD(), second->GetD(), tolerance, result) &&
         SameData(first->GetE(), second->GetE(), tolerance, result);
}

// Exactly two inner functions are expected, so counts of 2 and 3 are an error, whereas two
// combinations with those counts are merely different.
bool SameData(const QelMathAngleFromUVX* first, const QelMathAngleFromUVX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  if (first->GetDomainSide() != second->GetDomainSide()) return result.SetOutcome(QelCompareDifferent);
  return SameData(first->GetCosTheta(), second->GetCosTheta(), tolerance, result) &&
         SameData(first->GetSinTheta(), second->GetSinTheta(), tolerance, result) &&
         SameData(first->GetOrigin(), second->GetOrigin(), tolerance, result) &&
         SameTolerances(*first, *second, result) && HaveComponents(*first, *second, 2, result) &&
         SameComponents(*first, *second, tolerance, result);
}

bool SameData(const QelMathHyperbolicX* first, const QelMathHyperbolicX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameData(first->GetA(), second->GetA(), tolerance, result) &&
         SameData(first->GetB(), second->GetB(), tolerance, result) &&
         SameData(first->GetC(), second->GetC(), tolerance, result) &&
         SameData(first->GetW(), second->GetW(), tolerance, result);
}

bool SameData(const QelMathCombinationX* first, const QelMathCombinationX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  const int n = first->GetDirectComponents(0, nullptr);
  const int secondN = second->GetDirectComponents(0, nullptr);
  if (n < 1 || secondN < 1) return result.SetOutcome(QelCompareError);
  if (n != secondN) return result.SetOutcome(QelCompareDifferent);
  // There is one coefficient more than there are functions: 3 functions mean 4 numbers to compare.
  return SameData(first->GetCoefficients(), second->GetCoefficients(), n + 1, tolerance, result) &&
         SameComponents(*first, *second, tolerance, result);
}

bool SameData(const QelMathPiecewiseX* first, const QelMathPiecewiseX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  const int n = first->GetNumberOfPieces();
  if (n < 1 || second->GetNumberOfPieces() < 1) return result.SetOutcome(QelCompareError);
  if (n != second->GetNumberOfPieces()) return result.SetOutcome(QelCompareDifferent);
  // The borders enclose the pieces, so 3 pieces have 4 borders. The number of components is not
  // taken from n; SameComponents compares it separately.
  return SameData(first->GetBorders(), second->GetBorders(), n + 1, tolerance, result) &&
         SameComponents(*first, *second, tolerance, result);
}

bool SameData(const QelMathSingleMemoryX* first, const QelMathSingleMemoryX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return HaveComponents(*first, *second, 1, result) && SameComponents(*first, *second, tolerance, result);
}

bool SameData(const QelMathDefinitionMemoryX* first, const QelMathDefinitionMemoryX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // The bounds are part of the definition: the same inner function kept with another range is not
  // the same.
  return SameData(first->GetMinParam(), second->GetMinParam(), tolerance, result) &&
         SameData(first->GetMaxParam(), second->GetMaxParam(), tolerance, result) &&
         SameData(first->GetFunctionX(), second->GetFunctionX(), tolerance, result);
}

bool SameData(const QelMathPeriodicX* first, const QelMathPeriodicX* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // GetT0 is compared as it stands, without taking off whole periods: with a period of 2, the
  // values 0 and 2 do not match at a small tolerance.
  return HaveComponents(*first, *second, 1, result) &&
         SameData(first->GetPeriod(), second->GetPeriod(), tolerance, result) &&
         SameData(first->GetT0(), second->GetT0(), tolerance, result) &&
         SameComponents(*first, *second, tolerance, result);
}

bool SameData(const QelMathConicDeformation* first, const QelMathConicDeformation* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // Kind and coefficient are settled first, so a wrong number of coefficients is reported as an
  // error before the limits are compared.
  return SameDeformations(*first, *second, 1, tolerance, result) &&
         SameData(first->GetArctanLimit(), second->GetArctanLimit(), tolerance, result) &&
         SameData(first->GetC(), second->GetC(), tolerance, result);
}

bool SameData(const QelMathCylindricDeformation* first, const QelMathCylindricDeformation* second,
              double tolerance, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameDeformations(*first, *second, 1, tolerance, result) &&
         SameData(first->GetArctanLimit(), second->GetArctanLimit(), tolerance, result);
}

bool SameData(const QelMathCylindricDeformation2D* first, const QelMathCylindricDeformation2D* second,
              double tolerance, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameDeformations(*first, *second, 2, tolerance, result);
}
