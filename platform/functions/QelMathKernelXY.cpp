/*
 * Serves the separate forms of a function of two variables from the two that a derived class
 * writes. Scalar calls run EvalOrders into a local array and pick results by their fixed places:
 * f, fx, fy, fxx, fxy, fyy, fxxx, fxxy, fxyy, fyyy. Interval calls pass the orders in x and y to
 * EvalInterval by way of Enclose, which keeps empty boxes from it.
 */
#include "platform/functions/QelMathKernelXY.h"

#include <algorithm>

double QelMathKernelXY::Eval(double x, double y) const {
  double f;
  EvalOrders(x, y, 0, &f);
  return f;
}

void QelMathKernelXY::Eval(double x, double y, int mask, double* f, double* fx, double* fy, double* fxx,
                           double* fxy, double* fyy) const {
  // A mask without any of these bits returns before evaluating and leaves the outputs as they
  // were.
  if (!(mask & QelMathUpToSecondDeriv)) return;
  double v[6];
  EvalOrders(x, y, QelMathHighestOrder(mask), v);
  if (mask & QelMathValue) *f = v[0];
  // The derivatives of one order share a bit, so both pointers must be valid when it is set, and
  // all three for the second order.
  if (mask & QelMathFirstDeriv) {
    *fx = v[1];
    *fy = v[2];
  }
  if (mask & QelMathSecondDeriv) {
    *fxx = v[3];
    *fxy = v[4];
    *fyy = v[5];
  }
}

namespace {

// One of the results up to an order.
double Single(const QelMathKernelXY& function, double x, double y, int order, int index) {
  // Sized for order 3. The index must belong to an order that was asked for, since later entries
  // need not be written.
  double v[10];
  function.EvalOrders(x, y, order, v);
  return v[index];
}

}  // namespace

double QelMathKernelXY::EvalFirstDerivX(double x, double y) const { return Single(*this, x, y, 1, 1); }
double QelMathKernelXY::EvalFirstDerivY(double x, double y) const { return Single(*this, x, y, 1, 2); }
double QelMathKernelXY::EvalSecondDerivX2(double x, double y) const { return Single(*this, x, y, 2, 3); }
double QelMathKernelXY::EvalSecondDerivXY(double x, double y) const { return Single(*this, x, y, 2, 4); }
double QelMathKernelXY::EvalSecondDerivY2(double x, double y) const { return Single(*this, x, y, 2, 5); }
double QelMathKernelXY::EvalThirdDerivX3(double x, double y) const { return Single(*this, x, y, 3, 6); }
double QelMathKernelXY::EvalThirdDerivX2Y(double x, double y) const { return Single(*this, x, y, 3, 7); }
// The results of order n start at n * (n + 1) / 2, and each derivative in y moves one place on:
// for XY2 that is 6 + 2 = 8.
double QelMathKernelXY::EvalThirdDerivXY2(double x, double y) const { return Single(*this, x, y, 3, 8); }
double QelMathKernelXY::EvalThirdDerivY3(double x, double y) const { return Single(*this, x, y, 3, 9); }

void QelMathKernelXY::EvalAllThirdDerivs(double x, double y, double* fxxx, double* fxxy, double* fxyy,
                                         double* fyyy) const {
  double v[10];
  EvalOrders(x, y, 3, v);
  *fxxx = v[6];
  *fxxy = v[7];
  *fxyy = v[8];
  *fyyy = v[9];
}

void QelMathKernelXY::EvalUpToThirdDeriv(double x, double y, double* f, double* fx, double* fy, double* fxx,
                                         double* fxy, double* fyy, double* fxxx, double* fxxy, double* fxyy,
                                         double* fyyy) const {
  double v[10];
  EvalOrders(x, y, 3, v);
  // The pointers stand in the order in which EvalOrders writes. Each is written through, so none
  // may be null.
  double* const outputs[10] = {f, fx, fy, fxx, fxy, fyy, fxxx, fxxy, fxyy, fyyy};
  for (int i = 0; i < 10; ++i) *outputs[i] = v[i];
}

namespace {

// An empty interval in either variable makes the box empty, and the answer is then a default
// interval without a call of EvalInterval.
QelMathInterval Enclose(const QelMathKernelXY& function, const QelMathInterval& x, const QelMathInterval& y,
                        int orderX, int orderY) {
  return x.IsEmpty() || y.IsEmpty() ? QelMathInterval() : function.EvalInterval(x, y, orderX, orderY);
}

}  // namespace

// The tolerance has no influence here, since EvalInterval takes none.
QelMathInterval QelMathKernelXY::Eval(const QelMathInterval& x, const QelMathInterval& y,
                                      const QelTolerance&) const {
  return Enclose(*this, x, y, 0, 0);
}
QelMathInterval QelMathKernelXY::EvalFirstDerivX(const QelMathInterval& x, const QelMathInterval& y) const {
  return Enclose(*this, x, y, 1, 0);
}
QelMathInterval QelMathKernelXY::EvalFirstDerivY(const QelMathInterval& x, const QelMathInterval& y) const {
  return Enclose(*this, x, y, 0, 1);
}
QelMathInterval QelMathKernelXY::EvalSecondDerivX2(const QelMathInterval& x, const QelMathInterval& y) const {
  return Enclose(*this, x, y, 2, 0);
}
QelMathInterval QelMathKernelXY::EvalSecondDerivXY(const QelMathInterval& x, const QelMathInterval& y) const {
  return Enclose(*this, x, y, 1, 1);
}
QelMathInterval QelMathKernelXY::EvalSecondDerivY2(const QelMathInterval& x, const QelMathInterval& y) const {
  return Enclose(*this, x, y, 0, 2);
}
