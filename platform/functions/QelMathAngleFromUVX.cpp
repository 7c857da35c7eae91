/*
 * Turns the point (u(x), v(x)) into the frame of the origin and the direction, and takes its angle
 * there. Turn does this for the value and each derivative asked for. GetAngle then gives the
 * value, and EvalAngleDerivatives the derivatives, which do not depend on the domain side. The
 * templates serve numbers and intervals alike. Their arrays have four places, so the order may be
 * 3 at most.
 */
#include "platform/functions/QelMathAngleFromUVX.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathDerivationRules.h"

namespace {

// Derivatives 1 to `order` of the angle of (p, q): (p q' - q p') / (p^2 + q^2) and the derivatives of that.
template <class T>
void EvalAngleDerivatives(int order, const T* p, const T* q, T* out) {
  // n and d are the numerator and the denominator of the first derivative, followed by their own
  // derivatives. Terms that cancel are left out: (p q' - q p')' is p q'' - q p'', as p' q' occurs
  // with both signs.
  T n[4] = {}, d[4] = {};
  n[0] = p[0] * q[1] - q[0] * p[1];
  d[0] = square(p[0]) + square(q[0]);
  if (order >= 2) {
    n[1] = p[0] * q[2] - q[0] * p[2];
    d[1] = 2.0 * (p[0] * p[1] + q[0] * q[1]);
  }
  if (order >= 3) {
    n[2] = p[1] * q[2] - q[1] * p[2] + p[0] * q[3] - q[0] * p[3];
    d[2] = 2.0 * (square(p[1]) + p[0] * p[2] + square(q[1]) + q[0] * q[2]);
  }
  // The first derivative is the quotient itself, so order 3 needs only two derivatives of it. They
  // go in from out[1] on, and out[0] is left to the caller.
  QelMathQuotientOrders(order - 1, n, d, out + 1);
}

}  // namespace

// The tolerance is kept as a pointer and must outlive this function. The cosine and the sine are
// stored as given; a common positive factor would not change the angle.
QelMathAngleFromUVX::QelMathAngleFromUVX(const QelMathFunctionX* u, const QelMathFunctionX* v,
                                         const QelMathPoint2D& origin, double cosTheta, double sinTheta,
                                         int domainSide, const QelTolerance& tolerance)
    : QelMathFunctionClass({u, v}),
      _origin(origin),
      _cosTheta(cosTheta),
      _sinTheta(sinTheta),
      _domainSide(domainSide),
      _tolerance(&tolerance) {}

double QelMathAngleFromUVX::GetAngle(double p, double q) const {
  const double angle = std::atan2(q, p);
  // atan2 gives -pi for a negative p with q = -0.0, which becomes pi to keep the interval half
  // open. A NaN passes through here too.
  if (_domainSide == 0 || !(angle < 0.0)) return angle == -QelPI ? QelPI : angle;
  // A tiny negative angle such as -1e-20 rounds to 2 pi when 2 pi is added, which is outside the
  // range, so it becomes 0. An angle of -pi/2 becomes 3 pi/2.
  return angle + Qel2PI < Qel2PI ? angle + Qel2PI : 0.0;
}

template <class T>
void QelMathAngleFromUVX::Turn(int order, const T* u, const T* v, T* p, T* q) const {
  for (int k = 0; k <= order; ++k) {
    // The origin is constant, so it is subtracted from the value only; the rotation is linear and
    // applies to all orders. With origin (1, 0) and direction (0, 1), the point (1, 2) gives p =
    // 2, q = 0, hence angle 0.
    const T a = k == 0 ? u[0] - _origin.GetX() : u[k];
    const T b = k == 0 ? v[0] - _origin.GetY() : v[k];
    p[k] = a * _cosTheta + b * _sinTheta;
    q[k] = b * _cosTheta - a * _sinTheta;
  }
}

void QelMathAngleFromUVX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  double u[4], v[4], p[4], q[4];
  Component(0)->EvalOrders(x, order, u);
  Component(1)->EvalOrders(x, order, v);
  Turn(order, u, v, p, q);
  out[0] = GetAngle(p[0], q[0]);
  if (order > 0) EvalAngleDerivatives(order, p, q, out);
}

QelMathInterval QelMathAngleFromUVX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  QelMathInterval u[4], v[4], p[4], q[4], out[4];
  Component(0)->EvalIntervalOrders(x, order, u);
  Component(1)->EvalIntervalOrders(x, order, v);
  Turn(order, u, v, p, q);
  // The angle jumps at the origin and across one half of the first axis.
  const bool isAcrossJump =
      q[0].IsContaining(0.0) && (_domainSide == 0 ? p[0].GetLow() <= 0.0 : p[0].GetHigh() >= 0.0);
  if (order > 0) {
    // The test looks at the whole box of (p, q), so derivatives are given up as soon as the box
    // touches the cut, even away from the origin.
    if (isAcrossJump) return QelMathWholeLine();
    EvalAngleDerivatives(order, p, q, out);
    return out[order];
  }
  if (isAcrossJump) return _domainSide == 0 ? QelMathInterval(-QelPI, QelPI) : QelMathInterval(0.0, Qel2PI);
  // A box that does not reach the cut does not contain the origin either, and its extreme angles
  // lie at corners. For p and q both in [1, 2] they are atan2(1, 2) = 0.46 and atan2(2, 1) = 1.11.
  QelMathInterval angles;
  for (const double a : {p[0].GetLow(), p[0].GetHigh()})
    for (const double b : {q[0].GetLow(), q[0].GetHigh()}) angles.AddInside(GetAngle(a, b));
  return angles;
}

QelMathFunctionX* QelMathAngleFromUVX::Duplicate() const { return new QelMathAngleFromUVX(*this); }

QelMathFunctionX* QelMathAngleFromUVX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  // Without a new tolerance the copy refers to the same one as this function.
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    return new QelMathAngleFromUVXDel(f[0], f[1], _origin, _cosTheta, _sinTheta, _domainSide,
                                      tolerance ? *tolerance : *_tolerance);
  });
}
