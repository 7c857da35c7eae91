#pragma once

#include "platform/functions/QelMathHorner.h"

// The inner loops of polynomials of two variables: the value and all derivatives up to `Order` of the sum of
// c[k * (degreeY + 1) + l] * x^k * y^l, in the order of QelMathFunctionXY::EvalOrders.

// The derivatives divided by their factorials, up to an order: nested multiplication in y gives them for each
// row, and another one in x carries the results of the rows on.
template <int Order>
inline void QelEvalAnyPolynom(int degreeX, int degreeY, const double* c, double x, double y, double* out) {
  double b0 = 0, b1 = 0, b2 = 0, b3 = 0, c0 = 0, c1 = 0, c2 = 0, d0 = 0, d1 = 0, e0 = 0;
  for (int k = degreeX; k >= 0; --k) {
    const double* row = c + k * (degreeY + 1);
    double r0 = row[degreeY], r1 = 0, r2 = 0, r3 = 0;
    for (int l = degreeY - 1; l >= 0; --l) {
      if constexpr (Order > 2) r3 = r3 * y + r2;
      if constexpr (Order > 1) r2 = r2 * y + r1;
      if constexpr (Order > 0) r1 = r1 * y + r0;
      r0 = r0 * y + row[l];
    }
    if constexpr (Order > 2) {
      b3 = b3 * x + b2;
      c2 = c2 * x + c1;
      d1 = d1 * x + d0;
      e0 = e0 * x + r3;
    }
    if constexpr (Order > 1) {
      b2 = b2 * x + b1;
      c1 = c1 * x + c0;
      d0 = d0 * x + r2;
    }
    if constexpr (Order > 0) {
      b1 = b1 * x + b0;
      c0 = c0 * x + r1;
    }
    b0 = b0 * x + r0;
  }
  out[0] = b0;
  if constexpr (Order > 0) {
    out[1] = b1;
    out[2] = c0;
  }
  if constexpr (Order > 1) {
    out[3] = 2 * b2;
    out[4] = c1;
    out[5] = 2 * d0;
  }
  if constexpr (Order > 2) {
    out[6] = 6 * b3;
    out[7] = 2 * c2;
    out[8] = 2 * d1;
    out[9] = 6 * e0;
  }
}

// The same for a bicubic patch, the inner loop of most surfaces. In x first: the four columns go side by side
// through vector registers; then each derivative in x is a cubic in y.
template <int Order>
inline void QelEvalBicubic(const double* c, double x, double y, double* out) {
  double inX[Order + 1][4];
  for (int l = 0; l < 4; ++l) {
    const double column[4] = {c[l], c[4 + l], c[8 + l], c[12 + l]};
    double f[Order + 1];
    QelMathHorner<Order>(column, 3, x, f);
    for (int i = 0; i <= Order; ++i) inX[i][l] = f[i];
  }
  for (int i = 0; i <= Order; ++i) {
    double f[Order + 1];
    QelMathHorner<Order>(inX[i], 3, y, f);
    for (int j = 0; i + j <= Order; ++j) out[(i + j) * (i + j + 1) / 2 + j] = f[j];
  }
}

template <int Order>
inline void QelEvalPolynom(int degreeX, int degreeY, const double* c, double x, double y, double* out) {
  if (degreeX == 3 && degreeY == 3) {
    QelEvalBicubic<Order>(c, x, y, out);
  } else {
    QelEvalAnyPolynom<Order>(degreeX, degreeY, c, x, y, out);
  }
}
