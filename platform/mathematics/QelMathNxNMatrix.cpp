/*
 * Solves a square system for several right-hand sides by scaled elimination and back substitution.
 * Solve works on copies, so the matrix can be used again, and the solution may share the array of
 * the right-hand sides because it is written last.
 */
#include "platform/mathematics/QelMathNxNMatrix.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

// Copies n * n values, row after row.
QelMathNxNMatrix::QelMathNxNMatrix(int n, const double* rowMajor)
    : _n(n), _rows(rowMajor, rowMajor + n * n) {}

// Elimination with partial pivoting. Rows and columns are first brought to comparable sizes by powers of two,
// which costs no digit: a row of second derivatives, or a column of fifth powers, must not look singular for
// its unit.
int QelMathNxNMatrix::Solve(int count, const double* right, double* solution) const {
  const int n = _n;
  std::vector<double> a = _rows;
  std::vector<double> b(right, right + n * count);
  // The power of two that brings a size into [1, 2): 1000 gives -9, and 1000 / 512 is about 1.95.
  // Zero and non-finite sizes have no usable exponent and stay unscaled.
  const auto exponent = [](double size) { return size > 0 && std::isfinite(size) ? -std::ilogb(size) : 0; };

  // Scaling a column changes the unit of its unknown, which the last loop undoes. Scaling a row
  // changes the whole equation, so the right-hand sides take the same factor and nothing needs
  // undoing.
  std::vector<int> columnScale(n);
  for (int c = 0; c < n; ++c) {
    double size = 0;
    for (int r = 0; r < n; ++r) size = std::max(size, std::abs(a[r * n + c]));
    columnScale[c] = exponent(size);
    for (int r = 0; r < n; ++r) a[r * n + c] = std::ldexp(a[r * n + c], columnScale[c]);
  }
  for (int r = 0; r < n; ++r) {
    double size = 0;
    for (int c = 0; c < n; ++c) size = std::max(size, std::abs(a[r * n + c]));
    const int scale = exponent(size);
    for (int c = 0; c < n; ++c) a[r * n + c] = std::ldexp(a[r * n + c], scale);
    for (int c = 0; c < count; ++c) b[r * count + c] = std::ldexp(b[r * count + c], scale);
  }

  for (int k = 0; k < n; ++k) {
    int pivot = k;
    for (int r = k + 1; r < n; ++r)
      if (std::abs(a[r * n + k]) > std::abs(a[pivot * n + k])) pivot = r;
    // The limit is meaningful because the entries were scaled to about 1. Written as a negated
    // comparison, it also rejects a pivot that is not a number.
    if (!(std::abs(a[pivot * n + k]) > n * std::numeric_limits<double>::epsilon())) return 1;
    if (pivot != k) {
      std::swap_ranges(a.begin() + k * n, a.begin() + (k + 1) * n, a.begin() + pivot * n);
      std::swap_ranges(b.begin() + k * count, b.begin() + (k + 1) * count, b.begin() + pivot * count);
    }
    for (int r = k + 1; r < n; ++r) {
      const double factor = a[r * n + k] / a[k * n + k];
      for (int c = k; c < n; ++c) a[r * n + c] -= factor * a[k * n + c];
      for (int c = 0; c < count; ++c) b[r * count + c] -= factor * b[k * count + c];
    }
  }
  // Works from the last row up, as each row needs the unknowns below it, which already stand in b.
  for (int k = n - 1; k >= 0; --k)
    for (int c = 0; c < count; ++c) {
      double value = b[k * count + c];
      for (int j = k + 1; j < n; ++j) value -= a[k * n + j] * b[j * count + c];
      b[k * count + c] = value / a[k * n + k];
    }
  for (int r = 0; r < n; ++r)
    for (int c = 0; c < count; ++c) solution[r * count + c] = std::ldexp(b[r * count + c], columnScale[r]);
  return 0;
}
