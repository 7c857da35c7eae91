#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathKernelXY.h"

// Base of the coordinate functions of cylinder, cone, sphere and torus. Their values over an interval are the
// exact range, so that nothing tighter has to be looked for.
template <class C>
class QelExactEquation : public QelMathFunctionClass<C, QelMathKernelXY> {
 public:
  const QelTolerance* GetToleranceObject() const override { return _tolerance; }
  QelMathInterval ComputeImage(const QelMathInterval& u, const QelMathInterval& v, const QelTolerance&,
                               const QelMathAttrScaleOption*) const override {
    return this->EvalInterval(u, v, 0, 0);
  }

  QelMathFunctionXY* Duplicate() const override { return new C(static_cast<const C&>(*this)); }
  QelMathFunctionXY* DeepDuplicateWithTol(const QelTolerance* tolerance) const override {
    C* const copy = new C(static_cast<const C&>(*this));
    if (tolerance) copy->_tolerance = tolerance;
    return copy;
  }

 protected:
  explicit QelExactEquation(const QelTolerance* tolerance) : _tolerance(tolerance) {}

  const QelTolerance* _tolerance;
};
