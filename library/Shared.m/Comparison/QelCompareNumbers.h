#pragma once

#include <cmath>
#include <optional>

#include "platform/framework/QelReport.h"
#include "platform/objects/QelCompareResult.h"

// The comparison of numbers, on which that of everything else stands.
//
// Every comparison function writes into the result that it is given and tells whether the comparison goes on;
// its caller stops at the first false and returns it. A class hands on its own result to the functions that
// it calls, never a new one: a part found smaller and another one found larger must meet in it. Tolerances
// are absolute, and 0 asks for equal numbers.

// The one test of two numbers. With a tolerance above 0, an invalid number counts as the same as any other.
inline bool QelIsSameNumber(double first, double second, double tolerance) {
  return tolerance == 0.0 ? first == second : !(std::abs(first - second) > tolerance);
}

// What a missing object means when the other one is there: a fault, or an optional part that only one has.
// Two missing ones are the same then.
enum class QelIfMissing { Error, Different };

// The opening of every comparison of two objects given by address. An answer ends it; none: look inside.
inline std::optional<bool> QelCompareAddresses(const void* first, const void* second,
                                               QelCompareResult& result,
                                               QelIfMissing ifMissing = QelIfMissing::Error) {
  if (ifMissing == QelIfMissing::Error && (!first || !second)) {
    QelKvonull();
    return result.SetOutcome(QelCompareError);
  }
  if (first == second) return result.SetOutcome(QelCompareSame);
  if (!first || !second) return result.SetOutcome(QelCompareDifferent);
  return std::nullopt;
}

inline bool QelSetSame(bool same, QelCompareResult& result) {
  return result.SetOutcome(same ? QelCompareSame : QelCompareDifferent);
}

QEL_EXPORT bool SameData(double first, double second, double tolerance, QelCompareResult& result);

// The ends of two ranges, of which one may reach beyond the other when the result allows it.
enum class QelRangeEnd { Low, High };
QEL_EXPORT bool SameData(double first, double second, double tolerance, QelRangeEnd end,
                         QelCompareResult& result);

// Arrays of count numbers. Missing flags and integers are errors; missing reals only differ from given ones.
// A count below 1 is an error too: compare the counts of empty arrays and leave it at that.
QEL_EXPORT bool SameData(const unsigned char* first, const unsigned char* second, int count,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const int* first, const int* second, int count, QelCompareResult& result);
QEL_EXPORT bool SameData(const double* first, const double* second, int count, double tolerance,
                         QelCompareResult& result);

// Delete arrays made with new[] and forget them.
QEL_EXPORT void FreeArray(const double*& values);
QEL_EXPORT void FreeArrays(const double*& first, const double*& second);
