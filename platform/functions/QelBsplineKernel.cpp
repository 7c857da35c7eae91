#include "platform/functions/QelBsplineKernel.h"

#include <algorithm>
#include <cstddef>

#include "platform/functions/QelMathSmallArray.h"

void ArcBasis(int degree, const double* flatKnots, int span, double* coefficients) {
  const int columns = degree + 1;
  const double start = flatKnots[span];
  std::fill_n(coefficients, columns * columns, 0.0);
  coefficients[0] = 1.0;
  // N(i, k) = (u − k(i)) / (k(i+k) − k(i)) · N(i, k−1) + (k(i+k+1) − u) / (k(i+k+1) − k(i+1)) · N(i+1, k−1).
  // Row r of degree k is made of the rows r − 1 and r of degree k − 1; going downwards it can replace row r.
  for (int k = 1; k <= degree; ++k) {
    for (int r = k; r >= 0; --r) {
      const int i = span - k + r;
      double* row = coefficients + r * columns;
      const double* previous = row - columns;
      double rising = 0.0, risingSlope = 0.0, falling = 0.0, fallingSlope = 0.0;
      if (r > 0) {
        risingSlope = 1.0 / (flatKnots[i + k] - flatKnots[i]);
        rising = (start - flatKnots[i]) * risingSlope;
      }
      if (r < k) {
        fallingSlope = 1.0 / (flatKnots[i + k + 1] - flatKnots[i + 1]);
        falling = (flatKnots[i + k + 1] - start) * fallingSlope;
      }
      for (int m = k; m >= 0; --m) {
        double c = falling * row[m];
        if (m > 0) c -= fallingSlope * row[m - 1];
        if (r > 0) c += rising * previous[m] + (m > 0 ? risingSlope * previous[m - 1] : 0.0);
        row[m] = c;
      }
    }
  }
}

void BezierToTaylor(int degree, const double* ordinates, double at, double* coefficients) {
  // The k-th derivative is made of the k-th differences and the Bernstein polynomials of degree n = degree −
  // k. Both fit into arrays without memory of their own up to degree 9.
  const int count = degree + 1;
  QelMathSmallArray<double, 55> rows(count * (count + 1) / 2);
  double* row = std::copy_n(ordinates, count, rows.Data()) - count;
  for (int size = degree; size > 0; --size) {
    double* const next = row + size + 1;
    for (int i = 0; i < size; ++i) next[i] = row[i + 1] - row[i];
    row = next;
  }
  QelMathSmallArray<double, 11> bernstein(count + 1);
  bernstein[0] = 1.0;
  double binomial = 1.0;
  row = rows.Data() + rows.Size();
  for (int k = degree, size = 1; k >= 0; --k, ++size) {
    row -= size;
    double sum = 0.0;
    for (int i = 0; i < size; ++i) sum += bernstein[i] * row[i];
    coefficients[k] = binomial * sum;
    binomial *= static_cast<double>(k) / (degree - k + 1);
    for (int i = size; i > 0; --i) bernstein[i] = (1.0 - at) * bernstein[i] + at * bernstein[i - 1];
    bernstein[0] *= 1.0 - at;
  }
}

