/*
 * Presents a function of one variable with its values scaled by one factor and its argument by
 * another. The factors are fixed at construction, and the function itself is held as the single
 * component. Deep copies are made as the Del class, which is built on QelMathOwningX.
 */
#pragma once

#include "platform/functions/QelMathCompositeX.h"

// lambda * f(mu * x).
class QEL_EXPORT QelMathScaleFunctionX
    : public QelMathFunctionClass<QelMathScaleFunctionX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathScaleFunctionX", 2, 0};

  QelMathScaleFunctionX(const QelMathFunctionX* f, double lambda, double mu);

  const QelMathFunctionX* GetFunction() const { return Component(0); }
  double GetLambda() const { return _lambda; }
  double GetMu() const { return _mu; }
  // Says only that somebody has checked the scaling.
  int GetOKScaleReviewed() const { return _isScaleReviewed; }
  // Evaluation doesn't read this mark; DeepDuplicateWithTol passes it on to the copy.
  void SetOKScaleReviewed(int reviewed = 1) { _isScaleReviewed = reviewed; }

  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  double _lambda;
  double _mu;
  int _isScaleReviewed = 0;
};

class QEL_EXPORT QelMathScaleFunctionXDel : public QelMathOwningX<QelMathScaleFunctionX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
