#pragma once

#include "platform/functions/QelMathCompositeXY.h"

// numerator(x, y) / denominator(x, y): a coordinate of a rational patch. Several fractions may share one
// denominator. Where it is 0 the answer is QelMathInfinite with the numerator's sign.
class QEL_EXPORT QelMathFractionXY : public QelMathFunctionClass<QelMathFractionXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathFractionXY", 20, 220};

  QelMathFractionXY(const QelMathFunctionXY* numerator, const QelMathFunctionXY* denominator,
                    const QelTolerance&);

  const QelMathFunctionXY* GetNumerator() const { return Component(0); }
  const QelMathFunctionXY* GetDenominator() const { return Component(1); }

  using QelMathCompositeXY::Eval;
  void EvalOrders(double x, double y, int order, double* out) const override;
  void Eval(double x, double y, int mask, double* f, double* fx, double* fy, double* fxx, double* fxy,
            double* fyy) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  QelMathFunctionXY* Duplicate() const override;
  // For fractions over the very same denominator: one fraction.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  template <int Order>
  void EvalUpTo(double x, double y, double* out) const;

  // A polynomial over a remembered denominator, as the coordinates of NURBS surfaces are: evaluated without
  // calls between the three functions.
  bool _isPatch;
};
