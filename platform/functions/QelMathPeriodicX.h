#pragma once

#include "platform/functions/QelMathCompositeX.h"

// f repeated with a period: an x outside [origin, origin + period] is moved by whole periods to where they
// first bring it into that closed interval, and f is evaluated there.
class QEL_EXPORT QelMathPeriodicX : public QelMathFunctionClass<QelMathPeriodicX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathPeriodicX", 96, 96};

  // The period must be positive and finite, or an internal error is thrown.
  QelMathPeriodicX(const QelMathFunctionX* f, double period, double origin);

  const QelMathFunctionX* GetFunction() const { return Component(0); }
  double GetPeriod() const { return _period; }
  double GetT0() const { return _origin; }
  // x moved into the period; one that is not finite stays as it is.
  double Fold(double x) const { return Fold(x, _period, _origin); }
  static double Fold(double x, double period, double origin);
  // The one or two parts of f's variable that an interval covers; returns their number.
  int FoldInterval(const QelMathInterval& x, QelMathInterval parts[2]) const;

  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  double _period;
  double _origin;
};

class QEL_EXPORT QelMathPeriodicXDel : public QelMathOwningX<QelMathPeriodicX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
