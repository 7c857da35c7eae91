#pragma once

#include "library/SurfaceKvo.m/Elementary/QelExactEquation.h"

// A coordinate of a torus, or a sum of coordinates:
//   f(u, v) = (a * cos p + b * sin p) * (major + minor * cos q) + c * minor * sin q + constant
// with the angles p = u / scaleU and q = v / scaleV.
class QEL_EXPORT QelTorusEquation : public QelExactEquation<QelTorusEquation> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelTorusEquation", 112, 112,
                                             QelMathFunctionDomainType_GeometricObjectsKvo};

  struct Shape {
    double major, minor, scaleU, scaleV;
    bool operator==(const Shape&) const = default;
  };

  QelTorusEquation(const Shape& shape, double a, double b, double c, double constant,
                   const QelTolerance* tolerance);
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

  bool IsOption(int option) const override {
    return (option & ~(QelMathUpToSecondDeriv | QelMathValueRange)) == 0;
  }
  void EvalOrders(double u, double v, int order, double* out) const override;
  // Exact ranges.
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;

  // Of equations whose tori have the same shape.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  Shape _shape;
  double _a, _b, _c, _constant;
};
