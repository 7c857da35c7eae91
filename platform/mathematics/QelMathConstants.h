#pragma once

#include <algorithm>
#include <cmath>
#include <limits>

// Numbers and number checks that every numerical part of the library shares. The origin QelMathO stands with
// the points, the direction QelMathK with the directions.

inline constexpr double QelPI = 3.14159265358979323846;
inline constexpr double Qel2PI = 2 * QelPI;
inline constexpr double QelPIBY2 = QelPI / 2;
inline constexpr double QelSQRT2 = 1.41421356237309504880;
inline constexpr double QelDegreeToRadian = QelPI / 180;
inline constexpr double QelRadianToDegree = 180 / QelPI;

// The bound of an unbounded interval: far beyond any model, finite, so that 0 times it is 0, and small enough
// to be multiplied several times. It is not the infinite length of a model (QelTolerance::GetInfinite).
inline constexpr double QelMathInfinite = 1e50;
inline constexpr double QeldoubleMax = std::numeric_limits<double>::max();

// Floating-point exceptions are never trapped.
inline constexpr int QelMathIsUnderFPExceptions = 0;

// Neither NaN nor infinite.
inline bool QelMathIsAGoodFP(double x) { return std::isfinite(x); }
inline bool QelMathIsAGoodNumber(double x, int /*underFPExceptions*/ = 0) { return std::isfinite(x); }

inline double QelScalarProductND(int n, const double* a, const double* b) {
  double sum = 0;
  for (int i = 0; i < n; ++i) sum += a[i] * b[i];
  return sum;
}

inline double QelSquareDistanceND(int n, const double* a, const double* b) {
  double sum = 0;
  for (int i = 0; i < n; ++i) sum += (a[i] - b[i]) * (a[i] - b[i]);
  return sum;
}

// Sample i, counted from 0, of n evenly spaced ones. The last one is exactly high; a single one is low.
inline double QelMathSample(double low, double high, int i, int n) {
  if (n <= 1 || i == 0) return low;
  return i == n - 1 ? high : low + i * (high - low) / (n - 1);
}

// A fixed tolerance, raised to four rounding units of x where x is so large that its digits are coarser.
inline double QelMathAtLeastRounding(double tolerance, double x) {
  return std::max(tolerance, 4 * std::numeric_limits<double>::epsilon() * std::abs(x));
}
