#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelXY.h"

// f(u, v) = constant + slope * v + (growth * v + amplitude) * cos(frequency * u - phase): a coordinate of a
// cone.
class QEL_EXPORT QelConeEquation : public QelMathFunctionClass<QelConeEquation, QelMathKernelXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelConeEquation", 113, 113,
                                             QelMathFunctionDomainType_GeometricObjectsKvo};

  struct Numbers {
    double frequency, phase, growth, amplitude, slope, constant;
  };
  QelConeEquation(const Numbers& numbers, const QelTolerance* tolerance)
      : _n(numbers), _tolerance(tolerance) {}
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

  const QelTolerance* GetToleranceObject() const override { return _tolerance; }
  bool IsOption(int option) const override { return (option & ~255) == 0; }
  void EvalOrders(double u, double v, int order, double* out) const override;
  // The range over an interval is exact, that of each derivative too.
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;
  QelMathInterval ComputeImage(const QelMathInterval& u, const QelMathInterval& v, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  QelMathFunctionXY* Duplicate() const override;
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
  // Of equations with one frequency and one phase.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  Numbers _n;
  const QelTolerance* _tolerance;
};
