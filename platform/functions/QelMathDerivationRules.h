#pragma once

#include <cmath>

#include "platform/mathematics/QelMathInterval.h"

// Derivatives up to the third of what is made from functions f and g, from the derivatives of these: one set
// of formulas for numbers and for intervals. Arrays hold the value and the derivatives in order; `out` must
// not overlap the others.

inline double square(double x) { return x * x; }
inline QelMathInterval operator/(const QelMathInterval& a, const QelMathInterval& b) { return a * (1.0 / b); }

// f * g: the rule of Leibniz.
template <class T>
void QelMathProductOrders(int order, const T* f, const T* g, T* out) {
  out[0] = f[0] * g[0];
  if (order < 1) return;
  out[1] = f[1] * g[0] + f[0] * g[1];
  if (order < 2) return;
  out[2] = f[2] * g[0] + 2.0 * (f[1] * g[1]) + f[0] * g[2];
  if (order < 3) return;
  out[3] = f[3] * g[0] + 3.0 * (f[2] * g[1] + f[1] * g[2]) + f[0] * g[3];
}

// n / d: from the derivatives of n = out * d. The interval d[0] must not hold 0.
template <class T>
void QelMathQuotientOrders(int order, const T* n, const T* d, T* out) {
  out[0] = n[0] / d[0];
  if (order < 1) return;
  const T reciprocal = 1.0 / d[0];
  out[1] = (n[1] - out[0] * d[1]) * reciprocal;
  if (order < 2) return;
  out[2] = (n[2] - 2.0 * (out[1] * d[1]) - out[0] * d[2]) * reciprocal;
  if (order < 3) return;
  out[3] = (n[3] - 3.0 * (out[2] * d[1] + out[1] * d[2]) - out[0] * d[3]) * reciprocal;
}

// For numbers the reciprocal goes to the factors: each order then waits less for the one before it.
inline void QelMathQuotientOrders(int order, const double* n, const double* d, double* out) {
  const double reciprocal = 1.0 / d[0];
  out[0] = n[0] / d[0];
  if (order < 1) return;
  const double d1 = d[1] * reciprocal;
  out[1] = n[1] * reciprocal - out[0] * d1;
  if (order < 2) return;
  const double d2 = d[2] * reciprocal;
  out[2] = n[2] * reciprocal - out[0] * d2 - 2.0 * d1 * out[1];
  if (order < 3) return;
  out[3] = n[3] * reciprocal - out[0] * (d[3] * reciprocal) - 3.0 * d2 * out[1] - 3.0 * d1 * out[2];
}

// f(g(x)), with the derivatives of f taken at g(x): the chain rule.
template <class T>
void QelMathCompositionOrders(int order, const T* f, const T* g, T* out) {
  out[0] = f[0];
  if (order < 1) return;
  out[1] = f[1] * g[1];
  if (order < 2) return;
  out[2] = f[2] * square(g[1]) + f[1] * g[2];
  if (order < 3) return;
  out[3] = f[3] * (square(g[1]) * g[1]) + 3.0 * (f[2] * (g[1] * g[2])) + f[1] * g[3];
}

// The unit vector w / |w|. Each row holds a coordinate; the intervals must not all hold 0.
template <class T>
void QelMathUnitVectorOrders(int order, const T (&w)[3][4], T (&out)[3][4]) {
  using std::sqrt;
  T q[4], length[4];  // the square of the length, and its root
  for (int k = 0; k < 3; ++k) {
    T term[4];
    QelMathProductOrders(order, w[k], w[k], term);
    term[0] = square(w[k][0]);
    for (int i = 0; i <= order; ++i) q[i] = k == 0 ? term[i] : q[i] + term[i];
  }
  length[0] = sqrt(q[0]);
  const T half = 0.5 / length[0];
  if (order > 0) length[1] = q[1] * half;
  if (order > 1) length[2] = (q[2] - 2.0 * square(length[1])) * half;
  if (order > 2) length[3] = (q[3] - 6.0 * (length[1] * length[2])) * half;
  for (int k = 0; k < 3; ++k) QelMathQuotientOrders(order, w[k], length, out[k]);
}