namespace {

struct Spline {
  std::vector<double> knots, poles;
};

// Drops what lies before a. The new first poles are the values of the curve's polar form at (a, …, a,
// following knots): the last column of de Boor's triangle for the parameter a.
Spline CutStart(int degree, int dimension, const Spline& curve, double a) {
  const std::vector<double>& knots = curve.knots;
  const int poleCount = static_cast<int>(knots.size()) - degree - 1;
  int span = static_cast<int>(std::upper_bound(knots.begin() + degree + 1, knots.begin() + poleCount, a) -
                              knots.begin()) -
             1;
  int multiplicity = 0;
  while (multiplicity < degree && knots[span - multiplicity] == a) ++multiplicity;

  const int inserted = degree - multiplicity, last = span - multiplicity;
  Spline result;
  result.knots.reserve(knots.size() + degree);
  result.poles.reserve(curve.poles.size() + static_cast<std::size_t>(inserted) * dimension);
  result.knots.assign(degree + 1, a);
  result.knots.insert(result.knots.end(), knots.begin() + span + 1, knots.end());
  result.poles.resize(static_cast<std::size_t>(inserted) * dimension);
  result.poles.insert(result.poles.end(), curve.poles.begin() + static_cast<std::ptrdiff_t>(last) * dimension,
                      curve.poles.end());

  std::vector<double> triangle(curve.poles.begin() + static_cast<std::ptrdiff_t>(span - degree) * dimension,
                               curve.poles.begin() + static_cast<std::ptrdiff_t>(last + 1) * dimension);
  for (int level = 1; level <= inserted; ++level) {
    for (int i = last; i >= span - degree + level; --i) {
      const double ratio = (a - knots[i]) / (knots[i + degree - level + 1] - knots[i]);
      double* pole = &triangle[static_cast<std::size_t>(i - span + degree) * dimension];
      for (int c = 0; c < dimension; ++c) pole[c] = (1.0 - ratio) * pole[c - dimension] + ratio * pole[c];
    }
    std::copy(triangle.end() - dimension, triangle.end(),
              result.poles.begin() + static_cast<std::ptrdiff_t>(inserted - level) * dimension);
  }
  return result;
}

// The same curve run backwards, with the parameter −u.
Spline Reverse(int dimension, const Spline& curve) {
  Spline result;
  result.knots.reserve(curve.knots.size());
  for (auto knot = curve.knots.rbegin(); knot != curve.knots.rend(); ++knot) result.knots.push_back(-*knot);
  result.poles.reserve(curve.poles.size());
  for (auto end = curve.poles.end(); end != curve.poles.begin(); end -= dimension) {
    result.poles.insert(result.poles.end(), end - dimension, end);
  }
  return result;
}

}  // namespace

void Restrict(int degree, int dimension, const std::vector<double>& flatKnots,
              const std::vector<double>& poles, double a, double b, std::vector<double>& newFlatKnots,
              std::vector<double>& newPoles) {
  const Spline fromStart = CutStart(degree, dimension, {flatKnots, poles}, a);
  Spline result = Reverse(dimension, CutStart(degree, dimension, Reverse(dimension, fromStart), -b));
  newFlatKnots = std::move(result.knots);
  newPoles = std::move(result.poles);
}

std::vector<double> ArcToBezier(int degree, int dimension, const double* knots,
                                const std::vector<double>& poles) {
  const double start = knots[degree - 1];
  std::vector<double> flat(2 * (static_cast<std::size_t>(degree) + 1)), newFlat, bezier;
  for (int i = 1; i <= 2 * degree; ++i) flat[i] = knots[i - 1] - start;
  flat.front() = flat[1];  // neither of the outermost two matters
  flat.back() = flat[2 * degree];
  Restrict(degree, dimension, flat, poles, 0, flat[degree + 1], newFlat, bezier);
  return bezier;
}

// The steps between the poles of a derivative, divided by the distances of their knots, are those of the next
// one. De Boor's triangle joins them to its value in the middle, which is measured from the start of the arc:
// far from 0 a knot has fewer digits than a short arc needs.
std::vector<double> ArcToPowers(int degree, int dimension, const double* knots,
                                const std::vector<double>& poles) {
  const double start = knots[degree - 1], middle = 0.5 * (knots[degree] - start);
  std::vector<double> powers, derivative = poles;  // the k-th one, divided by k!
  for (int k = 0; k <= degree; ++k, ++knots) {
    const int rest = degree - k;
    std::vector<double> triangle = derivative;
    for (int level = 1; level <= rest; ++level) {
      for (int i = 0; i <= rest - level; ++i) {
        const double from = knots[i + level - 1];
        const double ratio = (middle + (start - from)) / (knots[i + rest] - from);
        double* const pole = &triangle[static_cast<std::size_t>(i) * dimension];
        for (int c = 0; c < dimension; ++c) pole[c] += ratio * (pole[dimension + c] - pole[c]);
      }
    }
    powers.insert(powers.end(), triangle.begin(), triangle.begin() + dimension);
    for (int i = 0; i < rest; ++i) {
      const double factor = rest / ((k + 1) * (knots[i + rest] - knots[i]));
      double* const pole = &derivative[static_cast<std::size_t>(i) * dimension];
      for (int c = 0; c < dimension; ++c) pole[c] = factor * (pole[dimension + c] - pole[c]);
    }
  }
  return powers;
}
