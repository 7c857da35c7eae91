#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelXY.h"

// f(u, v) = amplitude * cos(frequency * u - phase) + constant + slope * v: a coordinate of a cylinder.
class QEL_EXPORT QelCylinderEquation : public QelMathFunctionClass<QelCylinderEquation, QelMathKernelXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelCylinderEquation", 110, 110};

  // a * cos(frequency * u) + b * sin(frequency * u) + constant + slope * v
  QelCylinderEquation(double a, double b, double constant, double frequency, double slope,
                      const QelTolerance* tolerance);
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

  const QelTolerance* GetToleranceObject() const override { return _tolerance; }
  bool IsOption(int option) const override { return (option & ~255) == 0; }
  void EvalOrders(double u, double v, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;
  // The range over an interval is exact.
  QelMathInterval ComputeImage(const QelMathInterval& u, const QelMathInterval& v, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  QelMathFunctionXY* Duplicate() const override;
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

  short GetStreamDomainType(char* domain) const override;
  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  double _amplitude, _phase, _frequency, _constant, _slope;
  const QelTolerance* _tolerance;
};
