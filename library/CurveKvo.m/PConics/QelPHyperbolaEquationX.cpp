#include "library/CurveKvo.m/PConics/QelPHyperbolaEquationX.h"

#include <cmath>

void QelPHyperbolaEquationX::EvalOrders(double t, int order, double* out) const {
  const double z = t / _b, root = std::hypot(1.0, z), square = root * root;
  out[0] = _a * root + _second * t + _constant;
  if (order >= 1) out[1] = _a / _b * (z / root) + _second;
  if (order >= 2) out[2] = _a / (_b * _b) / (square * root);
  if (order >= 3) out[3] = -3 * _a / (_b * _b * _b) * z / (square * square * root);
}

// The function has an extreme where the slopes of its two terms cancel, the second derivative at 0, and the
// third one where z = 1 / 2.
QelMathInterval QelPHyperbolaEquationX::EvalInterval(const QelMathInterval& t, int order) const {
  QelMathInterval range;
  const auto add = [&](double place) {
    double values[4];
    EvalOrders(place, order, values);
    range.AddInside(values[order]);
  };
  const auto addInside = [&](double place) {
    if (t.IsContaining(place)) add(place);
  };
  add(t.GetLow());
  add(t.GetHigh());
  const double slope = -_second * _b / _a;  // z / sqrt(1 + z^2) there
  if (order == 0 && std::abs(slope) < 1) addInside(_b * slope / std::sqrt((1 - slope) * (1 + slope)));
  if (order == 2) addInside(0);
  if (order == 3) {
    addInside(0.5 * _b);
    addInside(-0.5 * _b);
  }
  return range;
}
