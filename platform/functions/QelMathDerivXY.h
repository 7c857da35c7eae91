#pragma once

#include "platform/functions/QelMathCompositeXY.h"

// The first derivative of another function in one of its variables. Its own third derivatives are differences
// of the other function's third ones.
class QEL_EXPORT QelMathDerivXY : public QelMathFunctionClass<QelMathDerivXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathDerivXY", 0, 0};
  enum Variable : int { X = 0, Y = 1 };

  QelMathDerivXY(const QelMathFunctionXY* f, Variable variable);

  // Asks the function for the derivatives one order higher.
  bool IsOption(int option) const override;
  using QelMathCompositeXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;

  QelMathFunctionXY* Duplicate() const override;

 private:
  Variable _variable;
};
