/*
 * Integrates the area that the line from a reference point to a p-curve sweeps over in the
 * parameter plane. Eval gives twice the rate of that area from the curve's functions, and Area
 * sums the integral arc by arc and halves it. The locks keep the function pointers usable while
 * the object lives.
 */
#include "platform/interfaces/QelPCurveIntegr.h"

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelArcPieces.h"
#include "platform/objects/QelSurParam.h"

namespace {

template <class I>
I* Checked(I* object, const char* name) {
  QelCheckPointer(object, name);
  return object;
}

}  // namespace

QelPCurveIntegr::QelPCurveIntegr(QelSurface* surface, const QelSurParam& reference, QelPCurve* curve,
                                 const QelCrvParam& start, const QelCrvParam& end,
                                 const QelTolerance& tolerance)
    : QelMathFunctionClass(tolerance),
      _surface(Checked(surface, "Surface pointer")),
      _curve(Checked(curve, "Curve pointer")),
      _lockOfSurface(surface),
      _lockOfCurve(curve),
      _start(start),
      _end(end) {
  reference.GetParams(_referenceU, _referenceV);
  if (QelTolerance_IsScaleNeeded(tolerance)) SetScaleOption(QelMathAttrScaleOption::OfCurves());
  curve->GetGlobalEquationUV(_u, _v);
}

// The curve is checked here already, because its limits are read before the other constructor
// starts.
QelPCurveIntegr::QelPCurveIntegr(QelSurface* surface, const QelSurParam& reference, QelPCurve* curve,
                                 const QelTolerance& tolerance)
    : QelPCurveIntegr(surface, reference, curve, Checked(curve, "Curve pointer")->GetStartLimit(),
                      Checked(curve, "Curve pointer")->GetEndLimit(), tolerance) {}

// The copy takes locks of its own, because it shares the functions _u and _v and may outlive the
// other object.
QelPCurveIntegr::QelPCurveIntegr(const QelPCurveIntegr& other)
    : QelMathFunctionClass(other),
      _surface(other._surface),
      _curve(other._curve),
      _lockOfSurface(_surface.Get()),
      _lockOfCurve(_curve.Get()),
      _start(other._start),
      _end(other._end),
      _referenceU(other._referenceU),
      _referenceV(other._referenceV),
      _u(other._u),
      _v(other._v) {}

double QelPCurveIntegr::Eval(double t) const {
  if (_curve->IsNull() || !_u || !_v) return QelMathInfinite;
  double u[2], v[2];
  _u->EvalOrders(t, 1, u);
  _v->EvalOrders(t, 1, v);
  // Counterclockwise counts negative: on the unit circle around the reference this is -1
  // throughout, and one full circle has the area -pi.
  return u[1] * (v[0] - _referenceV) - v[1] * (u[0] - _referenceU);
}

double QelPCurveIntegr::Area() const {
  const QelCurveSource* const curve = QelSourceOf(_curve.Get());
  if (!curve) return QelMathInfinite;
  // Derivatives jump between arcs, and a rule that steps over a corner can't tell its error.
  double sum = 0;
  // Eval reads _u and _v, so a copy takes the functions of the arc while this object stays
  // unchanged.
  QelPCurveIntegr onArc(*this);
  QelForEachArcPiece(*curve, QelCrvLimits(_start, _end), [&](int arc, double low, double high, bool) {
    _curve->GetEquationUV(arc, onArc._u, onArc._v);
    sum += onArc.IntegrateRelative(low, high, 0.01);
  });
  // Pieces run from low to high, so a start that lies after the end needs the opposite sign.
  return _start.GetParam() <= _end.GetParam() ? 0.5 * sum : -0.5 * sum;
}
