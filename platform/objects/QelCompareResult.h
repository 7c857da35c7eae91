#pragma once

#include <cstdint>

#include "platform/framework/QelExport.h"

enum QelCompareGeometryOutcome : int {
  QelCompareUnset,
  QelCompareSame,
  QelCompareDifferent,
  QelCompareSmaller,        // the first object's extent lies inside the second's, and this is accepted
  QelCompareLarger,         // the other way round
  QelCompareNotComparable,  // of one kind, whose content isn't examined
  QelCompareError
};

// The state of a comparison of two objects, member by member. The operations tell whether it goes on.
//
// Once the first object was found smaller, larger is no longer allowed, and the other way round.
struct QEL_EXPORT QelCompareResult {
  std::uint32_t Outcome = QelCompareUnset;
  bool AllowSmaller = false;
  bool AllowLarger = false;
  bool IsSmaller = false;
  bool IsLarger = false;

  bool SetOutcome(QelCompareGeometryOutcome outcome) {
    Outcome = outcome;
    return outcome == QelCompareSame || outcome == QelCompareSmaller || outcome == QelCompareLarger;
  }
  bool SetOutcome(unsigned char same) {
    return SetOutcome(same || IsSmaller || IsLarger ? QelCompareSame : QelCompareDifferent);
  }
  bool SetOutcome(int) = delete;  // a plain 2 would otherwise mean "same"

  // Takes in the result of comparing two members.
  bool UpdateForDependentOutcomes(const QelCompareResult& dependent);
  // The same, with this result's own outcome, which came from the cache.
  bool UpdateForCachedResult() { return UpdateForDependentOutcomes(QelCompareResult(*this)); }
  // A later "same" overwrites the outcome, but not what was found before.
  void UpdateForSmallerAndLarger() {
    if (Outcome <= QelCompareSame && (IsSmaller || IsLarger)) {
      Outcome = IsSmaller ? QelCompareSmaller : QelCompareLarger;
    }
  }
};
