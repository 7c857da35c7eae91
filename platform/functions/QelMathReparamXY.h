#pragma once

#include "platform/functions/QelMathCompositeXY.h"
class QelMathTransformation2D;

// (x, y) -> f(T(x, y)), with an affine map T of the parameter plane.
class QEL_EXPORT QelMathReparamXY : public QelMathFunctionClass<QelMathReparamXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathReparamXY", 0, 0};

  QelMathReparamXY(const QelMathFunctionXY* f, const QelMathTransformation2D& T);
  // The same function, the caller's: a polynomial when f is one and T only scales and shifts.
  static QelMathFunctionXY* Create(const QelMathFunctionXY* f, const QelMathTransformation2D& T);

  using QelMathCompositeXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  // The image of f itself when the map keeps the directions of the two variables or exchanges them.
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  QelMathFunctionXY* Duplicate() const override;

 private:
  double _c[6];  // u = c0 x + c2 y + c4, v = c1 x + c3 y + c5
};
