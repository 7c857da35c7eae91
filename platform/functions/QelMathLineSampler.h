#pragma once

#include <algorithm>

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

 protected:
  using LineOrders = double[3][6];

  explicit QelMathLineSampler(const QelTolerance& tolerance)
      : QelMathVectorialFunctionX(nullptr, 6, tolerance) {}

  // Writes the coordinates and their derivatives up to the order, 2 at most.
  virtual void EvalOrders(double t, int order, LineOrders& out) const = 0;

 private:
  void Write(double t, int order, double* values) const {
    LineOrders out;
    EvalOrders(t, order, out);
    std::copy_n(out[order], 6, values);
  }
};
