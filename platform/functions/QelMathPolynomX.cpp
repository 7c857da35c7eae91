/*
 * Keeps a polynomial of one variable as coefficients of the powers of x - _origin, and evaluates,
 * bounds and changes it in that form. Point evaluation subtracts the origin and runs a Horner
 * scheme whose order, and for degrees 1, 3 and 5 also the degree, is fixed at compile time. Bounds
 * come either from a Taylor form about the middle of an interval, which may be too wide, or from
 * the values at the ends and stationary points. Two polynomials must refer to one origin before
 * their coefficients can be added. The public changes in place end with Touch.
 */
#include "platform/functions/QelMathPolynomX.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <typeinfo>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathClosedForms.h"
#include "platform/functions/QelMathCubicX.h"
#include "platform/functions/QelMathHermite.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPolynomialRoots.h"
#include "platform/functions/QelMathQuinticX.h"
#include "platform/functions/QelWithOrder.h"

namespace {

// Size of the stack buffers below. The degree check in CountOf is what keeps every polynomial
// within them.
constexpr int kMaxCount = QelMathPolynomX::kMaxDegree + 1;

[[noreturn]] void RefuseDegree(int degree) {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(2, "QelMathPolynomX", degree)
      .Throw("QelMathPolynomX", __LINE__);
}

// Runs inside the constructors' initializer lists, so a bad degree throws before the coefficient
// array is built.
int CountOf(int degree) {
  if (degree < 0 || degree > QelMathPolynomX::kMaxDegree) RefuseDegree(degree);
  return degree + 1;
}

// The coefficients of the same polynomial in w - shift, by repeated synthetic division.
void Shift(int degree, double shift, double* c) {
  // Each pass settles one more low coefficient. For w^2 and shift 1, {0, 0, 1} becomes {1, 1, 1}
  // and then {1, 2, 1}, which is 1 + 2s + s^2 with s = w - 1.
  for (int first = 0; first < degree; ++first)
    for (int i = degree - 1; i >= first; --i) c[i] += shift * c[i + 1];
}

// A positive Degree makes the length of the Horner loop a constant; 0 stands for a degree known
// only at run time. d1 and d2 are touched only from orders 1 and 2 on, so they may be null below
// that.
template <int Order, int Degree>
void EvalMany(const double* c, int degree, double origin, int count, const double* x, double* f, double* d1,
              double* d2) {
  for (int i = 0; i < count; ++i) {
    double out[Order + 1];
    QelMathHorner<Order>(c, Degree > 0 ? Degree : degree, x[i] - origin, out);
    f[i] = out[0];
    if constexpr (Order >= 1) d1[i] = out[1];
    if constexpr (Order >= 2) d2[i] = out[2];
  }
}

template <int Order>
void EvalMany(const double* c, int degree, double origin, int count, const double* x, double* f, double* d1,
              double* d2) {
  switch (degree) {
    case 1:
      return EvalMany<Order, 1>(c, degree, origin, count, x, f, d1, d2);
    case 3:
      return EvalMany<Order, 3>(c, degree, origin, count, x, f, d1, d2);
    case 5:
      return EvalMany<Order, 5>(c, degree, origin, count, x, f, d1, d2);
    default:
      return EvalMany<Order, 0>(c, degree, origin, count, x, f, d1, d2);
  }
}

}  // namespace

QelMathPolynomX::QelMathPolynomX(int degree) : _coefficients(CountOf(degree)) {}

QelMathPolynomX::QelMathPolynomX(int degree, const double* coefficients, double origin)
    : _coefficients(CountOf(degree), coefficients), _origin(origin) {}

