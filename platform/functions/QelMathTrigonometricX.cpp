/*
 * Computes a wave with an offset, its derivatives and its ranges in closed form. Each derivative
 * of a * cos + b * sin is again such a sum with the same frequency, so values, intervals and the
 * derivative function all come from swapping the two coefficients and multiplying by powers of the
 * frequency.
 */
#include "platform/functions/QelMathTrigonometricX.h"

#include <cmath>

#include "platform/functions/QelMathClosedForms.h"

// A negative frequency is folded into b, as cosine is even and sine is odd: 3 * sin(-2x) is stored
// as -3 * sin(2x).
QelMathTrigonometricX::QelMathTrigonometricX(double a, double b, double constant, double frequency,
                                             const QelTolerance* tolerance)
    : _a(a),
      _b(frequency < 0.0 ? -b : b),
      _constant(constant),
      _frequency(std::abs(frequency)),
      _tolerance(tolerance) {}

double QelMathTrigonometricX::GetAmplitude() const { return std::hypot(_a, _b); }

// The wave equals amplitude * cos(w * x - phase); a = 0 and b = 1 give a quarter turn.
double QelMathTrigonometricX::GetPhase() const { return _a == 0.0 && _b == 0.0 ? 0.0 : std::atan2(_b, _a); }

bool QelMathTrigonometricX::IsOption(int option) const { return (option & ~QelMathAllOptions) == 0; }

void QelMathTrigonometricX::EvalOrders(double x, int order, double* out) const {
  const double c = std::cos(_frequency * x), s = std::sin(_frequency * x);
  const double wave = _a * c + _b * s;
  out[0] = wave + _constant;
  if (order < 1) return;
  const double slope = _frequency * (_b * c - _a * s);
  const double bend = -_frequency * _frequency;
  out[1] = slope;
  if (order >= 2) out[2] = bend * wave;
  if (order >= 3) out[3] = bend * slope;
}

QelMathInterval QelMathTrigonometricX::EvalInterval(const QelMathInterval& x, int order) const {
  const QelMathInterval angle = x * _frequency;
  const double w = _frequency;
  switch (order) {
    case 0:
      return ACosPlusBSin(angle, _a, _b) + _constant;
    case 1:
      // The first derivative is w * (b * cos - a * sin), hence the pair (b, -a). The third is the
      // first times -w * w.
      return ACosPlusBSin(angle, _b, -_a) * w;
    case 2:
      return ACosPlusBSin(angle, _a, _b) * (-w * w);
    default:
      return ACosPlusBSin(angle, _b, -_a) * (-w * w * w);
  }
}

QelMathInterval QelMathTrigonometricX::ComputeOptimalImage(const QelMathInterval& x, const QelTolerance&,
                                                           const QelMathAttrScaleOption*) const {
  return Eval(x);
}

QelMathFunctionX* QelMathTrigonometricX::Duplicate() const { return new QelMathTrigonometricX(*this); }

QelMathFunctionX* QelMathTrigonometricX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return new QelMathTrigonometricX(_a, _b, _constant, _frequency, tolerance ? tolerance : _tolerance);
}

QelMathFunctionX* QelMathTrigonometricX::CreateDeriv() const {
  // For 3 * cos(2x) the new pair is (0, -6), which is -6 * sin(2x); the offset drops out.
  return new QelMathTrigonometricX(_frequency * _b, -_frequency * _a, 0.0, _frequency, _tolerance);
}

QelMathFunctionX* QelMathTrigonometricX::FormalCombination(int n, const QelMathFunctionX* const* functions,
                                                           const double* coefficients,
                                                           double constant) const {
  return QelMathClosedCombination(n, functions, coefficients, constant);
}
