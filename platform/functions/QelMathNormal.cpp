#include "platform/functions/QelMathNormal.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathFunctionXY.h"
#include "platform/mathematics/QelTolerance.h"

// S, then its derivatives by growing order, and by growing order in v within one.
struct QelMathNormal::Surface {
  QelMathVector derivative[10];
  const QelMathVector& operator()(int orderU, int orderV) const {
    const int n = orderU + orderV;
    return derivative[n * (n + 1) / 2 + orderV];
  }
};

QelMathNormal::QelMathNormal(const QelTolerance& tolerance) : _tolerance(&tolerance) {}

QelMathNormal::QelMathNormal(const QelMathFunctionXY* X, const QelMathFunctionXY* Y,
                             const QelMathFunctionXY* Z, double centreU, double centreV,
                             const QelTolerance& tolerance, QelSoftwareConfiguration*)
    : _x(X), _y(Y), _z(Z), _centreU(centreU), _centreV(centreV), _tolerance(&tolerance) {}

QelMathNormal::QelMathNormal(Evaluator evaluate, const void* surface, double centreU, double centreV,
                             const QelTolerance& tolerance)
    : _evaluate(evaluate), _surface(surface), _centreU(centreU), _centreV(centreV), _tolerance(&tolerance) {}

namespace {

// Su and Sv are comparable and not parallel, whatever the size of the model. `size` is |Su x Sv|.
bool IsRegular(const QelMathVector& Su, const QelMathVector& Sv, const QelMathVector& M, double& size) {
  const double a = Su.Norm(), b = Sv.Norm();
  size = M.Norm();
  return std::min(a, b) > 1e-9 * std::max(a, b) && size > 1e-7 * a * b;
}

// The terms of a derivative of M = Su x Sv along a direction: their sum, and the sum of their lengths to
// compare with.
struct Sum {
  QelMathVector vector;
  double size = 0.0;
  void Add(double factor, const QelMathVector& a, const QelMathVector& b) {
    vector += factor * (a ^ b);
    size += std::abs(factor) * a.Norm() * b.Norm();
  }
  bool IsNegligible() const { return !(vector.Norm() > 1e-7 * size); }
};

}  // namespace

// N, Nu, Nv, Nuu, Nuv, Nvv up to the order, at a regular point.
bool QelMathNormal::EvalRegular(const Surface& S, int order, QelMathVector* out) {
  const QelMathVector M = S(1, 0) ^ S(0, 1);
  double m = 0.0;
  if (!IsRegular(S(1, 0), S(0, 1), M, m)) return false;
  const QelMathVector N = out[0] = M / m;
  if (order < 1) return true;
  const QelMathVector Mu = (S(2, 0) ^ S(0, 1)) + (S(1, 0) ^ S(1, 1));
  const QelMathVector Mv = (S(1, 1) ^ S(0, 1)) + (S(1, 0) ^ S(0, 2));
  const double p = N * Mu, q = N * Mv;
  const QelMathVector Nu = out[1] = (Mu - p * N) / m;
  const QelMathVector Nv = out[2] = (Mv - q * N) / m;
  if (order < 2) return true;
  const QelMathVector Muu = (S(3, 0) ^ S(0, 1)) + 2.0 * (S(2, 0) ^ S(1, 1)) + (S(1, 0) ^ S(2, 1));
  const QelMathVector Muv = (S(2, 1) ^ S(0, 1)) + (S(2, 0) ^ S(0, 2)) + (S(1, 0) ^ S(1, 2));
  const QelMathVector Mvv = (S(1, 2) ^ S(0, 1)) + 2.0 * (S(1, 1) ^ S(0, 2)) + (S(1, 0) ^ S(0, 3));
  out[3] = (Muu - (N * Muu + Nu * Mu) * N - 2.0 * p * Nu) / m;
  out[4] = (Muv - (N * Muv + Nv * Mu) * N - p * Nv - q * Nu) / m;
  out[5] = (Mvv - (N * Mvv + Nv * Mv) * N - 2.0 * q * Nv) / m;
  return true;
}

void QelMathNormal::Fetch(double u, double v, int order, Surface& S) const {
  if (_evaluate) return _evaluate(_surface, u, v, order, S.derivative);
  const QelMathFunctionXY* const functions[3] = {_x, _y, _z};
  for (int c = 0; c < 3; ++c) {
    double f[10];
    functions[c]->EvalOrders(u, v, order, f);
    for (int k = 0; k < QelMathFunctionXY::NumberOfOrders(order); ++k) S.derivative[k][c] = f[k];
  }
}

