/*
 * Compares geometric entities through their implementations and combines the outcomes of parts
 * into that of the whole. CompareGeometricEntities tries the addresses, then the outcomes stored
 * in the context, then the types, and only then calls CompareGeometry. The other functions serve
 * such comparisons: they tell whether members still need comparing, and turn errors, outcomes of
 * parts and presence flags into a change of the caller's result.
 */
#include "library/Shared.m/Comparison/QelCompareEntities.h"

#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "platform/interfaces/QelGeometry.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelGeometryKvo.h"

namespace {

// The type is tested before the cast, so an object that is no geometry gives null, just as a
// missing one does.
const QelGeometryKvo* ImplementationOf(const QelGeometry* geometry) {
  const QelKvoObject* const object = QelKvoObject::GetImplKvo(geometry);
  return object && object->IsATypeOf(QelGeometry::TypeCode) ? static_cast<const QelGeometryKvo*>(object)
                                                            : nullptr;
}

}  // namespace

bool CompareGeometricEntities(const QelGeometry* first, const QelGeometry* second, QelCompareContext& context,
                              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result, QelIfMissing::Different)) {
    return *decided;
  }
  if (context.GetComparison(first, second, result)) return result.UpdateForCachedResult();

  const QelGeometryKvo* const firstObject = ImplementationOf(first);
  const QelGeometryKvo* const secondObject = ImplementationOf(second);
  if (!firstObject || !secondObject) return ActOnNullPointer(result);
  if (firstObject->GetType() != secondObject->GetType()) return result.SetOutcome(QelCompareDifferent);

  // The entities get a result of their own, which is stored for the pair without the outcomes of
  // the caller's other parts. It is allowed less once the caller leans one way: if result is
  // already larger, own may no longer be smaller, since the two cannot be joined into one order.
  QelCompareResult own;
  own.AllowSmaller = result.AllowSmaller && !result.IsLarger;
  own.AllowLarger = result.AllowLarger && !result.IsSmaller;
  firstObject->CompareGeometry(secondObject, context, own);
  own.UpdateForSmallerAndLarger();
  context.StoreComparison(first, second, own);
  return result.UpdateForDependentOutcomes(own);
}

bool MustCompareMembers(const QelGeometryKvo& object, const QelGeometryKvo* other, QelCompareResult& result) {
  // Clears the outcome of an earlier comparison. When the answer is true, the outcome is still
  // unset and the caller must settle it by the members.
  result.SetOutcome(QelCompareUnset);
  if (!other) return ActOnNullPointer(result);
  // Points on edge curves are of the type of points on curves, but not of their class: the code must be
  // equal.
  if (other->GetVolatileType() != object.GetVolatileType()) return result.SetOutcome(QelCompareDifferent);
  if (other != &object) return true;
  result.SetOutcome(QelCompareSame);
  // False means here that nothing is left to compare, not that the objects differ: the outcome is
  // already same.
  return false;
}

bool ActOnNullPointer(QelCompareResult& result) {
  QelKvonull();
  return result.SetOutcome(QelCompareError);
}

// A part that is the same leaves the result untouched. Smaller and larger are merged as the
// outcome of a part, and any other value counts as an error.
bool UpdateAllowableOutcomes(QelCompareGeometryOutcome outcome, QelCompareResult& result) {
  if (outcome == QelCompareSame) return true;
  if (outcome != QelCompareSmaller && outcome != QelCompareLarger) return result.SetOutcome(QelCompareError);
  QelCompareResult part;
  part.SetOutcome(outcome);
  return result.UpdateForDependentOutcomes(part);
}

bool InitialiseAllowableOutcomes(unsigned char firstStart, unsigned char secondStart, unsigned char firstEnd,
                                 unsigned char secondEnd, unsigned char firstStartDetail,
                                 unsigned char secondStartDetail, unsigned char firstEndDetail,
                                 unsigned char secondEndDetail, unsigned char& isSamePossible,
                                 QelCompareResult& result) {
  isSamePossible = 0;
  // A detail flag without its main flag contradicts itself. The error leaves isSamePossible at 0.
  if ((firstStartDetail && !firstStart) || (secondStartDetail && !secondStart) ||
      (firstEndDetail && !firstEnd) || (secondEndDetail && !secondEnd)) {
    return result.SetOutcome(QelCompareError);
  }
  const bool isLarger = (firstStart && !secondStart) || (firstEnd && !secondEnd);
  const bool isSmaller = (!firstStart && secondStart) || (!firstEnd && secondEnd);
  // Flags 1 and 0 at the start with 0 and 1 at the end make the first larger at one end and
  // smaller at the other, which is different. With 1 and 0 at the start and equal ends, it is
  // larger and isSamePossible stays 0.
  if (isLarger && isSmaller) return result.SetOutcome(QelCompareDifferent);
  isSamePossible = !isLarger && !isSmaller;
  return UpdateAllowableOutcomes(isLarger    ? QelCompareLarger
                                 : isSmaller ? QelCompareSmaller
                                             : QelCompareSame,
                                 result);
}
