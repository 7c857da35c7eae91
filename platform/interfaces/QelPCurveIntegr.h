#pragma once

#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelCrvParam.h"

class QelSurParam;

// The area that the line from a reference point (ur, vr) to a p-curve sweeps in the parameter plane of its
// surface, as a function of the curve's global parameter: twice its derivative,
//   f(t) = u'(t) (v(t) - vr) - v'(t) (u(t) - ur).
// A loop against the clock has a negative area, whatever the reference point.
//
// Surface and curve stay locked as long as the function lives. Once the curve is removed, its values are
// infinite.
class QEL_EXPORT QelPCurveIntegr final : public QelMathFunctionClass<QelPCurveIntegr, QelMathBasisFunctionX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelPCurveIntegr", 1, 0};

  QelPCurveIntegr(QelSurface* surface, const QelSurParam& reference, QelPCurve* curve,
                  const QelCrvParam& start, const QelCrvParam& end, const QelTolerance& tolerance);
  // Between the curve's current limits.
  QelPCurveIntegr(QelSurface* surface, const QelSurParam& reference, QelPCurve* curve,
                  const QelTolerance& tolerance);
  QelPCurveIntegr(const QelPCurveIntegr& other);

  using QelMathBasisFunctionX::Eval;
  double Eval(double t) const override;
  // From start to end; to a relative precision of 0.01 for each arc, and nearly always much better.
  double Area() const;

  QelMathFunctionX* Duplicate() const override { return new QelPCurveIntegr(*this); }

 private:
  QelPtr<QelSurface> _surface;
  QelPtr<QelPCurve> _curve;
  QelEquationLock<QelSurface> _lockOfSurface;
  QelEquationLock<QelPCurve> _lockOfCurve;
  QelCrvParam _start, _end;
  double _referenceU, _referenceV;
  const QelMathFunctionX *_u = nullptr, *_v = nullptr;  // the curve's
};