// The limit from the centre. Near the singular point M grows along d = (du, dv) like the first of its
// derivatives along d that is not zero, which therefore has the normal's direction.
bool QelMathNormal::EvalLimit(double u, double v, int order, QelMathVector* out) const {
  const double du = _centreU - u, dv = _centreV - v, distance = std::hypot(du, dv);
  if (!CanFetch() || !(distance > 0.0) || !std::isfinite(distance)) return false;

  // What holds at the singular point, from two regular ones on the way to the centre.
  QelMathVector near[6], far[6];
  const double shortest = std::min(1e-3 * distance, 0.01 * _tolerance->GetScale());
  const auto evalAt = [&](double step, QelMathVector* result) {
    Surface S;
    Fetch(u + step * du / distance, v + step * dv / distance, std::min(order + 1, 3), S);
    return EvalRegular(S, order, result);
  };
  bool isFound = false;
  for (double step = shortest; !isFound && 2.0 * step <= distance; step *= 2.0) {
    isFound = evalAt(step, near) && evalAt(2.0 * step, far);
  }
  if (!isFound) return false;
  for (int k = 0; k < order * (order + 3) / 2 + 1; ++k) out[k] = 2.0 * near[k] - far[k];

  Surface S;
  Fetch(u, v, 3, S);
  Sum first, second;
  first.Add(du, S(2, 0), S(0, 1));
  first.Add(du, S(1, 0), S(1, 1));
  first.Add(dv, S(1, 1), S(0, 1));
  first.Add(dv, S(1, 0), S(0, 2));
  second.Add(du * du, S(3, 0), S(0, 1));
  second.Add(2.0 * du * du, S(2, 0), S(1, 1));
  second.Add(du * du, S(1, 0), S(2, 1));
  second.Add(2.0 * du * dv, S(2, 1), S(0, 1));
  second.Add(2.0 * du * dv, S(2, 0), S(0, 2));
  second.Add(2.0 * du * dv, S(1, 0), S(1, 2));
  second.Add(dv * dv, S(1, 2), S(0, 1));
  second.Add(2.0 * dv * dv, S(1, 1), S(0, 2));
  second.Add(dv * dv, S(1, 0), S(0, 3));
  if (!first.IsNegligible()) {
    out[0] = first.vector;
  } else if (!second.IsNegligible()) {
    out[0] = second.vector;
  }
  out[0].Normalize();
  return true;
}

bool QelMathNormal::Eval(double u, double v, const Surface& S, int order, QelMathVector* out) const {
  if (EvalRegular(S, order, out) || EvalLimit(u, v, order, out)) return true;
  std::fill_n(out, 6, QelMathVector());
  out[0] = QelMathVector(1, 0, 0);
  return false;
}

bool QelMathNormal::EvalFetched(double u, double v, int order, QelMathVector* out) const {
  Surface S;
  if (CanFetch()) Fetch(u, v, order + 1, S);
  return Eval(u, v, S, order, out);
}

bool QelMathNormal::EvalNormal(double u, double v, QelMathVector& N) const {
  QelMathVector n[6];
  const bool isFound = EvalFetched(u, v, 0, n);
  N = n[0];
  return isFound;
}

bool QelMathNormal::EvalNormal(double u, double v, const QelMathVector& Su, const QelMathVector& Sv,
                               QelMathVector& N) const {
  QelMathVector n[6];
  const bool isFound = Eval(u, v, {{{}, Su, Sv}}, 0, n);
  N = n[0];
  return isFound;
}

bool QelMathNormal::EvalNormalAndDeriv(double u, double v, QelMathVector& N, QelMathVector& Nu,
                                       QelMathVector& Nv) const {
  QelMathVector n[6];
  const bool isFound = EvalFetched(u, v, 1, n);
  N = n[0];
  Nu = n[1];
  Nv = n[2];
  return isFound;
}

bool QelMathNormal::EvalNormalAndDeriv(double u, double v, const QelMathVector& Su, const QelMathVector& Sv,
                                       const QelMathVector& Suu, const QelMathVector& Suv,
                                       const QelMathVector& Svv, QelMathVector& N, QelMathVector& Nu,
                                       QelMathVector& Nv) const {
  QelMathVector n[6];
  const bool isFound = Eval(u, v, {{{}, Su, Sv, Suu, Suv, Svv}}, 1, n);
  N = n[0];
  Nu = n[1];
  Nv = n[2];
  return isFound;
}

namespace {

void Give(const QelMathVector* n, QelMathVector& N, QelMathVector& Nu, QelMathVector& Nv, QelMathVector& Nuu,
          QelMathVector& Nuv, QelMathVector& Nvv) {
  N = n[0];
  Nu = n[1];
  Nv = n[2];
  Nuu = n[3];
  Nuv = n[4];
  Nvv = n[5];
}

}  // namespace

bool QelMathNormal::EvalNormalDerivAndSecondDeriv(double u, double v, QelMathVector& N, QelMathVector& Nu,
                                                  QelMathVector& Nv, QelMathVector& Nuu, QelMathVector& Nuv,
                                                  QelMathVector& Nvv) const {
  QelMathVector n[6];
  const bool isFound = EvalFetched(u, v, 2, n);
  Give(n, N, Nu, Nv, Nuu, Nuv, Nvv);
  return isFound;
}

bool QelMathNormal::EvalNormalDerivAndSecondDeriv(
    double u, double v, const QelMathVector& Su, const QelMathVector& Sv, const QelMathVector& Suu,
    const QelMathVector& Suv, const QelMathVector& Svv, const QelMathVector& Suuu, const QelMathVector& Suuv,
    const QelMathVector& Suvv, const QelMathVector& Svvv, QelMathVector& N, QelMathVector& Nu,
    QelMathVector& Nv, QelMathVector& Nuu, QelMathVector& Nuv, QelMathVector& Nvv) const {
  QelMathVector n[6];
  const bool isFound = Eval(u, v, {{{}, Su, Sv, Suu, Suv, Svv, Suuu, Suuv, Suvv, Svvv}}, 2, n);
  Give(n, N, Nu, Nv, Nuu, Nuv, Nvv);
  return isFound;
}
