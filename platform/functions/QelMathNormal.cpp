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

bool QelMathNormal::EvalRegular(const QelMathVector* S, int order, QelMathVector* out,
                                const QelMathVector* normal) {
  const QelMathVector &Su = S[1], &Sv = S[2], M = Su ^ Sv;
  // Comparable and not parallel, whatever the size of the model.
  const double a = Su.SquareNorm(), b = Sv.SquareNorm(), square = M.SquareNorm();
  if (!(std::min(a, b) > 1e-18 * std::max(a, b) && square > 1e-14 * a * b)) return false;
  const double perM = 1 / (normal ? M * *normal : std::sqrt(square));
  const QelMathVector N = out[0] = normal ? *normal : perM * M;
  if (order < 1) return true;
  const QelMathVector &Suu = S[3], &Suv = S[4], &Svv = S[5];
  const QelMathVector Mu = (Suu ^ Sv) + (Su ^ Suv), Mv = (Suv ^ Sv) + (Su ^ Svv);
  const double p = N * Mu, q = N * Mv;
  const QelMathVector Nu = out[1] = perM * (Mu - p * N);
  const QelMathVector Nv = out[2] = perM * (Mv - q * N);
  if (order < 2) return true;
  const QelMathVector Muu = (S[6] ^ Sv) + 2.0 * (Suu ^ Suv) + (Su ^ S[7]);
  const QelMathVector Muv = (S[7] ^ Sv) + (Suu ^ Svv) + (Su ^ S[8]);
  const QelMathVector Mvv = (S[8] ^ Sv) + 2.0 * (Suv ^ Svv) + (Su ^ S[9]);
  out[3] = perM * (Muu - (N * Muu + Nu * Mu) * N - 2.0 * p * Nu);
  out[4] = perM * (Muv - (N * Muv + Nv * Mu) * N - p * Nv - q * Nu);
  out[5] = perM * (Mvv - (N * Mvv + Nv * Mv) * N - 2.0 * q * Nv);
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

bool QelMathNormal::IsAtRest(const QelMathVector& way, const QelTolerance& tolerance) {
  return way.Norm() <= 1e-5 * tolerance.GetLengthResolution();
}

// In u and in v.
bool QelMathNormal::IsAtRest(double u, double v, const Surface& S) const {
  return IsAtRest((_centreU - u) * S(1, 0), *_tolerance) && IsAtRest((_centreV - v) * S(0, 1), *_tolerance);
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
    return EvalRegular(S.derivative, order, result);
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
  out[0].Normalize();
  // Of a surface at rest these can be rounding alone, and point anywhere.
  const double leastCosine = IsAtRest(u, v, S) ? 0.9999 : -1;
  for (Sum* const sum : {&first, &second}) {
    if (sum->IsNegligible()) continue;
    sum->vector.Normalize();
    if (sum->vector * out[0] < leastCosine) continue;
    out[0] = sum->vector;
    break;
  }
  return true;
}

bool QelMathNormal::Eval(double u, double v, const Surface& S, int order, QelMathVector* out) const {
  if (IsAtRest(u, v, S) && EvalLimit(u, v, order, out)) return true;
  if (EvalRegular(S.derivative, order, out) || EvalLimit(u, v, order, out)) return true;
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
