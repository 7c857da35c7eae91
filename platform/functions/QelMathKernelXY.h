/*
 * Reduces the many forms of QelMathFunctionXY to a few that a concrete class must supply:
 * EvalOrders for numbers, EvalInterval for boxes and DeepDuplicateWithTol for copies. The
 * remaining overrides only choose orders and pick results. They rely on the layout in which
 * EvalOrders writes, so an implementation that departs from it gives wrong derivatives without any
 * error.
 */
#pragma once

#include "platform/functions/QelMathFunctionXY.h"

// Base of the functions that compute the value and all derivatives in one pass: they write EvalOrders and
// EvalInterval, all other forms follow from these two.
class QEL_EXPORT QelMathKernelXY : public QelMathFunctionXY {
 public:
  using QelMathFunctionXY::Eval;
  double Eval(double x, double y) const override;
  // The mask tells which pointers are written through; those of orders not asked for may be null.
  void Eval(double x, double y, int mask, double* f, double* fx, double* fy, double* fxx, double* fxy,
            double* fyy) const override;
  double EvalFirstDerivX(double x, double y) const override;
  double EvalFirstDerivY(double x, double y) const override;
  double EvalSecondDerivX2(double x, double y) const override;
  double EvalSecondDerivXY(double x, double y) const override;
  double EvalSecondDerivY2(double x, double y) const override;
  double EvalThirdDerivX3(double x, double y) const override;
  double EvalThirdDerivX2Y(double x, double y) const override;
  double EvalThirdDerivXY2(double x, double y) const override;
  double EvalThirdDerivY3(double x, double y) const override;
  // Costs a full pass up to order 3, the lower results being dropped; when these are needed too,
  // EvalUpToThirdDeriv gives all ten in the same single pass.
  void EvalAllThirdDerivs(double x, double y, double* fxxx, double* fxxy, double* fxyy,
                          double* fyyy) const override;
  void EvalUpToThirdDeriv(double x, double y, double* f, double* fx, double* fy, double* fxx, double* fxy,
                          double* fyy, double* fxxx, double* fxxy, double* fxyy, double* fyyy) const override;
  // Writes (order + 1) * (order + 2) / 2 numbers, by rising order and within one order from pure x
  // to pure y. Order 2 fills six: f, fx, fy, fxx, fxy, fyy.
  void EvalOrders(double x, double y, int order, double* out) const override = 0;

  QelMathInterval Eval(const QelMathInterval& x, const QelMathInterval& y,
                       const QelTolerance&) const override;
  QelMathInterval EvalFirstDerivX(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalFirstDerivY(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalSecondDerivX2(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalSecondDerivXY(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalSecondDerivY2(const QelMathInterval& x, const QelMathInterval& y) const override;
  // Boxes are in order and not empty.
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override = 0;

  // A null tolerance stands for a copy without a given one, so implementations of the next method
  // must accept null.
  QelMathFunctionXY* DeepDuplicate() const override { return DeepDuplicateWithTol(nullptr); }
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance* tolerance) const override = 0;
};
