/*
 * Evaluates the function and its derivatives at points and over intervals. Each differentiation
 * swaps the parts of A and B and multiplies by W, so one formula per parity is enough.
 */
#include "platform/functions/QelMathHyperbolicX.h"

#include <algorithm>
#include <cmath>

QelMathHyperbolicX::QelMathHyperbolicX(double A, double B, double C, double W) : _A(A), _B(B), _C(C), _W(W) {}

bool QelMathHyperbolicX::IsOption(int option) const { return (option & ~QelMathAllOptions) == 0; }

void QelMathHyperbolicX::EvalOrders(double x, int order, double* out) const {
  const double c = std::cosh(_W * x), s = std::sinh(_W * x);
  const double even = _A * c + _B * s, odd = _W * (_A * s + _B * c);
  out[0] = even + _C;
  if (order >= 1) out[1] = odd;
  if (order >= 2) out[2] = _W * _W * even;
  if (order >= 3) out[3] = _W * _W * odd;
}

QelMathInterval QelMathHyperbolicX::EvalInterval(const QelMathInterval& x, int order) const {
  // a * cosh + b * sinh has its only extreme where tanh = -b / a.
  const bool isOdd = order % 2 != 0;
  const double a = isOdd ? _B : _A, b = isOdd ? _A : _B;
  const QelMathInterval t = x * _W;
  const auto eval = [a, b](double u) { return a * std::cosh(u) + b * std::sinh(u); };
  const double first = eval(t.GetLow()), last = eval(t.GetHigh());
  // Overflowing ends give infinity or, where infinities cancel, no number; the sum shows both.
  if (!std::isfinite(first + last)) return QelMathWholeLine();
  QelMathInterval range = QelMathInterval::Between(first, last);
  // |b| < |a| keeps atanh finite and a nonzero. For a = 5, b = 3 the extreme is sqrt(2 * 8) = 4, a
  // minimum because a > 0.
  if (std::abs(b) < std::abs(a) && t.IsContaining(std::atanh(-b / a)))
    range.AddInside(std::copysign(std::sqrt((a - b) * (a + b)), a));
  // C shifts the values but drops out of the derivatives.
  return order == 0 ? range + _C : range * std::pow(_W, order);
}

QelMathInterval QelMathHyperbolicX::ComputeOptimalImage(const QelMathInterval& x, const QelTolerance&,
                                                        const QelMathAttrScaleOption*) const {
  return Eval(x);
}

QelMathFunctionX* QelMathHyperbolicX::Duplicate() const { return new QelMathHyperbolicX(*this); }