QelMathPolynomX::QelMathPolynomX(int degree, const QelMathInterval& domain, const double* start,
                                 const double* end, int)
    : _coefficients(CountOf(degree)), _origin(domain.GetLow()) {
  const double h = domain.GetHigh() - domain.GetLow();
  double* const c = _coefficients.Data();
  if (degree == 3) {
    QelMathPointsToCubic(start[0], start[1], end[0], end[1], h, c);
  } else if (degree == 5) {
    QelMathHermiteShiftedQuintic(start[0], start[1], start[2], end[0], end[1], end[2], h, c);
    // The quintic's coefficients refer to the middle of the domain, unlike the cubic's, which
    // refer to its low end. On [2, 6] the origin thus moves from 2 to 4.
    _origin += 0.5 * h;
  } else {
    RefuseDegree(degree);
  }
}

QelMathPolynomX::QelMathPolynomX(FixedDegree degree, const double* coefficients, double origin)
    : _coefficients(degree + 1), _origin(origin), _isDegreeFixed(true) {
  if (coefficients) std::copy_n(coefficients, degree + 1, _coefficients.Data());
}

// With a fixed degree the array keeps its size, and a lower degree leaves high coefficients that
// the caller has to set to zero. There is no Touch here; the callers do that once the coefficients
// are complete.
void QelMathPolynomX::SetDegree(int degree) {
  if (!_isDegreeFixed)
    _coefficients.Resize(CountOf(degree));
  else if (degree > GetDegree())
    RefuseDegree(degree);
}

// Reads GetDegree() + 1 values; the degree itself stays as it is.
void QelMathPolynomX::SetCoefficients(const double* coefficients) {
  std::copy_n(coefficients, _coefficients.Size(), _coefficients.Data());
  Touch();
}

// The coefficients are not converted, so the graph moves along: x^2 with its origin set from 0 to
// 3 becomes (x - 3)^2.
void QelMathPolynomX::SetOrigin(double origin) {
  _origin = origin;
  Touch();
}

// The degree rises when needed but never falls. A cubic put into a quintic leaves degree 5, with
// the two highest coefficients cleared so that no old values remain.
void QelMathPolynomX::Set(const QelMathPolynomX& p, double factor) {
  if (p.GetDegree() > GetDegree()) SetDegree(p.GetDegree());
  const int count = p._coefficients.Size();
  for (int i = 0; i < count; ++i) _coefficients[i] = factor * p._coefficients[i];
  std::fill(_coefficients.Data() + count, _coefficients.Data() + _coefficients.Size(), 0.0);
  _origin = p._origin;
  Touch();
}

// The sum keeps the origin of this polynomial. Raising the degree relies on the old coefficients
// staying in place and the new ones being zero, since the loop adds to both.
void QelMathPolynomX::Add(const QelMathPolynomX& p, double factor) {
  if (p.GetDegree() > GetDegree()) SetDegree(p.GetDegree());
  const int count = p._coefficients.Size();
  const double* c = p.GetCoefficients();
  double shifted[kMaxCount];
  if (p._origin != _origin) {
    std::copy_n(c, count, shifted);
    // p is constant, so its copy is shifted: x - p._origin less this difference is x - _origin.
    Shift(p.GetDegree(), _origin - p._origin, shifted);
    c = shifted;
  }
  for (int i = 0; i < count; ++i) _coefficients[i] += factor * c[i];
  Touch();
}

void QelMathPolynomX::ApplyScalingOnVariable(double factor) {
  const std::unique_ptr<QelMathPolynomX> scaled(FormalLinearChangeVariable(factor, 0.0));
  Set(*scaled, 1.0);
}

void QelMathPolynomX::FirstDeriv(QelMathPolynomX& out) const {
  const int degree = std::max(GetDegree() - 1, 0);
  // Collected in a local array first, so that `out` may be this polynomial itself. For degree 0 it
  // stays a single zero.
  double derivative[kMaxCount] = {};
  for (int i = 1; i <= GetDegree(); ++i) derivative[i - 1] = i * _coefficients[i];
  out.SetDegree(degree);
  std::fill(out._coefficients.Data(), out._coefficients.Data() + out._coefficients.Size(), 0.0);
  std::copy_n(derivative, degree + 1, out._coefficients.Data());
  out._origin = _origin;
  out.Touch();
}

