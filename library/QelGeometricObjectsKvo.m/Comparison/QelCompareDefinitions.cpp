/*
 * Compares the definitions behind procedural curves. The entry for the base class settles what the
 * addresses alone can decide, requires equal types and then goes to the overload for that type.
 * Each overload compares its values in a chain that stops at the first failure, so the result
 * keeps the outcome of that step. The tolerance is handed on unchanged.
 */
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareDefinitions.h"

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareNumbers.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareValues.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"

namespace {

// The casts aren't checked, so the caller must have matched the type of both definitions to
// Definition. They also choose the overload: with base pointers the call would come back to the
// general entry and never end.
template <class Definition>
bool SameAs(const QelProcCurveDef* first, const QelProcCurveDef* second, double tolerance,
            QelCompareResult& result) {
  return SameData(static_cast<const Definition*>(first), static_cast<const Definition*>(second), tolerance,
                  result);
}

// The part that both kinds of profile offset share: the offset radius and the range of u.
bool SameDistance(const QelProcOffsetProfileDef& first, const QelProcOffsetProfileDef& second,
                  double tolerance, QelCompareResult& result) {
  return SameData(first.GetOffsetRadius(), second.GetOffsetRadius(), tolerance, result) &&
         SameData(first.GetUMin(), second.GetUMin(), tolerance, result) &&
         SameData(first.GetUMax(), second.GetUMax(), tolerance, result);
}

}  // namespace

bool SameData(const QelProcCurveDef* first, const QelProcCurveDef* second, double tolerance,
              QelCompareResult& result) {
  // An empty answer means that the contents must be compared. Null pointers are settled here, so
  // the lines below can dereference both.
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // From here on the type of the first stands for both, which the casts in SameAs rely on.
  if (first->GetType() != second->GetType()) return result.SetOutcome(QelCompareDifferent);
  switch (first->GetType()) {
    case QelProcCurveTabulatedProfileOffset:
      return SameAs<QelProcOffsetTabProfileDef>(first, second, tolerance, result);
    case QelProcCurveRevolutionProfileOffset:
      return SameAs<QelProcOffsetRevolProfileDef>(first, second, tolerance, result);
    case QelProcCurveLinearTransfo:
      return SameAs<QelProcLinearTransfoDef>(first, second, tolerance, result);
    default:
      // A type without an overload is an error and not a difference, because nothing has been
      // compared.
      return result.SetOutcome(QelCompareError);
  }
}

bool SameData(const QelProcLinearTransfoDef* first, const QelProcLinearTransfoDef* second, double tolerance,
              QelCompareResult& result) {
  // This overload can also be called directly, so it tests the addresses itself.
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameData(first->GetTransfo(), second->GetTransfo(), tolerance, result);
}

bool SameData(const QelProcOffsetTabProfileDef* first, const QelProcOffsetTabProfileDef* second,
              double tolerance, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // The direction is read only when radius and range agree.
  return SameDistance(*first, *second, tolerance, result) &&
         SameData(first->GetDirection(), second->GetDirection(), tolerance, result);
}

bool SameData(const QelProcOffsetRevolProfileDef* first, const QelProcOffsetRevolProfileDef* second,
              double tolerance, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  // With radii 2.0 and 2.5 and a tolerance of 0.001 the chain ends in SameDistance, and neither
  // vector nor axis is read.
  return SameDistance(*first, *second, tolerance, result) &&
         SameData(first->GetVector(), second->GetVector(), tolerance, result) &&
         SameData(first->GetAxis(), second->GetAxis(), tolerance, result);
}
