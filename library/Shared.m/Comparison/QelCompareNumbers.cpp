/*
 * Compares single numbers, ends of ranges and whole arrays by reducing each to pairs of numbers,
 * and settles null and identical addresses before any element is read.
 */
#include "library/Shared.m/Comparison/QelCompareNumbers.h"

#include <algorithm>

#include "library/Shared.m/Comparison/QelCompareEntities.h"

bool SameData(double first, double second, double tolerance, QelCompareResult& result) {
  return QelSetSame(QelIsSameNumber(first, second, tolerance), result);
}

bool SameData(double first, double second, double tolerance, QelRangeEnd end, QelCompareResult& result) {
  if (QelIsSameNumber(first, second, tolerance)) return result.SetOutcome(QelCompareSame);
  const bool isBelow = first < second;
  // Reached by an invalid number only when the tolerance is 0, since QelIsSameNumber takes it as
  // the same otherwise.
  if (!isBelow && !(first > second)) return result.SetOutcome(QelCompareDifferent);  // not a number
  // Reaching further means a smaller low end or a greater high end: lows 0 and 1 make the first
  // range larger, highs 4 and 5 make it smaller.
  return UpdateAllowableOutcomes(isBelow == (end == QelRangeEnd::Low) ? QelCompareLarger : QelCompareSmaller,
                                 result);
}

namespace {

template <class T>
bool SameExactArrays(const T* first, const T* second, int count, QelCompareResult& result) {
  // Stands before the address test, so that even an array compared with itself is an error when
  // the count is below 1.
  if (first && second && count < 1) return result.SetOutcome(QelCompareError);
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return QelSetSame(std::equal(first, first + count, second), result);
}

}  // namespace

bool SameData(const unsigned char* first, const unsigned char* second, int count, QelCompareResult& result) {
  return SameExactArrays(first, second, count, result);
}

bool SameData(const int* first, const int* second, int count, QelCompareResult& result) {
  return SameExactArrays(first, second, count, result);
}

bool SameData(const double* first, const double* second, int count, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result, QelIfMissing::Different)) {
    return *decided;
  }
  // Comes after the address test: two missing arrays, or one array given twice, are the same
  // whatever the count.
  if (count < 1) return result.SetOutcome(QelCompareError);
  return QelSetSame(std::equal(first, first + count, second,
                               [=](double a, double b) { return QelIsSameNumber(a, b, tolerance); }),
                    result);
}

void FreeArray(const double*& values) {
  delete[] values;
  values = nullptr;
}

void FreeArrays(const double*& first, const double*& second) {
  FreeArray(first);
  FreeArray(second);
}
