#include "library/SurfaceKvo.m/ArcSweep/QelArcWeights.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathHorner.h"

namespace {

// The sum of (-1)^n * x^(2n) / (2n + 1)!, which is sin(x) / x.
struct SincSeries {
  static constexpr int kDegree = 20;
  double c[kDegree + 1] = {};
  constexpr SincSeries() {
    double term = 1;
    for (int n = 0; n <= kDegree; n += 2) {
      c[n] = term;
      term /= -(n + 2.0) * (n + 3.0);
    }
  }
};
constexpr SincSeries kSinc;

// sin(x) / x and its derivatives.
void EvalSinc(double x, double* out) {
  // Where the closed form would lose digits.
  if (std::abs(x) <= 1) return QelMathHorner<3>(kSinc.c, SincSeries::kDegree, x, out);
  const double reciprocal = 1 / x;
  out[0] = std::sin(x) * reciprocal;
  out[1] = (std::cos(x) - out[0]) * reciprocal;
  out[2] = -out[0] - 2 * out[1] * reciprocal;
  out[3] = -out[1] - 2 * (out[2] - out[1] * reciprocal) * reciprocal;
}

// The same over an interval. The k-th derivative is the mean of s^k * cos(x * s + k * pi / 2) over s from 0
// to 1, so that it stays within 1 / (k + 1): that bounds the rest of a Taylor series about the middle.
void EvalSinc(const QelMathInterval& x, QelMathInterval* out) {
  const double middle = 0.5 * (x.GetLow() + x.GetHigh()),
               r = std::max(x.GetHigh() - middle, middle - x.GetLow());
  double f[4];
  EvalSinc(middle, f);
  for (int k = 0; k < 4; ++k) {
    const double most = 1.0 / (k + 1);
    const double reach = k < 3 ? r * (std::abs(f[k + 1]) + 0.5 * r / (k + 3)) : r / (k + 2);
    out[k] = {std::clamp(f[k] - reach, -most, most), std::clamp(f[k] + reach, -most, most)};
  }
}

// A weight E(u, w) that solves Eww = -theta^2 * E, with w = slope * v + constant: from E and Ew as functions
// of u, and the opening theta. Each order is computed in the same way, however many are asked for.
template <class T>
void ListOrders(int order, const T* theta, const T* E, const T* Ew, double slope, T* out) {
  out[0] = E[0];
  if (order < 1) return;
  out[1] = E[1];
  out[2] = slope * Ew[0];
  if (order < 2) return;
  const T square = theta[0] * theta[0];
  const double slope2 = slope * slope;
  out[3] = E[2];
  out[4] = slope * Ew[1];
  out[5] = -slope2 * square * E[0];
  if (order < 3) return;
  out[6] = E[3];
  out[7] = slope * Ew[2];
  out[8] = -slope2 * (2 * theta[0] * theta[1] * E[0] + square * E[1]);
  out[9] = -slope2 * slope * square * Ew[0];
}

// E = sin(w * theta) / sin(theta). The sine and cosine of w * theta are given, and so is the divisor with its
// derivatives in theta: sin(theta), or sin(theta) / theta for small openings.
template <class T>
void EvalShare(int order, const T* theta, const T& w, const T& sine, const T& cosine, const T* divisor,
               bool isSmall, double slope, T* out) {
  T n[4], byTheta[4], E[4], Ew[4] = {};
  if (isSmall) {
    EvalSinc(w * theta[0], n);
    n[0] = n[0] * w;
    n[1] = n[1] * (w * w);
    n[2] = n[2] * (w * w * w);
    n[3] = n[3] * (w * w * w * w);
  } else {
    n[0] = sine;
    n[1] = w * cosine;
    n[2] = -w * w * sine;
    n[3] = -w * w * w * cosine;
  }
  QelMathQuotientOrders(order, n, divisor, byTheta);
  QelMathCompositionOrders(order, byTheta, theta, E);
  if (order > 0) {
    // theta * cos(w * theta) / sin(theta)
    const T m[4] = {cosine, -w * sine, -w * w * cosine};
    QelMathQuotientOrders(order - 1, m, divisor, byTheta);
    if (!isSmall) {
      if (order > 2) byTheta[2] = theta[0] * byTheta[2] + 2 * byTheta[1];
      if (order > 1) byTheta[1] = theta[0] * byTheta[1] + byTheta[0];
      byTheta[0] = byTheta[0] * theta[0];
    }
    QelMathCompositionOrders(order - 1, byTheta, theta, Ew);
  }
  ListOrders(order, theta, E, Ew, slope, out);
}

// A quarter turn apart, at t = v / extent.
template <class T>
void EvalTurn(int order, const T* theta, const T& t, double start, double speed, T* p, T* q) {
  using std::cos, std::sin;
  const T phi[] = {start + t * theta[0], order > 0 ? t * theta[1] : T{}, order > 1 ? t * theta[2] : T{},
                   order > 2 ? t * theta[3] : T{}};
  const T cosine = cos(phi[0]), sine = sin(phi[0]);
  const T ofCosine[] = {cosine, -sine, -cosine, sine}, ofSine[] = {sine, cosine, -sine, -cosine};
  T cosines[4], sines[4], alongP[4] = {}, alongQ[4] = {};
  QelMathCompositionOrders(order, ofCosine, phi, cosines);
  QelMathCompositionOrders(order, ofSine, phi, sines);
  if (order > 0) {
    QelMathProductOrders(order - 1, theta, sines, alongP);
    QelMathProductOrders(order - 1, theta, cosines, alongQ);
  }
  ListOrders(order, theta, cosines, alongP, -speed, p);  // the cosine's derivative has the other sign
  ListOrders(order, theta, sines, alongQ, speed, q);
}

}  // namespace

void QelArcWeights::Eval(int order, const double* theta, double v, double* p, double* q) const {
  const double speed = 1 / extent, t = speed * v;
  if (rule == Turn) return EvalTurn(order, theta, t, start, speed, p, q);
  const double sine = std::sin(theta[0]), cosine = std::cos(theta[0]), phi = t * theta[0];
  const double sineB = std::sin(phi), cosineB = std::cos(phi);
  const double sineA = sine * cosineB - cosine * sineB, cosineA = cosine * cosineB + sine * sineB;
  double divisor[4] = {sine, cosine, -sine, -cosine};
  const bool isSmall = std::abs(theta[0]) < 0.1;
  if (isSmall) EvalSinc(theta[0], divisor);
  EvalShare(order, theta, 1 - t, sineA, cosineA, divisor, isSmall, -speed, p);
  EvalShare(order, theta, t, sineB, cosineB, divisor, isSmall, speed, q);
}

void QelArcWeights::Eval(int order, const QelMathInterval* theta, const QelMathInterval& v,
                         QelMathInterval* p, QelMathInterval* q) const {
  const double speed = 1 / extent;
  const QelMathInterval t = speed * v;
  if (rule == Turn) return EvalTurn(order, theta, t, start, speed, p, q);
  QelMathInterval divisor[4];
  EvalSinc(theta[0], divisor);
  const auto evalShare = [&](const QelMathInterval& w, double slope, QelMathInterval* out) {
    const QelMathInterval phi = w * theta[0];
    EvalShare(order, theta, w, sin(phi), cos(phi), divisor, true, slope, out);
  };
  evalShare(1 - t, -speed, p);
  evalShare(t, speed, q);
}
