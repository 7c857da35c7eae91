/*
 * Evaluates one coordinate of a cylinder as a single shifted cosine in u plus a straight line in
 * v. The constructor folds the cosine and sine terms into one amplitude and phase, which both
 * evaluators then share. With u in one place only, interval evaluation does not widen the result.
 */
#include "library/SurfaceKvo.m/Elementary/QelCylinderEquation.h"

#include <cmath>

// A negative frequency is made positive by changing the sign of b, since cos(-x) = cos(x) and
// sin(-x) = -sin(x). With a = 3 and b = 4 the amplitude is 5 and the phase atan2(4, 3); at u = 0
// the wave is 5 * 3/5 = 3, which is a.
QelCylinderEquation::QelCylinderEquation(double a, double b, double constant, double frequency, double slope,
                                         const QelTolerance* tolerance)
    : QelExactEquation(tolerance),
      _amplitude(std::hypot(a, b)),
      _phase(_amplitude == 0 ? 0 : std::atan2(frequency < 0 ? -b : b, a)),
      _frequency(std::abs(frequency)),
      _constant(constant),
      _slope(slope) {}

// Derivatives are laid out by order: f, then u, v, then uu, uv, vv, then the four third ones.
// Mixed ones are 0 because u and v stand in separate terms.
void QelCylinderEquation::EvalOrders(double u, double v, int order, double* out) const {
  const double angle = _frequency * u - _phase;
  const double wave = _amplitude * std::cos(angle);
  out[0] = wave + _constant + _slope * v;
  if (order < 1) return;
  out[1] = -_frequency * _amplitude * std::sin(angle);
  out[2] = _slope;
  if (order < 2) return;
  out[3] = -_frequency * _frequency * wave;
  out[4] = out[5] = 0;
  if (order < 3) return;
  out[6] = -_frequency * _frequency * out[1];
  out[7] = out[8] = out[9] = 0;
}

QelMathInterval QelCylinderEquation::EvalInterval(const QelMathInterval& u, const QelMathInterval& v,
                                                  int orderU, int orderV) const {
  // v enters only through slope * v, so anything past its first derivative, or mixed with u, is 0.
  if (orderV > 0) {
    const double slope = orderU == 0 && orderV == 1 ? _slope : 0;
    return {slope, slope};
  }
  const QelMathInterval angle = u * _frequency - _phase;
  const double w = _frequency;
  switch (orderU) {
    case 0:
      return cos(angle) * _amplitude + _constant + v * _slope;
    case 1:
      return sin(angle) * (-w * _amplitude);
    case 2:
      return cos(angle) * (-w * w * _amplitude);
    default:
      return sin(angle) * (w * w * w * _amplitude);
  }
}
