/*
 * Evaluates a quotient of two functions of x and y at points and over boxes, and combines
 * quotients that share a denominator. Point evaluation goes through EvalUpTo, which takes a direct
 * route for a polynomial over a remembered denominator, a general one for other complete pairs,
 * and then applies the quotient rules in Divide. Box evaluation first re-centres the quotient
 * where both parts are polynomials, then solves the product rule for the derivatives. The direct
 * route is chosen once, at construction, from the exact classes of the two components.
 */
#include "platform/functions/QelMathFractionXY.h"

#include <algorithm>
#include <cmath>
#include <typeinfo>
#include <vector>

#include "platform/functions/QelMathDerivationRulesXY.h"
#include "platform/functions/QelMathImageXY.h"
#include "platform/functions/QelMathPolynomKernelXY.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelMathSingleMemoryXY.h"
#include "platform/functions/QelWithOrder.h"

namespace {

// The very class, since derived ones may evaluate in another way.
template <class C>
bool IsExactly(const QelMathFunctionXY* function) {
  // The null test comes first because typeid of a dereferenced null pointer throws.
  return function && typeid(*function) == typeid(C);
}

}  // namespace

// The flag vouches for the unchecked casts in EvalUpTo. The order of the tests matters: the cast
// to the memory class is valid only after its class has been confirmed.
QelMathFractionXY::QelMathFractionXY(const QelMathFunctionXY* numerator, const QelMathFunctionXY* denominator,
                                     const QelTolerance& tolerance)
    : QelMathFunctionClass({numerator, denominator}, &tolerance),
      _isPatch(IsExactly<QelMathPolynomXY>(numerator) && IsExactly<QelMathSingleMemoryXY>(denominator) &&
               static_cast<const QelMathSingleMemoryXY*>(denominator)->IsComplete()) {}

namespace {

template <int Order>
inline void Divide(const double* n, const double* d, double* out) {
  // Only an exact zero, of either sign, is caught here. The value and all derivatives then get the
  // same signed number: n[0] = -2 gives -QelMathInfinite in every entry.
  if (d[0] == 0.0) [[unlikely]] {
    std::fill_n(out, QelMathFunctionXY::NumberOfOrders(Order), std::copysign(QelMathInfinite, n[0]));
    return;
  }
  QelMathQuotientOrdersXY(Order, n, d, out);
}

}  // namespace

// Order is a compile-time constant, so the work arrays have a fixed size on the stack and nothing
// is allocated.
template <int Order>
[[gnu::always_inline]] inline void QelMathFractionXY::EvalUpTo(double x, double y, double* out) const {
  constexpr int results = NumberOfOrders(Order);
  if (_isPatch) [[likely]] {
    const auto& numerator = static_cast<const QelMathPolynomXY&>(*Component(0));
    double n[results];
    // The coefficients belong to powers of x and y measured from the shift, so the point is moved
    // before they are used.
    QelEvalPolynom<Order>(numerator.GetDegreeX(), numerator.GetDegreeY(), numerator.GetCoefficients(),
                          x - numerator.GetShiftX(), y - numerator.GetShiftY(), n);
    Divide<Order>(n, static_cast<const QelMathSingleMemoryXY&>(*Component(1)).Recall(x, y, Order), out);
  } else if (IsComplete()) {
    double n[results], d[results];
    Component(0)->EvalOrders(x, y, Order, n);
    Component(1)->EvalOrders(x, y, Order, d);
    Divide<Order>(n, d, out);
  } else {
    FillLost(Order, out);
  }
}

void QelMathFractionXY::EvalOrders(double x, double y, int order, double* out) const {
  // Turns the order known at run time into the template argument that EvalUpTo needs.
  QelWithOrder(order, [&](auto k) { this->EvalUpTo<k>(x, y, out); });
}

void QelMathFractionXY::Eval(double x, double y, int mask, double* f, double* fx, double* fy, double* fxx,
                             double* fxy, double* fyy) const {
  // The short way is for value plus first derivatives without second ones. It writes f, fx and fy
  // untested, so all three must be valid; other masks go to the base class.
  if ((mask & QelMathUpToSecondDeriv) != (QelMathValue | QelMathFirstDeriv))
    return QelMathCompositeXY::Eval(x, y, mask, f, fx, fy, fxx, fxy, fyy);
  double v[3];
  EvalUpTo<1>(x, y, v);
  *f = v[0];
  *fx = v[1];
  *fy = v[2];
}

namespace {

// The function itself, or the one behind its memory.
const QelMathFunctionXY* LookThrough(const QelMathFunctionXY* function) {
  // The cast of a null pointer gives null, so null in gives null out.
  const auto* memory = dynamic_cast<const QelMathSingleMemoryXY*>(function);
  return memory ? memory->GetFunctionXY() : function;
}

}  // namespace

