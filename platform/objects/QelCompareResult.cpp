/*
 * Takes the outcome of one member into that of the whole, and bars the opposite direction once
 * smaller or larger was found.
 */
#include "platform/objects/QelCompareResult.h"

bool QelCompareResult::UpdateForDependentOutcomes(const QelCompareResult& dependent) {
  switch (dependent.Outcome) {
    case QelCompareUnset:
      return SetOutcome(QelCompareError);
    case QelCompareSmaller:
      if (!AllowSmaller || IsLarger) return SetOutcome(QelCompareDifferent);
      AllowLarger = false;
      IsSmaller = true;
      return SetOutcome(QelCompareSmaller);
    case QelCompareLarger:
      // After one smaller member, a larger one makes the whole different.
      if (!AllowLarger || IsSmaller) return SetOutcome(QelCompareDifferent);
      AllowSmaller = false;
      IsLarger = true;
      return SetOutcome(QelCompareLarger);
    default:
      return SetOutcome(static_cast<QelCompareGeometryOutcome>(dependent.Outcome));
  }
}
