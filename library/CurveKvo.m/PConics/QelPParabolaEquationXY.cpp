/*
 * Evaluates a * X(w) + b * Y(w) + c along the parabola Y^2 = 2 p X, with X = w^2 / s, Y = sqrt(2
 * p) * w / sqrt(s) and s = sqrt(w^2 + 4 p^2). EvalFrame gives X and Y with their derivatives,
 * EvalOrders combines them, and EvalInterval bounds the result.
 */
#include "library/CurveKvo.m/PConics/QelPParabolaEquationXY.h"

#include <cmath>

double QelPParabolaEquationXY::GetParamAtHeight(double p, double y) {
  const double ratio = y / p, square = ratio * ratio;
  return y * std::sqrt((std::hypot(8.0, square) + square) / 8);
}

void QelPParabolaEquationXY::EvalFrame(double p, double w, int order, double* x, double* y) {
  const double q = p * p, square = w * w, sum = square + 4 * q;
  // Happens for p = 0 at w = 0, where the divisions below would fail.
  if (sum == 0) {
    for (int k = 0; k <= order; ++k) x[k] = y[k] = 0;
    return;
  }
  const double s = std::sqrt(sum), m = std::sqrt(s), r = std::sqrt(2 * p);
  x[0] = square / s;
  y[0] = r * w / m;
  if (order < 1) return;
  x[1] = w * (square + 8 * q) / (sum * s);
  y[1] = r * (square + 8 * q) / (2 * sum * m);
  if (order < 2) return;
  x[2] = -4 * q * (square - 8 * q) / (sum * sum * s);
  y[2] = -r * w * (square + 24 * q) / (4 * sum * sum * m);
  if (order < 3) return;
  const double cube = sum * sum * sum;
  x[3] = 12 * q * w * (square - 16 * q) / (cube * s);
  y[3] = 3 * r * (square * square + 48 * q * square - 64 * q * q) / (8 * cube * m);
}

void QelPParabolaEquationXY::EvalOrders(double w, int order, double* out) const {
  double x[4], y[4];
  EvalFrame(_p, w, order, x, y);
  for (int k = 0; k <= order; ++k) out[k] = _a * x[k] + _b * y[k];
  // The constant shifts the value alone, not the derivatives.
  out[0] += _c;
}

QelMathInterval QelPParabolaEquationXY::EvalInterval(const QelMathInterval& w, int order) const {
  if (order > 2 || _p == 0) return QelMathKernelX::EvalInterval(w, order);
  if (order == 0) {
    QelMathInterval range;
    range.AddInside(Eval(w.GetLow()));
    range.AddInside(Eval(w.GetHigh()));
    // There a * Y^2 / (2 p) + b * Y turns.
    const double turn = _a == 0 ? 0 : GetParamAtHeight(_p, -_b * _p / _a);
    // Y grows with w, so the function has at most this one turn. For p = 1, a = 1, b = -2 it lies
    // at Y = 2, with the value -2.
    if (_a != 0 && w.IsContaining(turn)) range.AddInside(Eval(turn));
    return range;
  }
  QelMathInterval rangeX, rangeY;
  const auto add = [&](double place) {
    double x[4], y[4];
    EvalFrame(_p, place, order, x, y);
    rangeX.AddInside(x[order]);
    rangeY.AddInside(y[order]);
  };
  add(w.GetLow());
  add(w.GetHigh());
  // The extremes of Y'; of X'; of X''; of Y''.
  const double places[] = {0, std::sqrt(8.0) * _p, 4 * _p, std::sqrt(8 * (std::sqrt(10.0) - 3)) * _p};
  // Places that belong to another order do no harm: they add values that are really taken inside
  // the interval.
  for (const double place : places) {
    for (const double extreme : {place, -place})
      if (w.IsContaining(extreme)) add(extreme);
  }
  // X and Y may reach their extremes at different w, so this encloses the derivative but can be
  // wider than its true range.
  return rangeX * _a + rangeY * _b;
}