QelMathPolynomX* QelMathPolynomX::FormalLinearChangeVariable(double factor, double offset) const {
  return ComposeWithLine(offset, factor, 0.0);
}

// Only the origin moves and c[i] is multiplied by slope^i. With origin 5, value 1, slope 2 and at
// 0, zero is (5 - 1) / 2 = 2, and 2 * (x - 2) is indeed 1 + 2x - 5.
QelMathPolynomX* QelMathPolynomX::ComposeWithLine(double value, double slope, double at) const {
  // value + slope * (x - at) - origin = slope * (x - zero)
  const double zero = at + (_origin - value) / slope;
  // A slope of 0 gives infinity, or NaN when value equals the origin; a tiny slope may overflow.
  // The result is then the constant p(value), of degree 0.
  if (!std::isfinite(zero)) {  // no slope to speak of
    const double constant = Eval(value);
    return new QelMathPolynomX(0, &constant);
  }
  auto* const composed = new QelMathPolynomX(GetDegree(), GetCoefficients(), zero);
  double power = 1.0;
  for (int i = 0; i <= GetDegree(); ++i, power *= slope) composed->_coefficients[i] *= power;
  return composed;
}

bool QelMathPolynomX::IsOption(int option) const { return (option & ~QelMathAllOptions) == 0; }

const QelMathPolynomX* QelMathPolynomX::AsPlain(const QelMathFunctionX* f) {
  if (!f) return nullptr;
  // The exact type is compared because a dynamic_cast would also let through derived classes that
  // may evaluate differently.
  const std::type_info& type = typeid(*f);
  const bool isPlain = type == typeid(QelMathPolynomX) || type == typeid(QelMathLinearX) ||
                       type == typeid(QelMathCubicX) || type == typeid(QelMathQuinticX);
  return isPlain ? static_cast<const QelMathPolynomX*>(f) : nullptr;
}

double QelMathPolynomX::Eval(double x) const {
  double out[1];
  EvalHere<0>(x, out);
  return out[0];
}

// All three results are computed whatever the options; a pointer is used only if its bit is set.
void QelMathPolynomX::Eval(double x, int options, double* f, double* d1, double* d2) const {
  double out[3];
  EvalHere<2>(x, out);
  if (options & QelMathValue) *f = out[0];
  if (options & QelMathFirstDeriv) *d1 = out[1];
  if (options & QelMathSecondDeriv) *d2 = out[2];
}

void QelMathPolynomX::EvalOrders(double x, int order, double* out) const {
  QelWithOrder(order, [&](auto k) { this->EvalHere<k>(x, out); });
}

void QelMathPolynomX::EvalBatch(int count, const double* x, int options, double* f, double* d1,
                                double* d2) const {
  // What is not asked for is computed into a block that nobody reads.
  constexpr int kBlock = 256;
  double unused[2][kBlock];
  // The scratch blocks are overwritten in each round: 600 points go as 256, 256 and 88. An output
  // that was not asked for is never offset by start, so it may be null.
  for (int start = 0; start < count; start += kBlock) {
    const int n = std::min(kBlock, count - start);
    double* const f0 = options & QelMathValue ? f + start : unused[0];
    double* const f1 = options & QelMathFirstDeriv ? d1 + start : unused[1];
    if (options & QelMathSecondDeriv)
      EvalMany<2>(GetCoefficients(), GetDegree(), _origin, n, x + start, f0, f1, d2 + start);
    else if (options & QelMathFirstDeriv)
      EvalMany<1>(GetCoefficients(), GetDegree(), _origin, n, x + start, f0, f1, nullptr);
    else
      EvalMany<0>(GetCoefficients(), GetDegree(), _origin, n, x + start, f0, nullptr, nullptr);
  }
}

QelMathInterval QelMathPolynomX::EvalInterval(const QelMathInterval& x, int order) const {
  return EvalInterval(GetDegree(), GetCoefficients(), x - _origin, order);
}

