/*
 * Evaluates a coordinate of a cone, its derivatives up to the third order and its range over a box
 * of parameters, and adds up such equations in closed form.
 */
#include "library/SurfaceKvo.m/Elementary/QelConeEquation.h"

#include <cmath>

#include "library/SurfaceKvo.m/Elementary/QelAngleSinCos.h"
#include "library/SurfaceKvo.m/Elementary/QelWaveRange.h"

// The results stand by order, and within an order from u to v: f, fu, fv, fuu, fuv, fvv and so on.
// The caller needs room for 1, 3, 6 or 10 numbers at order 0 to 3.
void QelConeEquation::EvalOrders(double u, double v, int order, double* out) const {
  const QelAngleSinCos angle(_n.frequency * u - _n.phase);
  const double k = _n.frequency, radius = _n.growth * v + _n.amplitude;
  out[0] = _n.constant + _n.slope * v + radius * angle.cosine;
  if (order < 1) return;
  out[1] = -k * radius * angle.sine;
  out[2] = _n.slope + _n.growth * angle.cosine;
  if (order < 2) return;
  out[3] = -k * k * radius * angle.cosine;
  out[4] = -k * _n.growth * angle.sine;
  out[5] = 0;
  if (order < 3) return;
  out[6] = -k * k * out[1];
  out[7] = -k * k * _n.growth * angle.cosine;
  out[8] = out[9] = 0;
}

// Linear in v and in the cosine, so the ends are reached at ends of these two.
QelMathInterval QelConeEquation::EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                                              int orderV) const {
  if (orderV > 1) return {0, 0};
  const QelMathInterval wave =
      QelWaveRange(u * _n.frequency - _n.phase, 1, 0, orderU) * std::pow(_n.frequency, orderU);
  if (orderV == 1) return wave * _n.growth + (orderU == 0 ? _n.slope : 0);
  QelMathInterval range;
  // Slope and growth must see the same v: with slope 1, growth -1, cosine 1 and v in [0, 1] both
  // ends give 0, while separate ranges would give [-1, 1].
  for (const double end : {v.GetLow(), v.GetHigh()}) {
    const double axial = orderU == 0 ? _n.constant + _n.slope * end : 0;
    range.AddInside(wave * (_n.growth * end + _n.amplitude) + axial);
  }
  return range;
}

QelMathFunctionXY* QelConeEquation::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                      const double* coefficients, double constant) const {
  Numbers sum{_n.frequency, _n.phase, 0, 0, 0, constant};
  for (int i = 0; i < n; ++i) {
    const auto* const term = dynamic_cast<const QelConeEquation*>(functions[i]);
    // Frequency and phase must match exactly, else there is no closed form and the result is null.
    if (!term || term->_n.frequency != _n.frequency || term->_n.phase != _n.phase) return nullptr;
    sum.growth += coefficients[i] * term->_n.growth;
    sum.amplitude += coefficients[i] * term->_n.amplitude;
    sum.slope += coefficients[i] * term->_n.slope;
    sum.constant += coefficients[i] * term->_n.constant;
  }
  return new QelConeEquation(sum, _tolerance);
}
