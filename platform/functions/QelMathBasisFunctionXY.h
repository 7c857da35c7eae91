#pragma once

#include "platform/functions/QelMathFunctionXY.h"

// Base of the equations of surfaces: they give the value and the derivatives that they know, and the rest
// comes from here, by differences at points and by sampled models over boxes. The tolerance object is
// referred to.
class QEL_EXPORT QelMathBasisFunctionXY : public QelMathFunctionXY {
 public:
  // The powers of the model's scale that the two variables carry.
  QelMathBasisFunctionXY(const QelTolerance&, int scalePowerX, int scalePowerY);
  QelMathBasisFunctionXY(const QelMathBasisFunctionXY&) = default;

  const char* IsA() const override;
  bool IsAKindOf(const char* name) const override;
  bool IsATypeOf(int code) const override;
  const QelTolerance* GetToleranceObject() const override;
  // Half the width of the central differences in x; in y it differs with the power of the scale. Functions
  // may reuse what they computed for closer arguments.
  double GetStep() const { return _stepX; }

  // Each derivative is the difference of the one an order lower, as the function itself gives it.
  using QelMathFunctionXY::Eval;
  double EvalFirstDerivX(double x, double y) const override;
  double EvalFirstDerivY(double x, double y) const override;
  double EvalSecondDerivX2(double x, double y) const override;
  double EvalSecondDerivXY(double x, double y) const override;
  double EvalSecondDerivY2(double x, double y) const override;
  double EvalThirdDerivX3(double x, double y) const override;
  double EvalThirdDerivX2Y(double x, double y) const override;
  double EvalThirdDerivXY2(double x, double y) const override;
  double EvalThirdDerivY3(double x, double y) const override;

  // Polynomials through samples of the function at points, widened by what they may miss: about 1 % too wide.
  QelMathInterval Eval(const QelMathInterval& x, const QelMathInterval& y,
                       const QelTolerance&) const override;
  QelMathInterval EvalFirstDerivX(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalFirstDerivY(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalSecondDerivX2(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalSecondDerivXY(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalSecondDerivY2(const QelMathInterval& x, const QelMathInterval& y) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;

 private:
  const QelTolerance* _tolerance;
  double _stepX, _stepY;
};
