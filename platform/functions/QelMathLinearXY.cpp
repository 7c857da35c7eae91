/*
 * Evaluates a polynomial of degree 1 in each variable directly from its four coefficients, taken
 * about the shifts of the base.
 */
#include "platform/functions/QelMathLinearXY.h"

#include <algorithm>
#include <array>

#include "platform/functions/QelMathFunctionX.h"

// The power of y runs fastest: 1, y, x, x * y.
QelMathLinearXY::QelMathLinearXY(double constant, double coefX, double coefY)
    : QelMathFunctionClass(1, 1, std::array<double, 4>{constant, coefY, coefX, 0.0}.data(), 0.0, 0.0) {}

// The coefficients can be replaced like those of any polynomial, the product x * y included.

double QelMathLinearXY::Eval(double x, double y) const {
  const double* c = GetCoefficients();
  const double u = x - GetShiftX(), v = y - GetShiftY();
  return c[0] + c[1] * v + (c[2] + c[3] * v) * u;
}

void QelMathLinearXY::EvalOrders(double x, double y, int order, double* out) const {
  const double* c = GetCoefficients();
  const double u = x - GetShiftX(), v = y - GetShiftY();
  // Clears what is not set below: fxx, fyy and the third derivatives are zero.
  std::fill_n(out, NumberOfOrders(order), 0.0);
  out[0] = c[0] + c[1] * v + (c[2] + c[3] * v) * u;
  if (order > 0) {
    out[1] = c[2] + c[3] * v;
    out[2] = c[1] + c[3] * u;
  }
  if (order > 1) out[4] = c[3];
}

QelMathFunctionX* QelMathLinearXY::CreateCompositionX(const QelMathFunctionX* u,
                                                      const QelMathFunctionX* v) const {
  const double* c = GetCoefficients();
  // A product term cannot be written as a combination of u and v, so the base handles it, as it
  // does null arguments.
  if (!u || !v || c[3] != 0.0) return QelMathPolynomXY::CreateCompositionX(u, v);
  const QelMathFunctionX* const functions[2] = {u, v};
  const double factors[2] = {c[2], c[1]};
  // c[0] belongs to the shifted variables. With c[0] = 5, c[2] = 2, c[1] = 0 and a shift of 3 in
  // x, the constant is 5 - 2 * 3 = -1.
  return QelMathFunctionX::CreateCombination(2, functions, factors, Eval(0.0, 0.0));
}

QelMathFunctionXY* QelMathLinearXY::Duplicate() const { return new QelMathLinearXY(*this); }
