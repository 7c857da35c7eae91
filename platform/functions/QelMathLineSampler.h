#pragma once

#include <algorithm>
#include <cmath>
#include <optional>

#include "platform/functions/QelMathVectorialFunctionX.h"

// Base of the functions that give the lines of a ruled surface: one end, then the other, six coordinates.
class QelMathLineSampler : public QelMathVectorialFunctionX {
 public:
  void Eval(double t, double* f, double* d1) const final {
    LineOrders out;
    EvalOrders(t, 1, out);
    std::copy_n(out[0], 6, f);
    std::copy_n(out[1], 6, d1);
  }
  void Eval(double t, double* f) const final { Write(t, 0, f); }
  void EvalFirstDeriv(double t, double* d1) const final { Write(t, 1, d1); }
  void EvalSecondDeriv(double t, double* d2) const final { Write(t, 2, d2); }

  // At a corner of what the lines stand on, the line belongs to the side towards this parameter: by default
  // the middle of the domain, so that the end lines belong to what lies between them.
  void SetSide(double towards) { _side = towards; }

 protected:
  using LineOrders = double[3][6];

  explicit QelMathLineSampler(const QelTolerance& tolerance)
      : QelMathVectorialFunctionX(nullptr, 6, tolerance) {}

  // Writes the coordinates and their derivatives up to the order, 2 at most.
  virtual void EvalLine(double t, int order, LineOrders& out) const = 0;
  // Whether other pieces of curves and surfaces answer at the one place than at the other, close by.
  virtual bool HasBorderBetween(double t, double near) const = 0;

 private:
  // At a border the piece answers that starts there. From a place on the other one, too near for the third
  // derivative to matter, the line is continued to the border.
  void EvalOrders(double t, int order, LineOrders& out) const {
    constexpr double kNear = 1e-9;
    const double near = t + kNear * (_side.value_or(0.5 * (_domainLow + _domainHigh)) - t), step = t - near;
    const bool canBeCorner =
        t == _domainLow || t == _domainHigh || HasBorderWithin(t - std::abs(step), t + std::abs(step));
    if (!canBeCorner || !HasBorderBetween(t, near)) return EvalLine(t, order, out);
    EvalLine(near, 2, out);
    for (int k = 0; k < 6; ++k) {
      out[0][k] += step * (out[1][k] + 0.5 * step * out[2][k]);
      out[1][k] += step * out[2][k];
    }
  }
  void Write(double t, int order, double* values) const {
    LineOrders out;
    EvalOrders(t, order, out);
    std::copy_n(out[order], 6, values);
  }

  std::optional<double> _side;
};
