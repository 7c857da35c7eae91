/*
 * Answers single values, derivatives and ranges through EvalOrders and EvalInterval. The scalar
 * forms compute up to the order they need into a local array and pick from it. The interval forms
 * go through EvalBounded, which hands back an empty interval before EvalInterval sees it and
 * tidies the ends of the others.
 */
#include "platform/functions/QelMathKernelX.h"

#include <algorithm>

namespace {

// Ends that come from a whole line, through some arithmetic, are infinite again; numbers that are none give
// the whole line.
QelMathInterval Bounded(const QelMathInterval& y) {
  constexpr double kHuge = 1e-10 * QelMathInfinite;
  if (y.IsEmpty()) return y;
  // A NaN fails both comparisons and so becomes the infinite end of its side. A low end of -0.5 *
  // QelMathInfinite lies below -kHuge and becomes -QelMathInfinite.
  return {y.GetLow() >= -kHuge ? std::min(y.GetLow(), QelMathInfinite) : -QelMathInfinite,
          y.GetHigh() <= kHuge ? std::max(y.GetHigh(), -QelMathInfinite) : QelMathInfinite};
}

QelMathInterval EvalBounded(const QelMathKernelX& f, const QelMathInterval& x, int order) {
  return x.IsEmpty() ? x : Bounded(f.EvalInterval(x, order));
}

}  // namespace

double QelMathKernelX::Eval(double x) const {
  double out;
  EvalOrders(x, 0, &out);
  return out;
}

void QelMathKernelX::Eval(double x, int options, double* f, double* d1, double* d2) const {
  double out[3];
  EvalOrders(x, QelMathHighestOrder(options), out);
  // Only outputs whose bit is set are written, so the other pointers are not used.
  if (options & QelMathValue) *f = out[0];
  if (options & QelMathFirstDeriv) *d1 = out[1];
  if (options & QelMathSecondDeriv) *d2 = out[2];
}

double QelMathKernelX::EvalFirstDeriv(double x) const {
  double out[2];
  EvalOrders(x, 1, out);
  return out[1];
}

double QelMathKernelX::EvalSecondDeriv(double x) const {
  double out[3];
  EvalOrders(x, 2, out);
  return out[2];
}

double QelMathKernelX::EvalThirdDeriv(double x) const {
  double out[4];
  EvalOrders(x, 3, out);
  return out[3];
}

QelMathInterval QelMathKernelX::Eval(const QelMathInterval& x) const { return EvalBounded(*this, x, 0); }
QelMathInterval QelMathKernelX::EvalFirstDeriv(const QelMathInterval& x) const {
  return EvalBounded(*this, x, 1);
}
QelMathInterval QelMathKernelX::EvalSecondDeriv(const QelMathInterval& x) const {
  return EvalBounded(*this, x, 2);
}
QelMathInterval QelMathKernelX::EvalThirdDeriv(const QelMathInterval& x) const {
  return EvalBounded(*this, x, 3);
}

// True of any function but of no help in narrowing; QelMathMonotoneParts turns to samples when
// slopes are this wide.
QelMathInterval QelMathKernelX::EvalInterval(const QelMathInterval&, int) const { return QelMathWholeLine(); }
