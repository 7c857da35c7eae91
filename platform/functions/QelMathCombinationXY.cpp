/*
 * Evaluates a constant plus a weighted sum of functions of x and y, term by term: as values with
 * derivatives, as enclosures over a box, and as an image within a tolerance. Missing components
 * are caught first, because the loops call through the component pointers unchecked.
 */
#include "platform/functions/QelMathCombinationXY.h"

#include <algorithm>
#include <cmath>

QelMathCombinationXY::QelMathCombinationXY(int n, const QelMathFunctionXY* const* functions,
                                           const double* coefficients, double constant)
    : QelMathFunctionClass(n, functions, nullptr), _coefficients(n + 1) {
  std::copy_n(coefficients, n, _coefficients.Data());
  // Behind the n coefficients, so GetCount() is its index: 2f - g + 5 is stored as 2, -1, 5.
  _coefficients[n] = constant;
}

void QelMathCombinationXY::EvalOrders(double x, double y, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  const int results = NumberOfOrders(order);
  std::fill_n(out, results, 0.0);
  // The constant enters the value alone, as its derivatives are zero.
  out[0] = _coefficients[GetCount()];
  for (int i = 0; i < GetCount(); ++i) {
    // Room for all derivatives up to the third order: 1 + 2 + 3 + 4.
    double f[10];
    Component(i)->EvalOrders(x, y, order, f);
    for (int k = 0; k < results; ++k) out[k] += _coefficients[i] * f[k];
  }
}

QelMathInterval QelMathCombinationXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                   int orderX, int orderY) const {
  if (!IsComplete()) return QelMathWholeLine();
  const double constant = orderX + orderY == 0 ? _coefficients[GetCount()] : 0.0;
  QelMathInterval sum(constant, constant);
  for (int i = 0; i < GetCount(); ++i) sum = sum + _coefficients[i] * EvalComponent(i, x, y, orderX, orderY);
  return sum;
}

// A single function can know its image better. Multiplied by more than 1 it would not be as exact as asked
// for.
QelMathInterval QelMathCombinationXY::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                                   const QelTolerance& tolerance,
                                                   const QelMathAttrScaleOption* scale) const {
  // Negated so that a NaN coefficient takes the general way too. With a factor of 2, an image
  // found to within the tolerance could be off by twice as much.
  if (GetCount() != 1 || !IsComplete() || !(std::abs(_coefficients[0]) <= 1))
    return QelMathCompositeXY::ComputeImage(x, y, tolerance, scale);
  // With one function, index 1 holds the constant: 0.5 * [2, 4] + 3 gives [4, 5].
  return _coefficients[0] * Component(0)->ComputeOptimalImage(x, y, tolerance, scale) + _coefficients[1];
}

QelMathFunctionXY* QelMathCombinationXY::Duplicate() const { return new QelMathCombinationXY(*this); }

QelMathFunctionXY* QelMathCombinationXY::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                           const double* coefficients,
                                                           double constant) const {
  return IsComplete() ? CreateCombination(n, functions, coefficients, constant) : nullptr;
}

std::size_t QelMathCombinationXY::GetDynamicMemoryBytes() const {
  return QelMathFunctionClass::GetDynamicMemoryBytes() + _coefficients.GetDynamicMemoryBytes();
}
