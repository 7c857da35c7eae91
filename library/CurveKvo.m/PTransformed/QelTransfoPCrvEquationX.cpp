/*
 * Computes one coordinate of a bent curve by the chain rule, from the derivatives of u(t) and v(t)
 * and the partial derivatives of the map. EvalOrders collects the former and leaves the rule to
 * the static EvalImage, which the p-curve uses directly as well. EvalInterval does the same with
 * intervals, to bound values and slopes. The functions u and v must outlive the object, except in
 * a deep copy, which owns its own.
 */
#include "library/CurveKvo.m/PTransformed/QelTransfoPCrvEquationX.h"

#include <cmath>

#include "platform/functions/QelMathScaleFunctionX.h"
#include "platform/mathematics/QelMathNonLinearTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"

QelTransfoPCrvEquationX::QelTransfoPCrvEquationX(int coordinate, double shift,
                                                 const QelMathNonLinearTransformation2D& map,
                                                 const QelMathFunctionX* u, const QelMathFunctionX* v)
    : _coordinate(coordinate), _shift(shift), _map(map.Duplicate()), _u(u), _v(v) {}

// Defined here because the header only declares the map's class, and deleting the map needs its
// full definition.
QelTransfoPCrvEquationX::~QelTransfoPCrvEquationX() = default;

// The count comes back even when the array is too small. Then nothing is written, so a caller can
// ask for the size first.
int QelTransfoPCrvEquationX::GetDirectComponents(int size, const QelMathFunctionGeneral** out) const {
  if (size >= 2) {
    out[0] = _u;
    out[1] = _v;
  }
  return 2;
}

// A change of u or v shows in the sum, though this object itself stays the same.
unsigned QelTransfoPCrvEquationX::GetDeepRevision() const {
  return GetRevision() + _u->GetDeepRevision() + _v->GetDeepRevision();
}

void QelTransfoPCrvEquationX::EvalImage(const QelMathNonLinearTransformation2D& map, int coordinate,
                                        const double* u, const double* v, int order, double* out) {
  struct Partials {
    double f, u, v, uu, uv, vv;
  };
  const auto evaluate = [&](double atU, double atV) {
    Partials p{};
    // The mask grows with the order, so that partial derivatives are requested no further than the
    // formulas below use them. What isn't requested starts at 0.
    map.Eval(coordinate, atU, atV, order >= 2 ? 7 : order == 1 ? 3 : 1, p.f, p.u, p.v, p.uu, p.uv, p.vv);
    return p;
  };
  const Partials p = evaluate(u[0], v[0]);
  const auto second = [&](const Partials& at) {  // without the terms of the curve's own bend
    return at.uu * u[1] * u[1] + 2 * at.uv * u[1] * v[1] + at.vv * v[1] * v[1];
  };
  out[0] = p.f;
  if (order >= 1) out[1] = p.u * u[1] + p.v * v[1];
  if (order >= 2) out[2] = second(p) + p.u * u[2] + p.v * v[2];
  if (order < 3) return;
  // The third derivative without the third partials of the map. The factor 3 is 2 from the squares
  // and products of slopes in second, plus 1 from the slopes of p.u and p.v.
  out[3] = 3 * (p.uu * u[1] * u[2] + p.uv * (u[1] * v[2] + u[2] * v[1]) + p.vv * v[1] * v[2]) + p.u * u[3] +
           p.v * v[3];
  const double speed = std::hypot(u[1], v[1]);
  // The omitted terms carry three factors u' or v', so they vanish at rest, and the division below
  // would fail.
  if (speed == 0) return;
  // Along the tangent, over a short stretch of the plane.
  constexpr double kStep = 1e-4;
  // Dividing by the speed fixes the step in the plane and not in t. With scale 1 and speed 2, h is
  // 0.00005 and the place moves by 0.0001.
  const double h = kStep * map.GetToleranceObject().GetScale() / speed;
  const Partials after = evaluate(u[0] + h * u[1], v[0] + h * v[1]);
  const Partials before = evaluate(u[0] - h * u[1], v[0] - h * v[1]);
  // A central difference with u' and v' held fixed, so that just the change of the second partials
  // enters.
  out[3] += (second(after) - second(before)) / (2 * h);
}

void QelTransfoPCrvEquationX::EvalOrders(double t, int order, double* out) const {
  double u[4], v[4];
  _u->EvalOrders(t, order, u);
  _v->EvalOrders(t, order, v);
  EvalImage(*_map, _coordinate, u, v, order, out);
  out[0] += _shift;
}

QelMathInterval QelTransfoPCrvEquationX::EvalInterval(const QelMathInterval& t, int order) const {
  // No bound is computed for higher derivatives; the whole line is a true answer, though it
  // excludes nothing.
  if (order > 1) return QelMathWholeLine();
  const QelMathInterval u = _u->Eval(t), v = _v->Eval(t);
  if (order == 0) return _map->Eval(_coordinate, u, v) + _shift;
  QelMathInterval alongU, alongV;
  // Bounds of both slopes over the box u by v, so the result can be wider than the true range.
  _map->EvalSlopes(_coordinate, u, v, alongU, alongV);
  return alongU * _u->EvalFirstDeriv(t) + alongV * _v->EvalFirstDeriv(t);
}

// The resolution of lengths, at which the search ends, is coarse for a parameter that is an angle.
QelMathInterval QelTransfoPCrvEquationX::ComputeOptimalImage(const QelMathInterval& t,
                                                             const QelTolerance& tolerance,
                                                             const QelMathAttrScaleOption* scale) const {
  // If the search ends at 0.001 on the magnified function, that is 0.000001 after the division.
  constexpr double kMagnified = 1e3;
  return QelMathScaleFunctionX(this, kMagnified, 1).ComputeOptimalImage(t, tolerance, scale) *
         (1 / kMagnified);
}

// The copy refers to the same u and v, so they must outlive it, also where this object owns them.
QelMathFunctionX* QelTransfoPCrvEquationX::Duplicate() const {
  return new QelTransfoPCrvEquationX(_coordinate, _shift, *_map, _u, _v);
}

QelMathFunctionX* QelTransfoPCrvEquationX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  std::unique_ptr<const QelMathFunctionX> u(_u->DeepDuplicateWithTol(tolerance));
  std::unique_ptr<const QelMathFunctionX> v(_v->DeepDuplicateWithTol(tolerance));
  // If one copy fails, the other is freed on return.
  if (!u || !v) return nullptr;
  auto* const copy = new QelTransfoPCrvEquationX(_coordinate, _shift, *_map, u.get(), v.get());
  // Moving the owners doesn't move the functions, so the plain pointers set by the constructor
  // stay valid.
  copy->_ownedU = std::move(u);
  copy->_ownedV = std::move(v);
  return copy;
}
