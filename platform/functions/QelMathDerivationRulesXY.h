#pragma once

#include "platform/functions/QelMathDerivationRules.h"

// Derivatives up to the third of what is made from functions of two variables x and y: for numbers and for
// intervals, without allocation. Arrays hold the value and the derivatives as QelMathFunctionXY::EvalOrders
// writes them:
//   f | fx, fy | fxx, fxy, fyy | fxxx, fxxy, fxyy, fyyy.
// `out` must not overlap the others.

// f * g: the rule of Leibniz.
template <class T>
inline void QelMathProductOrdersXY(int order, const T* f, const T* g, T* out) {
  out[0] = f[0] * g[0];
  if (order < 1) return;
  out[1] = f[1] * g[0] + f[0] * g[1];
  out[2] = f[2] * g[0] + f[0] * g[2];
  if (order < 2) return;
  out[3] = f[3] * g[0] + 2.0 * (f[1] * g[1]) + f[0] * g[3];
  out[4] = f[4] * g[0] + f[1] * g[2] + f[2] * g[1] + f[0] * g[4];
  out[5] = f[5] * g[0] + 2.0 * (f[2] * g[2]) + f[0] * g[5];
  if (order < 3) return;
  out[6] = f[6] * g[0] + 3.0 * (f[3] * g[1] + f[1] * g[3]) + f[0] * g[6];
  out[7] = f[7] * g[0] + f[3] * g[2] + 2.0 * (f[4] * g[1] + f[1] * g[4]) + f[2] * g[3] + f[0] * g[7];
  out[8] = f[8] * g[0] + f[5] * g[1] + 2.0 * (f[4] * g[2] + f[2] * g[4]) + f[1] * g[5] + f[0] * g[8];
  out[9] = f[9] * g[0] + 3.0 * (f[5] * g[2] + f[2] * g[5]) + f[0] * g[9];
}

// n / d: from the derivatives of n = out * d. Neither the number nor the interval d[0] may hold 0.
template <class T>
inline void QelMathQuotientOrdersXY(int order, const T* n, const T* d, T* out) {
  const T reciprocal = 1.0 / d[0];
  const T f = out[0] = n[0] * reciprocal;
  if (order < 1) return;
  const T fx = out[1] = (n[1] - f * d[1]) * reciprocal;
  const T fy = out[2] = (n[2] - f * d[2]) * reciprocal;
  if (order < 2) return;
  const T fxx = out[3] = (n[3] - 2.0 * (fx * d[1]) - f * d[3]) * reciprocal;
  const T fxy = out[4] = (n[4] - fx * d[2] - fy * d[1] - f * d[4]) * reciprocal;
  const T fyy = out[5] = (n[5] - 2.0 * (fy * d[2]) - f * d[5]) * reciprocal;
  if (order < 3) return;
  out[6] = (n[6] - 3.0 * (fxx * d[1] + fx * d[3]) - f * d[6]) * reciprocal;
  out[7] = (n[7] - fxx * d[2] - 2.0 * (fxy * d[1] + fx * d[4]) - fy * d[3] - f * d[7]) * reciprocal;
  out[8] = (n[8] - fyy * d[1] - 2.0 * (fxy * d[2] + fy * d[4]) - fx * d[5] - f * d[8]) * reciprocal;
  out[9] = (n[9] - 3.0 * (fyy * d[2] + fy * d[5]) - f * d[9]) * reciprocal;
}

