#include "platform/functions/QelMathPolynomialRoots.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/functions/QelMathHorner.h"

namespace {

constexpr int kMaxCount = 256;

// Newton's method, kept within the bracket [a, b] of a sign change and replaced by halving when its steps do
// not shrink.
double Refine(int degree, const double* c, double a, double b, bool isNegativeAtA) {
  constexpr double kEpsilon = std::numeric_limits<double>::epsilon();
  double x = 0.5 * (a + b);
  double step = b - a;
  for (int i = 0; i < 2200; ++i) {  // halving alone reaches the smallest number
    double p[2];
    QelMathHornerAnyDegree<1>(c, degree, x, p);
    if (p[0] == 0.0) return x;
    ((p[0] < 0.0) == isNegativeAtA ? a : b) = x;
    double next = x - p[0] / p[1];
    if (!(next > a && next < b && std::abs(next - x) <= 0.5 * step)) next = 0.5 * (a + b);
    step = std::abs(next - x);
    x = next;
    if (step <= kEpsilon * std::abs(x)) break;
  }
  return x;
}

// The roots of a polynomial that is monotone between its stationary points.
int RootsBetween(int degree, const double* c, double low, double high, const double* stationary, int count,
                 double* roots) {
  int found = 0;
  double a = low, p[1];
  QelMathHornerAnyDegree<0>(c, degree, a, p);
  double pa = p[0];
  if (pa == 0.0) roots[found++] = a;
  for (int i = 0; i <= count; ++i) {
    const double b = i < count ? stationary[i] : high;
    if (!(b > a)) continue;
    QelMathHornerAnyDegree<0>(c, degree, b, p);
    const double pb = p[0];
    if (pb == 0.0)
      roots[found++] = b;
    else if (pa != 0.0 && (pa < 0.0) != (pb < 0.0))
      roots[found++] = Refine(degree, c, a, b, pa < 0.0);
    a = b;
    pa = pb;
  }
  return std::min(found, degree);
}

}  // namespace

// The derivatives of a polynomial, from the linear one up: the roots of each cut the domain into parts on
// which the one before it is monotone.
int QelMathPolynomialRoots(int degree, const double* c, double low, double high, double* roots) {
  while (degree > 0 && c[degree] == 0.0) --degree;
  if (degree < 1 || !(low <= high)) return 0;
  // Derivative k, divided by k!, has the coefficients binomial(i + k, k) * c[i + k].
  double derivative[kMaxCount], cuts[kMaxCount];
  derivative[0] = c[degree];
  int count = 0;
  for (int k = degree - 1; k >= 0; --k) {
    for (int i = degree - k; i > 0; --i) derivative[i] = derivative[i - 1] * (k + 1) / i;
    derivative[0] = c[k];
    std::copy_n(roots, count, cuts);
    count = RootsBetween(degree - k, derivative, low, high, cuts, count, roots);
  }
  return count;
}
