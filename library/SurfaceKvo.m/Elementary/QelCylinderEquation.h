#pragma once

#include "library/SurfaceKvo.m/Elementary/QelExactEquation.h"

// f(u, v) = amplitude * cos(frequency * u - phase) + constant + slope * v: a coordinate of a cylinder.
class QEL_EXPORT QelCylinderEquation : public QelExactEquation<QelCylinderEquation> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelCylinderEquation", 110, 110,
                                             QelMathFunctionDomainType_GeometricObjectsKvo};

  // a * cos(frequency * u) + b * sin(frequency * u) + constant + slope * v
  QelCylinderEquation(double a, double b, double constant, double frequency, double slope,
                      const QelTolerance* tolerance);
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

  bool IsOption(int option) const override { return (option & ~QelMathAllOptions) == 0; }
  void EvalOrders(double u, double v, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  double _amplitude, _phase, _frequency, _constant, _slope;
};
