#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelXY.h"
#include "platform/functions/QelMathSmallArray.h"

// f(x, y) = the sum of c(k, l) * (x - shiftX)^k * (y - shiftY)^l, with c(k, l) at k * (degreeY + 1) + l. The
// coefficients are the function's own copy.
class QEL_EXPORT QelMathPolynomXY : public QelMathFunctionClass<QelMathPolynomXY, QelMathKernelXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathPolynomXY", 10, 210};

  QelMathPolynomXY(int degreeX, int degreeY);  // 0 everywhere
  QelMathPolynomXY(int degreeX, int degreeY, const double* coefficients, double shiftX, double shiftY);
  QelMathPolynomXY(const QelMathPolynomXY&) = default;

  // Changes in place.
  void SetCoefficients(const double* coefficients);
  void SetShiftX(double shift);
  void SetShiftY(double shift);

  int GetDegreeX() const { return _degreeX; }
  int GetDegreeY() const { return _degreeY; }
  const double* GetCoefficients() const { return _coefficients.Data(); }
  double GetShiftX() const { return _shiftX; }
  double GetShiftY() const { return _shiftY; }

  bool IsOption(int option) const override;
  using QelMathKernelXY::Eval;
  double Eval(double x, double y) const override;
  void EvalOrders(double x, double y, int order, double* out) const override;
  void Eval(const QelMathIntervalND& box, const int* counts, int mask, double* f, double* fx, double* fy,
            double* fxx, double* fxy, double* fyy) const override;
  void EvalGrid(int nX, const double* xs, int nY, const double* ys, int mask, double* f, double* fx,
                double* fy) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                               int orderY) const override;
  // The same for the polynomial with these coefficients of the powers of u and v.
  static QelMathInterval EvalInterval(int degreeX, int degreeY, const double* coefficients,
                                      const QelMathInterval& u, const QelMathInterval& v, int orderX,
                                      int orderY);
  QelMathInterval ComputeImage(const QelMathInterval& x, const QelMathInterval& y, const QelTolerance&,
                               const QelMathAttrScaleOption* scale) const override;

  // Polynomials, all of them.
  QelMathFunctionXY* CreateDerivX() const override;
  QelMathFunctionXY* CreateDerivY() const override;
  QelMathFunctionX* CreateIsoparX(double x) const override;
  QelMathFunctionX* CreateIsoparY(double y) const override;
  QelMathFunctionXY* Duplicate() const override;
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
  // For polynomials of equal shifts.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;
  std::size_t GetDynamicMemoryBytes() const override;

  int _IsStreamable(int version, unsigned char& exact) const override;
  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  int _degreeX, _degreeY;
  double _shiftX = 0.0, _shiftY = 0.0;
  QelMathSmallArray<double, 16> _coefficients;  // a bicubic patch needs no memory of its own
};
