/*
 * Declares a function that behaves as the one it wraps and remembers an interval for it. The
 * interval is information for the caller, who reads it by the getters; evaluation doesn't clip or
 * check x against it.
 */
#pragma once

#include "platform/functions/QelMathCompositeX.h"

// f together with the interval on which it is meant.
class QEL_EXPORT QelMathDefinitionMemoryX
    : public QelMathFunctionClass<QelMathDefinitionMemoryX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathDefinitionMemoryX", 80, 80};

  QelMathDefinitionMemoryX(const QelMathFunctionX* f, double min, double max);

  // Null when the function is missing; it stays owned by whoever owns it now.
  const QelMathFunctionX* GetFunctionX() const { return Component(0); }
  double GetMinParam() const { return _min; }
  double GetMaxParam() const { return _max; }

  void EvalOrders(double x, int order, double* out) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 private:
  double _min;
  double _max;
};

// Deletes the wrapped function with itself, as deep copies need.
class QEL_EXPORT QelMathDefinitionMemoryXDel : public QelMathOwningX<QelMathDefinitionMemoryX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};
