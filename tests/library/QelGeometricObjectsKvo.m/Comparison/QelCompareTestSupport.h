#pragma once

#include <initializer_list>
#include <utility>

#include "platform/objects/QelCompareResult.h"

// A result in which the first object may be smaller, larger, both or neither.
inline QelCompareResult Allowing(bool smaller, bool larger) {
  QelCompareResult result;
  result.AllowSmaller = smaller;
  result.AllowLarger = larger;
  return result;
}
inline QelCompareResult AllowingAll() { return Allowing(true, true); }

// What a comparison function finds, as the end of a class's comparison tells it. -1: its answer, whether the
// comparison goes on, does not fit.
template <class Comparison>
int OutcomeOf(Comparison&& compare, QelCompareResult result = {}) {
  const bool goesOn = compare(result);
  result.UpdateForSmallerAndLarger();
  const std::uint32_t outcome = result.Outcome;
  const bool isAccepted =
      outcome == QelCompareSame || outcome == QelCompareSmaller || outcome == QelCompareLarger;
  return goesOn == isAccepted ? static_cast<int>(outcome) : -1;
}

// The outcome of SameData, with nothing allowed.
template <class... Arguments>
int Compare(Arguments&&... arguments) {
  return OutcomeOf([&](QelCompareResult& result) { return SameData(arguments..., result); });
}
