#pragma once

#include "library/SurfaceKvo.m/Elementary/QelExactEquation.h"

// f(u, v) = constant + slope * v + (growth * v + amplitude) * cos(frequency * u - phase): a coordinate of a
// cone.
class QEL_EXPORT QelConeEquation : public QelExactEquation<QelConeEquation> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelConeEquation", 113, 113,
                                             QelMathFunctionDomainType_GeometricObjectsKvo};

  struct Numbers {
    double frequency, phase, growth, amplitude, slope, constant;
  };
  QelConeEquation(const Numbers& numbers, const QelTolerance* tolerance)
      : QelExactEquation(tolerance), _n(numbers) {}
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

  bool IsOption(int option) const override { return (option & ~QelMathAllOptions) == 0; }
  void EvalOrders(double u, double v, int order, double* out) const override;
  // The range over an interval is exact, that of each derivative too.
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;

  // Of equations with one frequency and one phase.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  Numbers _n;
};
