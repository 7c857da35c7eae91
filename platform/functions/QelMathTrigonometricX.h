/*
 * Holds a wave by its two coefficients, offset and frequency, and gives both these numbers and the
 * function interface on top of them. Evaluation, intervals and derivatives work on the stored
 * form, in which the frequency is never negative.
 */
#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelX.h"

// a * cos(w * x) + b * sin(w * x) + c, with w >= 0.
class QEL_EXPORT QelMathTrigonometricX : public QelMathFunctionClass<QelMathTrigonometricX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathTrigonometricX", 30, 30};

  QelMathTrigonometricX(double a, double b, double constant, double frequency,
                        const QelTolerance* tolerance = nullptr);

  double GetCosine() const { return _a; }
  // Has the opposite sign of the constructor's b if the frequency given there was negative.
  double GetSine() const { return _b; }
  // The offset is not part of it: values lie between offset minus amplitude and offset plus
  // amplitude.
  double GetAmplitude() const;
  double GetPhase() const;  // 0 when the amplitude is 0
  double GetFrequency() const { return _frequency; }
  double GetDCOffset() const { return _constant; }
  const QelTolerance* GetToleranceObject() const override { return _tolerance; }

  bool IsOption(int option) const override;
  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;
  QelMathFunctionX* CreateDeriv() const override;
  QelMathFunctionX* FormalCombination(int n, const QelMathFunctionX* const* functions,
                                      const double* coefficients, double constant) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  double _a, _b, _constant, _frequency;
  // Only the pointer is kept, and copies and derivatives receive the same one, so the object must
  // outlive them all. May be null.
  const QelTolerance* _tolerance;
};
