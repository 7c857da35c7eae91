/*
 * Declares a function of x that is given entirely by five numbers, set at construction and only
 * read by its own methods afterwards. It refers to no other function and to no tolerance object.
 */
#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelX.h"

// A * atan(B * cos(C * x + D)) + E: the latitude along a great circle of a sphere, x the longitude.
class QEL_EXPORT QelMathArctanCosX : public QelMathFunctionClass<QelMathArctanCosX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathArctanCosX", 31, 31};

  QelMathArctanCosX(double A, double B, double C, double D, double E);

  double GetA() const { return _A; }
  double GetB() const { return _B; }
  double GetC() const { return _C; }
  double GetD() const { return _D; }
  double GetE() const { return _E; }

  bool IsOption(int option) const override;
  // Writes the value and the derivatives up to the order, so `out` needs order + 1 places; the
  // order may be 3 at most.
  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  QelMathFunctionX* Duplicate() const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  // B, C and D act inside the arctangent, with C * x + D in radians; A and E act on its result.
  double _A, _B, _C, _D, _E;
};
