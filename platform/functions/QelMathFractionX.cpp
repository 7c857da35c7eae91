/*
 * Evaluates the quotient of two functions and its derivatives at points and over intervals. At
 * points, a polynomial over a remembered denominator takes a short path, which the constructor
 * prepares and EvalUpTo chooses; other pairs go through EvalOrders of the components. AsPolynomial
 * reaches polynomial coefficients, even through a memory, for the interval, image and combination
 * methods. Where these do not fit, intervals use the plain quotient rule, the image comes from the
 * base class, and the combination answers null.
 */
#include "platform/functions/QelMathFractionX.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <typeinfo>
#include <vector>

#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathPolynomialRoots.h"
#include "platform/functions/QelMathSingleMemoryX.h"
#include "platform/functions/QelWithOrder.h"

namespace {

// A memory of a class that evaluates as QelMathSingleMemoryX does, with a function in it.
bool IsPlainMemory(const QelMathFunctionX* f) {
  // typeid accepts exactly these two classes, so a derived one with an evaluation of its own is
  // turned away. f is tested first because typeid throws on the target of a null pointer.
  return f && (typeid(*f) == typeid(QelMathSingleMemoryX) || typeid(*f) == typeid(QelMathSingleMemoryXDel)) &&
         static_cast<const QelMathSingleMemoryX*>(f)->GetFunctionX();
}

}  // namespace

QelMathFractionX::QelMathFractionX(const QelMathFunctionX* numerator, const QelMathFunctionX* denominator,
                                   const QelTolerance& tolerance)
    : QelMathFunctionClass({numerator, denominator}), _tolerance(&tolerance) {
  // _numerator is looked up only behind a plain memory, so finding it set in EvalUpTo also
  // justifies the cast of the denominator and the missing test for completeness.
  if (IsPlainMemory(denominator)) _numerator = QelMathPolynomX::AsPlain(numerator);
}

template <int Order>
[[gnu::always_inline]] inline void QelMathFractionX::EvalUpTo(double x, double* out) const {
  double n[Order + 1], d[Order + 1];
  if (_numerator) [[likely]] {
    _numerator->EvalHere<Order>(x, n);
    const double* const remembered = static_cast<const QelMathSingleMemoryX*>(Component(1))->Recall(x, Order);
    return QelMathQuotientOrders(Order, n, remembered, out);
  }
  if (!IsComplete()) return FillLost(Order, out);
  Component(0)->EvalOrders(x, Order, n);
  Component(1)->EvalOrders(x, Order, d);
  QelMathQuotientOrders(Order, n, d, out);
}

// f, d1 and d2 are written only when their bit is set. The first derivative is computed
// regardless, while out[2] stays unset, and unread, without the bit for the second.
void QelMathFractionX::Eval(double x, int options, double* f, double* d1, double* d2) const {
  double out[3];
  if (options & QelMathSecondDeriv)
    EvalUpTo<2>(x, out);
  else
    EvalUpTo<1>(x, out);
  if (options & QelMathValue) *f = out[0];
  if (options & QelMathFirstDeriv) *d1 = out[1];
  if (options & QelMathSecondDeriv) *d2 = out[2];
}

void QelMathFractionX::EvalOrders(double x, int order, double* out) const {
  QelWithOrder(order, [&](auto k) { this->EvalUpTo<k>(x, out); });
}

namespace {

// Also one that is remembered.
const QelMathPolynomX* AsPolynomial(const QelMathFunctionX* f) {
  if (IsPlainMemory(f)) f = static_cast<const QelMathSingleMemoryX*>(f)->GetFunctionX();
  return f && f->IsATypeOf(QelMathPolynomX::kInfo.kind) ? static_cast<const QelMathPolynomX*>(f) : nullptr;
}

// The comparison is exact: the same polynomial written about another origin counts as different.
bool AreSame(const QelMathPolynomX& f, const QelMathPolynomX& g) {
  return f.GetOrigin() == g.GetOrigin() && f.GetDegree() == g.GetDegree() &&
         std::equal(f.GetCoefficients(), f.GetCoefficients() + f.GetDegree() + 1, g.GetCoefficients());
}

}  // namespace

// n / d = c + (n - c d) / d. With c among the values the new numerator is small, however far from 0 the
// values lie, and so is what the derivatives of d are multiplied by.
QelMathInterval QelMathFractionX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  QelMathInterval n[4], d[4], out[4];
  Component(1)->EvalIntervalOrders(x, order, d);
  if (d[0].IsContaining(0.0)) return QelMathWholeLine();
  const QelMathPolynomX *const numerator = AsPolynomial(Component(0)), *const denominator =
                                                                           AsPolynomial(Component(1));
  // This is c. For n = 1 + 100 t and d = t over [1, 3] it is 201 / 2 = 100.5; the new numerator 1
  // - 0.5 t stays in [-0.5, 0.5], and the result is [100, 101]. Dividing [101, 301] by [1, 3]
  // would give about [33.7, 301].
  const double middle = Eval(0.5 * (x.GetLow() + x.GetHigh()));
  // Coefficients can be subtracted power by power only about a common origin.
  if (!numerator || !denominator || numerator->GetOrigin() != denominator->GetOrigin() ||
      !std::isfinite(middle)) {
    Component(0)->EvalIntervalOrders(x, order, n);
    QelMathQuotientOrders(order, n, d, out);
    return out[order];
  }
  double reduced[QelMathPolynomX::kMaxDegree + 1] = {};
  for (int i = 0; i <= numerator->GetDegree(); ++i) reduced[i] = numerator->GetCoefficients()[i];
  for (int i = 0; i <= denominator->GetDegree(); ++i)
    reduced[i] -= middle * denominator->GetCoefficients()[i];
  const int degree = std::max(numerator->GetDegree(), denominator->GetDegree());
  for (int k = 0; k <= order; ++k)
    n[k] = QelMathPolynomX::EvalInterval(degree, reduced, x - numerator->GetOrigin(), k);
  QelMathQuotientOrders(order, n, d, out);
  // c is constant, so it is added back to the value only and drops out of the derivatives.
  return order == 0 ? out[0] + middle : out[order];
}

