#pragma once

// The inner loop of polynomials: value and derivatives up to `Order` of the sum of c[i] * w^i, to
// out[0 ... Order], by nested multiplication that carries them together. A constant degree is unrolled by the
// compiler. The k-th row of the scheme is the k-th derivative divided by k!, and starts at step k.
template <int Order>
inline void QelMathHorner(const double* c, int degree, double w, double* out) {
  double r0 = c[degree], r1 = 0.0, r2 = 0.0, r3 = 0.0;
  for (int i = degree - 1, step = 1; i >= 0; --i, ++step) {
    if (Order >= 3 && step >= 3) r3 = step == 3 ? r2 : r3 * w + r2;
    if (Order >= 2 && step >= 2) r2 = step == 2 ? r1 : r2 * w + r1;
    if (Order >= 1) r1 = step == 1 ? r0 : r1 * w + r0;
    r0 = r0 * w + c[i];
  }
  out[0] = r0;
  if constexpr (Order >= 1) out[1] = r1;
  if constexpr (Order >= 2) out[2] = 2.0 * r2;
  if constexpr (Order >= 3) out[3] = 6.0 * r3;
}

// The same with the degrees that curves have written out.
template <int Order>
inline void QelMathHornerAnyDegree(const double* c, int degree, double w, double* out) {
  switch (degree) {
    case 1:
      return QelMathHorner<Order>(c, 1, w, out);
    case 3:
      return QelMathHorner<Order>(c, 3, w, out);
    case 5:
      return QelMathHorner<Order>(c, 5, w, out);
    default:
      return QelMathHorner<Order>(c, degree, w, out);
  }
}