// g(f(x, y)) with g of one variable, whose value and derivatives are taken at f(x, y): the chain rule.
template <class T>
inline void QelMathCompositionOrdersXY(int order, const T* g, const T* f, T* out) {
  out[0] = g[0];
  if (order < 1) return;
  out[1] = g[1] * f[1];
  out[2] = g[1] * f[2];
  if (order < 2) return;
  out[3] = g[2] * square(f[1]) + g[1] * f[3];
  out[4] = g[2] * (f[1] * f[2]) + g[1] * f[4];
  out[5] = g[2] * square(f[2]) + g[1] * f[5];
  if (order < 3) return;
  out[6] = g[3] * (square(f[1]) * f[1]) + 3.0 * (g[2] * (f[1] * f[3])) + g[1] * f[6];
  out[7] = g[3] * (square(f[1]) * f[2]) + g[2] * (f[3] * f[2] + 2.0 * (f[1] * f[4])) + g[1] * f[7];
  out[8] = g[3] * (f[1] * square(f[2])) + g[2] * (f[5] * f[1] + 2.0 * (f[2] * f[4])) + g[1] * f[8];
  out[9] = g[3] * (square(f[2]) * f[2]) + 3.0 * (g[2] * (f[2] * f[5])) + g[1] * f[9];
}

// F(u(x, y), v(x, y)), with the derivatives of F taken at (u, v): the chain rule for a change of parameters.
// F can also be a vector.
template <class V, class T>
inline void QelMathCompositionOrdersUV(int order, const V* F, const T* u, const T* v, V* out) {
  // The derivatives of F in the directions in which (u, v) moves, each given by its place in the arrays.
  const auto first = [=](int a) { return F[1] * u[a] + F[2] * v[a]; };
  const auto second = [=](int a, int b) {
    return F[3] * (u[a] * u[b]) + F[4] * (u[a] * v[b] + v[a] * u[b]) + F[5] * (v[a] * v[b]);
  };
  const auto third = [=](int a, int b, int c) {
    return F[6] * (u[a] * u[b] * u[c]) +
           F[7] * (u[a] * u[b] * v[c] + u[a] * v[b] * u[c] + v[a] * u[b] * u[c]) +
           F[8] * (u[a] * v[b] * v[c] + v[a] * u[b] * v[c] + v[a] * v[b] * u[c]) +
           F[9] * (v[a] * v[b] * v[c]);
  };
  constexpr int x = 1, y = 2, xx = 3, xy = 4, yy = 5;
  out[0] = F[0];
  if (order < 1) return;
  out[x] = first(x);
  out[y] = first(y);
  if (order < 2) return;
  out[xx] = second(x, x) + first(xx);
  out[xy] = second(x, y) + first(xy);
  out[yy] = second(y, y) + first(yy);
  if (order < 3) return;
  out[6] = third(x, x, x) + 3.0 * second(xx, x) + first(6);
  out[7] = third(x, x, y) + second(xx, y) + 2.0 * second(xy, x) + first(7);
  out[8] = third(x, y, y) + second(yy, x) + 2.0 * second(xy, y) + first(8);
  out[9] = third(y, y, y) + 3.0 * second(yy, y) + first(9);
}

// The square root of f > 0.
template <class T>
inline void QelMathSquareRootOrdersXY(int order, const T* f, T* out) {
  using std::sqrt;
  const T root = sqrt(f[0]), reciprocal = 1.0 / f[0];
  T g[4] = {root};
  if (order > 0) g[1] = 0.5 / root;
  if (order > 1) g[2] = -0.5 * (g[1] * reciprocal);
  if (order > 2) g[3] = -1.5 * (g[2] * reciprocal);
  QelMathCompositionOrdersXY(order, g, f, out);
}

// The unit vector w / |w|. Each row holds a coordinate; the intervals must not all hold 0.
template <class T>
inline void QelMathUnitVectorOrdersXY(int order, const T (&w)[3][10], T (&out)[3][10]) {
  const int count = (order + 1) * (order + 2) / 2;
  T sum[10], length[10];
  for (int k = 0; k < 3; ++k) {
    T term[10];
    QelMathProductOrdersXY(order, w[k], w[k], term);
    term[0] = square(w[k][0]);
    for (int i = 0; i < count; ++i) sum[i] = k == 0 ? term[i] : sum[i] + term[i];
  }
  QelMathSquareRootOrdersXY(order, sum, length);
  for (int k = 0; k < 3; ++k) QelMathQuotientOrdersXY(order, w[k], length, out[k]);
}