// The extremes of n / d lie where n' d = n d': for polynomials at the roots of another one.
QelMathInterval QelMathFractionX::ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                                      const QelMathAttrScaleOption* scale) const {
  constexpr int kMaxDegree = 16;  // of n d; beyond it the powers lose too many digits
  const QelMathPolynomX *const n = AsPolynomial(GetNumerator()), *const d = AsPolynomial(GetDenominator());
  if (x.IsEmpty() || !n || !d || n->GetOrigin() != d->GetOrigin() ||
      n->GetDegree() + d->GetDegree() > kMaxDegree ||
      d->ComputeOptimalImage(x, tolerance, scale).IsContaining(0.0) ||
      !std::isfinite(Eval(x.GetLow()) + Eval(x.GetHigh())))
    return QelMathFunctionX::ComputeOptimalImage(x, tolerance, scale);

  double slope[kMaxDegree + 1] = {}, extremes[kMaxDegree + 1];  // slope[k] belongs to the power k - 1
  // n' d - n d' gets (i - j) n_i d_j at the power i + j - 1. For n = 1 + t^2 and d = t, slope + 1
  // holds -1, 0, 1, with the root 1 in [0.5, 2]; the value 2 there and 2.5 at both ends give [2,
  // 2.5]. slope[0] is 0, from i = j = 0, and is skipped.
  for (int i = 0; i <= n->GetDegree(); ++i)
    for (int j = 0; j <= d->GetDegree(); ++j)
      slope[i + j] += (i - j) * n->GetCoefficients()[i] * d->GetCoefficients()[j];
  const int degree = std::max(0, n->GetDegree() + d->GetDegree() - 1);
  const int count = QelMathPolynomialRoots(degree, slope + 1, x.GetLow() - n->GetOrigin(),
                                           x.GetHigh() - n->GetOrigin(), extremes);
  QelMathInterval image;
  for (const double end : {x.GetLow(), x.GetHigh()}) image.AddInside(Eval(end));
  // Adding the origin back can round a root to just outside x, which the clamp undoes.
  for (int i = 0; i < count; ++i)
    image.AddInside(Eval(std::clamp(extremes[i] + n->GetOrigin(), x.GetLow(), x.GetHigh())));
  return image;
}

// Sums fractions over one common polynomial denominator d: 2 (1 / d) + 3 (t / d) + 5 becomes (2 +
// 3 t + 5 d) / d. The constant thus travels as the factor of d, and the inner call gets 0 for its
// own.
QelMathFunctionX* QelMathFractionX::FormalCombination(int n, const QelMathFunctionX* const* functions,
                                                      const double* coefficients, double constant) const {
  const QelMathPolynomX* const denominator = AsPolynomial(GetDenominator());
  std::vector<const QelMathFunctionX*> numerators;
  for (int i = 0; i < n; ++i) {
    if (!denominator || !functions[i]->IsATypeOf(kInfo.kind)) return nullptr;
    const auto* const fraction = static_cast<const QelMathFractionX*>(functions[i]);
    numerators.push_back(AsPolynomial(fraction->GetNumerator()));
    const QelMathPolynomX* const other = AsPolynomial(fraction->GetDenominator());
    if (!numerators.back() || !other || !AreSame(*other, *denominator)) return nullptr;
  }
  // constant = constant * denominator / denominator
  numerators.push_back(denominator);
  std::vector<double> factors(coefficients, coefficients + n);
  factors.push_back(constant);
  std::unique_ptr<QelMathFunctionX> sum(
      denominator->FormalCombination(n + 1, numerators.data(), factors.data(), 0));
  if (!sum) return nullptr;
  // `sum` stays in its unique_ptr during this copy, so an exception here frees it.
  std::unique_ptr<QelMathFunctionX> below(denominator->Duplicate());
  return new QelMathFractionXDel(sum.release(), below.release(), *_tolerance);
}

QelMathFunctionX* QelMathFractionX::Duplicate() const { return new QelMathFractionX(*this); }

QelMathFunctionX* QelMathFractionX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    // Without a given tolerance the copy refers to the same one as this fraction.
    return new QelMathFractionXDel(f[0], f[1], tolerance ? *tolerance : *_tolerance);
  });
}