// The Taylor form: with w = middle + s and |s| <= r, each power of s has its exact range.
QelMathInterval QelMathPolynomX::EvalInterval(int degree, const double* coefficients,
                                              const QelMathInterval& w, int order) {
  // Also keeps `last` below from becoming negative.
  if (order > degree) return {0.0, 0.0};
  double taylor[kMaxCount];
  std::copy_n(coefficients, degree + 1, taylor);
  // Each round differentiates once in place and shortens the polynomial by one; taylor[i + 1] is
  // read before the next step overwrites it.
  for (int k = 0; k < order; ++k)
    for (int i = 0; i < degree - k; ++i) taylor[i] = (i + 1) * taylor[i + 1];
  const int last = degree - order;
  const double middle = 0.5 * (w.GetLow() + w.GetHigh());
  // Rounding may put the middle slightly off centre, so the longer side counts.
  const double r = std::max(w.GetHigh() - middle, middle - w.GetLow());
  Shift(last, middle, taylor);
  double low = taylor[0], high = taylor[0], power = 1.0;
  // For w^2 on [1, 3], middle is 2, r is 1 and the coefficients are {4, 4, 1}. The linear term
  // widens [4, 4] to [0, 8], the square to [0, 9]; the true range is [1, 9], as the terms are
  // bounded separately.
  for (int i = 1; i <= last; ++i) {
    power *= r;
    // Once power has overflowed to infinity, 0 times it would be NaN and spoil both bounds.
    if (taylor[i] == 0.0) continue;
    const double reach = taylor[i] * power;
    // An odd power of s takes both signs, an even one starts at 0.
    const double opposite = i % 2 ? -reach : 0.0;
    low += std::min(reach, opposite);
    high += std::max(reach, opposite);
  }
  return {low, high};
}

// The values at the ends and where the derivative is zero.
QelMathInterval QelMathPolynomX::ComputeOptimalImage(const QelMathInterval& x, const QelTolerance&,
                                                     const QelMathAttrScaleOption*) const {
  if (x.IsEmpty()) return x;
  double stationary[kMaxCount];
  const int count = FindStationaryPoints(x, stationary);
  QelMathInterval image;
  for (const double end : {x.GetLow(), x.GetHigh()})
    image.AddInside(std::clamp(Eval(end), -QelMathInfinite, QelMathInfinite));
  for (int i = 0; i < count; ++i) image.AddInside(Eval(stationary[i]));
  return image;
}

int QelMathPolynomX::FindStationaryPoints(const QelMathInterval& x, double* points) const {
  double derivative[kMaxCount];
  for (int i = 1; i <= GetDegree(); ++i) derivative[i - 1] = i * _coefficients[i];
  const int count = QelMathPolynomialRoots(GetDegree() - 1, derivative, x.GetLow() - _origin,
                                           x.GetHigh() - _origin, points);
  // Adding the origin back can round a root to just outside the interval, where callers must not
  // evaluate.
  for (int i = 0; i < count; ++i) points[i] = std::clamp(points[i] + _origin, x.GetLow(), x.GetHigh());
  return count;
}

QelMathFunctionX* QelMathPolynomX::Duplicate() const { return new QelMathPolynomX(*this); }

QelMathFunctionX* QelMathPolynomX::CreateDeriv() const {
  // Degree 0 is only a start: FirstDeriv sets the real degree and origin. The caller owns the
  // result.
  auto* const derivative = new QelMathPolynomX(0);
  FirstDeriv(*derivative);
  return derivative;
}

QelMathFunctionX* QelMathPolynomX::FormalCombination(int n, const QelMathFunctionX* const* functions,
                                                     const double* coefficients, double constant) const {
  return QelMathClosedCombination(n, functions, coefficients, constant);
}

std::size_t QelMathPolynomX::GetDynamicMemoryBytes() const { return _coefficients.GetDynamicMemoryBytes(); }