// n / d = c + (n - c d) / d. With c among the values the new numerator is small, however far from 0 the
// values lie, and so is what the derivatives of d are multiplied by.
QelMathInterval QelMathFractionXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                int orderX, int orderY) const {
  if (!IsComplete()) return QelMathWholeLine();
  const auto* n = dynamic_cast<const QelMathPolynomXY*>(LookThrough(Component(0)));
  const auto* d = dynamic_cast<const QelMathPolynomXY*>(LookThrough(Component(1)));
  QelMathInterval value;
  // Coefficients of n and d are later combined index by index, which is right only when both are
  // expanded about the same point. The range is asked for last, and `value` is used from here only
  // if that succeeded.
  const bool isTight = n && d && n->GetShiftX() == d->GetShiftX() && n->GetShiftY() == d->GetShiftY() &&
                       QelPolynomialQuotientRange(n->GetDegreeX(), n->GetDegreeY(), n->GetCoefficients(),
                                                  d->GetDegreeX(), d->GetDegreeY(), d->GetCoefficients(),
                                                  x - n->GetShiftX(), y - n->GetShiftY(), value);
  if (isTight && orderX + orderY == 0) return value;
  // With a range of [2, 4] the middle is 3, and the remainder left to differentiate lies in [-1,
  // 1].
  const double middle = isTight ? 0.5 * (value.GetLow() + value.GetHigh()) : 0.0;
  const int degreeX = isTight ? std::max(n->GetDegreeX(), d->GetDegreeX()) : 0;
  const int degreeY = isTight ? std::max(n->GetDegreeY(), d->GetDegreeY()) : 0;
  QelMathSmallArray<double, 31 * 31> reduced((degreeX + 1) * (degreeY + 1));
  if (isTight) {
    // The two arrays can have different row lengths. If p has degree 1 in y and the result degree
    // 2, the coefficient k = 1, l = 0 is read at index 2 and added at index 3.
    const auto add = [&](const QelMathPolynomXY& p, double factor) {
      for (int k = 0; k <= p.GetDegreeX(); ++k)
        for (int l = 0; l <= p.GetDegreeY(); ++l)
          reduced[k * (degreeY + 1) + l] += factor * p.GetCoefficients()[k * (p.GetDegreeY() + 1) + l];
    };
    add(*n, 1.0);
    add(*d, -middle);
    // Now the range of the reduced quotient, to match the reduced numerator. The constant taken
    // away does not change any derivative.
    value = value - middle;
  }
  const auto evalNumerator = [&](int i, int j) {
    return isTight ? QelMathPolynomXY::EvalInterval(degreeX, degreeY, reduced.Data(), x - n->GetShiftX(),
                                                    y - n->GetShiftY(), i, j)
                   : EvalComponent(0, x, y, i, j);
  };
  const QelMathInterval inverse = 1.0 / EvalComponent(1, x, y, 0, 0);
  if (!isTight) value = EvalComponent(0, x, y, 0, 0) * inverse;

  // The product rule, solved for one derivative after the other.
  QelMathInterval f[4][4];
  // The tables hold orders 0 to 3 in each direction, so orderX and orderY must stay within that
  // range.
  f[0][0] = value;
  constexpr int binomials[4][4] = {{1}, {1, 1}, {1, 2, 1}, {1, 3, 3, 1}};
  // Rising orders ensure that each f[a][b] used below has been computed already.
  for (int i = 0; i <= orderX; ++i) {
    for (int j = 0; j <= orderY; ++j) {
      if (i + j == 0) continue;
      QelMathInterval sum = evalNumerator(i, j);
      for (int a = 0; a <= i; ++a) {
        for (int b = 0; b <= j; ++b) {
          // This term is the unknown f[i][j] times d itself. For i = 2, j = 0 the others leave
          // f_xx = (n_xx - f d_xx - 2 f_x d_x) / d.
          if (a == i && b == j) continue;
          const double factor = binomials[i][a] * binomials[j][b];
          sum = sum - factor * (f[a][b] * EvalComponent(1, x, y, i - a, j - b));
        }
      }
      f[i][j] = sum * inverse;
    }
  }
  return f[orderX][orderY];
}

QelMathInterval QelMathFractionXY::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                                const QelTolerance& tolerance,
                                                const QelMathAttrScaleOption* scale) const {
  return RComputeOptimalImage(x, y, Eval(x, y, tolerance), tolerance, scale);
}

QelMathFunctionXY* QelMathFractionXY::Duplicate() const { return new QelMathFractionXY(*this); }

// Turns 2 (a / d) + 3 (b / d) + 5 into (2 a + 3 b + 5 d) / d. Denominators are compared by
// address, so equal but separate ones give null, as does any function that is not a complete
// fraction.
QelMathFunctionXY* QelMathFractionXY::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                        const double* coefficients, double constant) const {
  if (!IsComplete()) return nullptr;
  std::vector<const QelMathFunctionXY*> numerators;
  std::vector<double> factors(coefficients, coefficients + n);
  for (int i = 0; i < n; ++i) {
    const auto* fraction = dynamic_cast<const QelMathFractionXY*>(functions[i]);
    if (!fraction || !fraction->IsComplete() || fraction->GetDenominator() != GetDenominator())
      return nullptr;
    numerators.push_back(fraction->GetNumerator());
  }
  // constant = constant * denominator / denominator
  numerators.push_back(LookThrough(GetDenominator()));
  factors.push_back(constant);
  const QelMathFunctionXY* numerator = CreateCombination(n + 1, numerators.data(), factors.data());
  if (!numerator) return nullptr;
  auto* combined = new QelMathFractionXY(numerator, GetDenominator(), *GetToleranceObject());
  // The numerator was made here, so the result takes it over; the denominator remains the shared
  // one.
  combined->Own(numerator);
  return combined;
}
