/*
 * Evaluates the function as a chain: the cosine w of a linear angle, the arctangent of w, then the
 * factor A and the offset E. EvalAtan gives the arctangent and its derivatives for numbers and
 * intervals, and both evaluators apply A and E afterwards. Orders 0 to 3 fit the arrays.
 */
#include "platform/functions/QelMathArctanCosX.h"

#include <cmath>

#include "platform/functions/QelMathDerivationRules.h"

QelMathArctanCosX::QelMathArctanCosX(double A, double B, double C, double D, double E)
    : _A(A), _B(B), _C(C), _D(D), _E(E) {}

bool QelMathArctanCosX::IsOption(int option) const { return (option & ~QelMathAllOptions) == 0; }

namespace {

double Atan(double w) { return std::atan(w); }
// The arctangent is increasing, so the ends of the interval map to the ends of the image.
QelMathInterval Atan(const QelMathInterval& w) { return {std::atan(w.GetLow()), std::atan(w.GetHigh())}; }

// atan(w(x)) for numbers and for intervals, from w = B cos(angle) and its derivatives.
template <class T>
void EvalAtan(const T& angle, double B, double C, int order, T* out) {
  using std::cos;
  using std::sin;
  const T c = B * cos(angle);
  T w[4] = {c}, f[4] = {Atan(c)};
  if (order >= 1) {
    const T s = B * sin(angle);
    // With r = 1 / (1 + w^2), the derivatives of atan at w are r, -2 w r^2 and (6 w^2 - 2) r^3. At
    // w = 0 they are 1, 0 and -2.
    const T r = 1.0 / (1.0 + square(c));
    w[1] = s * -C;
    w[2] = c * (-C * C);
    w[3] = s * (C * C * C);
    f[1] = r;
    f[2] = -2.0 * (c * square(r));
    f[3] = (6.0 * square(c) - 2.0) * (square(r) * r);
  }
  QelMathCompositionOrders(order, f, w, out);
}

}  // namespace

void QelMathArctanCosX::EvalOrders(double x, int order, double* out) const {
  EvalAtan(_C * x + _D, _B, _C, order, out);
  // A multiplies every order, while E vanishes on differentiation and is added to the value only.
  for (int k = 0; k <= order; ++k) out[k] *= _A;
  out[0] += _E;
}

QelMathInterval QelMathArctanCosX::EvalInterval(const QelMathInterval& x, int order) const {
  QelMathInterval out[4];
  EvalAtan(x * _C + _D, _B, _C, order, out);
  return order == 0 ? out[0] * _A + _E : out[order] * _A;
}

QelMathInterval QelMathArctanCosX::ComputeOptimalImage(const QelMathInterval& x, const QelTolerance&,
                                                       const QelMathAttrScaleOption*) const {
  // The variable occurs once in the formula, so evaluating it over an interval brings no widening
  // from repeated occurrences; the tolerance and the scale play no part.
  return Eval(x);
}

QelMathFunctionX* QelMathArctanCosX::Duplicate() const { return new QelMathArctanCosX(*this); }
