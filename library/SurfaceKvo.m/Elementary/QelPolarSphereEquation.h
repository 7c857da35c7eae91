#pragma once

#include "library/SurfaceKvo.m/Elementary/QelExactEquation.h"

// f(u, v) = constant + (a * cos ku + b * sin ku) * cos kv + c * sin kv: a coordinate of a sphere.
class QEL_EXPORT QelPolarSphereEquation : public QelExactEquation<QelPolarSphereEquation> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelPolarSphereEquation", 111, 111,
                                             QelMathFunctionDomainType_GeometricObjectsKvo};

  QelPolarSphereEquation(double constant, double a, double b, double c, double k,
                         const QelTolerance* tolerance);
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

  bool IsOption(int option) const override { return (option & ~QelMathAllOptions) == 0; }
  void EvalOrders(double u, double v, int order, double* out) const override;
  // The range over an interval is exact, that of each derivative too.
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;

  QelMathFunctionXY* CreateDerivX() const override;
  QelMathFunctionX* CreateIsoparX(double u) const override;
  QelMathFunctionX* CreateIsoparY(double v) const override;
  // Of equations with one k.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  double _constant, _a, _b, _c, _k;
};
