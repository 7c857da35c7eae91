/*
 * Breaks points, vectors, axes, intervals, transformations and sets of points down into numbers
 * and hands these to the number and array comparisons, always with the caller's result. Parts are
 * joined by && or by an early return, so the first part that ends the comparison keeps the later
 * ones from being looked at. Where there may be no number to compare, as with empty sets or absent
 * powers, the outcome is set here, because the array comparison takes a count below 1 for an
 * error.
 */
#include "library/Shared.m/Comparison/QelCompareValues.h"

#include "library/Shared.m/Comparison/QelCompareNumbers.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"

namespace {

template <class T>
bool SameCoordinates2D(const T& first, const T& second, double tolerance, QelCompareResult& result) {
  return SameData(first.GetX(), second.GetX(), tolerance, result) &&
         SameData(first.GetY(), second.GetY(), tolerance, result);
}

template <class T>
bool SameCoordinates3D(const T& first, const T& second, double tolerance, QelCompareResult& result) {
  return SameCoordinates2D(first, second, tolerance, result) &&
         SameData(first.GetZ(), second.GetZ(), tolerance, result);
}

}  // namespace

bool SameData(const QelMathPoint& first, const QelMathPoint& second, double tolerance,
              QelCompareResult& result) {
  return SameCoordinates3D(first, second, tolerance, result);
}

bool SameData(const QelMathPoint2D& first, const QelMathPoint2D& second, double tolerance,
              QelCompareResult& result) {
  return SameCoordinates2D(first, second, tolerance, result);
}

bool SameData(const QelMathVector& first, const QelMathVector& second, double tolerance,
              QelCompareResult& result) {
  return SameCoordinates3D(first, second, tolerance, result);
}

bool SameData(const QelMathVector2D& first, const QelMathVector2D& second, double tolerance,
              QelCompareResult& result) {
  return SameCoordinates2D(first, second, tolerance, result);
}

bool SameData(const QelMathVector* first, const QelMathVector* second, double tolerance,
              QelCompareResult& result) {
  // The dereferences below rely on this: once no answer comes back, both addresses are there and
  // differ.
  if (const auto decided = QelCompareAddresses(first, second, result, QelIfMissing::Different)) {
    return *decided;
  }
  return SameData(*first, *second, tolerance, result);
}

bool SameData(const QelMathAxis& first, const QelMathAxis& second, double tolerance,
              QelCompareResult& result) {
  if (!SameData(first.GetOrigin(), second.GetOrigin(), tolerance, result)) return false;
  QelMathVector a[3], b[3];
  first.GetDirections(a[0], a[1], a[2]);
  second.GetDirections(b[0], b[1], b[2]);
  // Directions are compared in their order, so two axes that span the same frame with their
  // directions exchanged differ.
  return SameData(a[0], b[0], tolerance, result) && SameData(a[1], b[1], tolerance, result) &&
         SameData(a[2], b[2], tolerance, result);
}

bool SameData(const QelMathInterval& first, const QelMathInterval& second, double tolerance,
              QelCompareResult& result) {
  // Limits are read only when both intervals have some. If just one is empty, the two differ,
  // however short the other is.
  if (first.IsEmpty() || second.IsEmpty()) return QelSetSame(first.IsEmpty() == second.IsEmpty(), result);
  // The ends are compared as plain numbers, without a QelRangeEnd: an interval that reaches beyond
  // the other is different here, not larger.
  return SameData(first.GetLow(), second.GetLow(), tolerance, result) &&
         SameData(first.GetHigh(), second.GetHigh(), tolerance, result);
}

bool SameData(const QelMathTransformation2D& first, const QelMathTransformation2D& second, double tolerance,
              QelCompareResult& result) {
  double a[6], b[6];
  first.GetCoef(a);
  second.GetCoef(b);
  // All coefficients share the one absolute tolerance, whatever their role in the transformation.
  return SameData(a, b, 6, tolerance, result);
}

bool SameData(const QelMathTransformation& first, const QelMathTransformation& second, double tolerance,
              QelCompareResult& result) {
  double a[12], b[12];
  // Any answer but 0 ends the comparison with an error before the arrays are compared.
  if (first.GetCoefficients(a) != 0 || second.GetCoefficients(b) != 0) {
    return result.SetOutcome(QelCompareError);
  }
  return SameData(a, b, 12, tolerance, result);
}

bool SameData(const QelMathAttrScaleOption& first, const QelMathAttrScaleOption& second,
              QelCompareResult& result) {
  using Getter = const int* (QelMathAttrScaleOption::*)(int&) const;
  // The three lists of powers are read through member pointers, so that one loop body treats them
  // alike.
  for (const Getter get : {&QelMathAttrScaleOption::GetPowerScaleF, &QelMathAttrScaleOption::GetPowerScaleX,
                           &QelMathAttrScaleOption::GetPowerScaleG}) {
    int firstCount = 0, secondCount = 0;
    const int* const a = (first.*get)(firstCount);
    const int* const b = (second.*get)(secondCount);
    if (firstCount != secondCount) return result.SetOutcome(QelCompareDifferent);
    // Empty lists of equal count are skipped, since the array comparison would call a count of 0
    // an error.
    if (firstCount > 0 && !SameData(a, b, firstCount, result)) return false;
  }
  // Needed when all three lists are empty: nothing has written an outcome by then.
  return result.SetOutcome(QelCompareSame);
}

bool SameData(const QelMathSetOfPointsND* first, const QelMathSetOfPointsND* second, int dimension,
              int numberOfPoints, double tolerance, QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result, QelIfMissing::Different)) {
    return *decided;
  }
  for (const QelMathSetOfPointsND* const set : {first, second}) {
    // Each set is held against the caller's numbers, not against the other set: two sets of
    // dimension 3 differ when the caller expects 2. It also keeps the loop below within both sets.
    if (set->GetDimension() != dimension || set->GetNumberOfPoints() != numberOfPoints) {
      return result.SetOutcome(QelCompareDifferent);
    }
  }
  // Without points the loop would not run, and the result would be left without an outcome.
  if (numberOfPoints == 0) return result.SetOutcome(QelCompareSame);
  for (int i = 0; i < numberOfPoints; ++i) {
    if (!SameData(first->GetPoint(i), second->GetPoint(i), dimension, tolerance, result)) return false;
  }
  return true;
}
